// Moves every wave on to this moment and transforms the rows. Eight real fields travel as four complex
// lanes, two to a vec4f; the lines of a workgroup are the two vec4f of one row:
//   line 0: Dx + i·Dz and Dy + i·∂Dx/∂z        line 1: ∂Dy/∂x + i·∂Dy/∂z and ∂Dx/∂x + i·∂Dz/∂z

// a + i·b of two complex fields that are themselves multiples of h: h·(a + i·b).
fn lane(h: vec2f, factor: vec2f) -> vec2f {
  return vec2f(h.x * factor.x - h.y * factor.y, h.x * factor.y + h.y * factor.x);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) local: u32, @builtin(workgroup_id) group: vec3u) {
  let line = local / FFT_LINE_THREADS;
  let t = local % FFT_LINE_THREADS;
  let row = (group.y * FFT_N + group.x) * FFT_N;
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    let texel = row + t + m * FFT_LINE_THREADS;
    let wave = waveData[texel];
    let pair = h0[texel];
    // Whole turns are dropped first: the sine of a large angle differs from adapter to adapter.
    let phase = TWO_PI * fract(wave.w * ocean.time * 0.5 * INV_PI);
    let c = cos(phase);
    let s = sin(phase);
    let h = vec2f(
      (pair.x + pair.z) * c + (pair.w - pair.y) * s,
      (pair.x - pair.z) * s + (pair.y + pair.w) * c,
    );
    let k = wave.xy;
    let n = k * wave.z;
    // i·n.x + i·( i·n.y ) = −n.y + i·n.x, and so on for every pair of fields.
    if (line == 0u) {
      v[m] = vec4f(lane(h, vec2f(-n.y, n.x)), lane(h, vec2f(1.0, -k.x * n.y)));
    } else {
      v[m] = vec4f(lane(h, vec2f(-k.y, k.x)), lane(h, vec2f(-k.x * n.x, -k.y * n.y)));
    }
  }
  fftLine(&v, line, t);
  for (var m = 0u; m < FFT_VALUES; m++) {
    tmp[2u * (row + t + m * FFT_LINE_THREADS) + line] = v[m];
  }
}
