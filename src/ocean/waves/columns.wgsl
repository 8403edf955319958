// Transforms the columns, grows and fades the whitecaps and writes level 0 of both textures.

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) local: u32, @builtin(workgroup_id) group: vec3u) {
  let line = local / FFT_LINE_THREADS;
  let t = local % FFT_LINE_THREADS;
  let layer = group.y;
  let column = layer * FFT_N * FFT_N + group.x;
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = tmp[2u * (column + (t + m * FFT_LINE_THREADS) * FFT_N) + line];
  }
  fftLine(&v, line, t);

  // The foam of line 0 needs the stretch that line 1 holds.
  if (line == 1u) {
    for (var m = 0u; m < FFT_VALUES; m++) {
      fftShared[fftSlot(1u, t + m * FFT_LINE_THREADS)] = v[m];
    }
  }
  workgroupBarrier();

  let lambda = ocean.choppiness;
  for (var m = 0u; m < FFT_VALUES; m++) {
    let y = t + m * FFT_LINE_THREADS;
    let texel = column + y * FFT_N;
    // Moves the spectrum's origin from the middle of the grid to its corner.
    let side = select(1.0, -1.0, ((group.x + y) & 1u) == 1u);
    let fields = v[m] * side;
    if (line == 1u) {
      let derivatives = vec4f(fields.xy, lambda * fields.zw);
      textureStore(derivOut, vec2u(group.x, y), layer, derivatives);
      mipSrc[2u * texel + 1u] = derivatives;
      continue;
    }
    let stretch = 1.0 + lambda * side * fftShared[fftSlot(1u, y)].zw;
    let shear = lambda * fields.w;
    let jacobian = stretch.x * stretch.y - shear * shear;
    let fresh = sat((ocean.foamBias - jacobian) * ocean.foamGain);
    let faded = foam[texel] * exp(-ocean.foamDecay * frame.dt) + fresh * ocean.foamAdd * frame.dt;
    let cover = clamp(max(faded, 0.5 * fresh), 0.0, 1.5);
    foam[texel] = cover;
    let displacement = vec4f(lambda * fields.x, fields.z, lambda * fields.y, cover);
    textureStore(dispOut, vec2u(group.x, y), layer, displacement);
    mipSrc[2u * texel] = displacement;
  }
}
