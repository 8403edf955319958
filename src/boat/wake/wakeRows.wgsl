// Moves every cell's water on by all that acts at one place, and transforms the rows of what remains: the waves.

fn wakeLoadState(texel: vec2u) -> vec4f {
  return select(vec4f(0.0), wakeState[wakeBufferIndex(texel)], wakeInWindow(wakeWorldIndex(texel)));
}

fn wakeLoadAer(texel: vec2u) -> f32 {
  return select(0.0, wakeAerA[wakeBufferIndex(texel)], wakeInWindow(wakeWorldIndex(texel)));
}

fn wakePileAt(p: vec2f) -> f32 {
  let uv = (p - wk.pileBox.xy) / wk.pileBox.zw;
  if (any(uv <= vec2f(0.0)) || any(uv >= vec2f(1.0))) {
    return 0.0;
  }
  return textureSampleLevel(wakePileTex, smpLinearClamp, uv, 0.0).r;
}

fn wakeViscosity(turbulence: f32) -> f32 {
  return min(0.6 * turbulence, 1.0) + wk.visc;
}

fn wakeFlux(here: vec4f, beside: vec4f) -> f32 {
  return (wakeViscosity(here.w) + wakeViscosity(beside.w)) * (beside.y - here.y);
}

// Returns the displaced height under each of the four operators.
fn wakeCell(texel: vec2u) -> vec4f {
  let west = vec2u((texel.x + WAKE_MASK) & WAKE_MASK, texel.y);
  let east = vec2u((texel.x + 1u) & WAKE_MASK, texel.y);
  let north = vec2u(texel.x, (texel.y + WAKE_MASK) & WAKE_MASK);
  let south = vec2u(texel.x, (texel.y + 1u) & WAKE_MASK);
  let s = WakeStar(
    wakeLoadState(texel), wakeLoadState(west), wakeLoadState(east), wakeLoadState(north), wakeLoadState(south),
  );
  let aeration = wakeLoadAer(texel);
  let aerationAround = wakeLoadAer(west) + wakeLoadAer(east) + wakeLoadAer(north) + wakeLoadAer(south);

  let p = wakeCellPos(wakeWorldIndex(texel));
  let b = wakeBoatPoint(p, wk.boatPos, wk.boatRot);
  let head = wakeHeadAt(b);
  let depth = wakeDepthAt(p);
  // At the start the hull already lies in her hollow.
  let h = select(s.here.x, -head.y, wk.reset > 0.5);
  let slope = vec2f(s.east.x - s.west.x, s.south.x - s.north.x) / (2.0 * WAKE_CELL);
  let wet = smoothstep(0.0, 0.05, depth);
  let free = wet * sat(1.0 - 2.5 * wakePileAt(p));

  let place = WakePlace(p, b, depth, wet, h, length(slope), head);
  let white = wakeWhiteWater(place, s, vec2f(aeration, aerationAround - 4.0 * aeration));
  let flux = wakeFlux(s.here, s.west) + wakeFlux(s.here, s.east)
    + wakeFlux(s.here, s.north) + wakeFlux(s.here, s.south);
  let push = flux * 0.5 / (WAKE_CELL * WAKE_CELL) + white.boil * wk.boil;
  let w = (s.here.y + push * wk.dt) * exp(-0.006 * wk.dt) * free;

  let index = wakeBufferIndex(texel);
  wakeAerB[index] = white.aeration;
  wakeScratch[index] = vec4f(h, w, white.foam, white.turbulence);
  textureStore(wakeAerOut, texel, vec4f(white.aeration, 0.0, 0.0, 1.0));
  textureStore(wakeDisplayOut, texel, vec4f(h, slope, white.foam));
  return wakeDepthWeights(depth) * (h + head.y);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) t: u32, @builtin(workgroup_id) group: vec3u) {
  let row = group.x;
  // Through the shared places: registers can't be indexed in a loop too long to unroll. The transform turns
  // the other way, hence the exchanged parts; the columns' transform exchanges them back.
  for (var m = 0u; m < FFT_VALUES; m++) {
    let column = t + m * FFT_LINE_THREADS;
    fftShared[fftSlot(0u, column)] = wakeCell(vec2u(column, row)).yxwz;
  }
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = fftShared[fftSlot(0u, t + m * FFT_LINE_THREADS)];
  }
  workgroupBarrier();
  fftLine(&v, 0u, t);
  for (var m = 0u; m < FFT_VALUES; m++) {
    wakeSpec[row * WAKE_N + t + m * FFT_LINE_THREADS] = v[m];
  }
}
