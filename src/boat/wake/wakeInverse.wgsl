// Transforms the rows back and lets the waves run. Toward the window's edge the water comes to rest, as what
// leaves on one side would return on the other.

const WAKE_SPONGE = 22.0;

fn wakeCalming(texel: vec2u) -> f32 {
  let local = vec2f(wakeWorldIndex(texel) - vec2i(wk.origin)) + 0.5;
  let inside = min(local, f32(WAKE_N) - local);
  let strength = 1.0 - smoothstep(0.0, WAKE_SPONGE, min(inside.x, inside.y));
  return exp(-6.0 * wk.dt * strength * strength);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) t: u32, @builtin(workgroup_id) group: vec3u) {
  let row = group.x;
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = wakeSpec[row * WAKE_N + t + m * FFT_LINE_THREADS];
  }
  fftLine(&v, 0u, t);
  for (var m = 0u; m < FFT_VALUES; m++) {
    let texel = vec2u(t + m * FFT_LINE_THREADS, row);
    let index = wakeBufferIndex(texel);
    let s = wakeScratch[index];
    let depth = wakeDepthAt(wakeCellPos(wakeWorldIndex(texel)));
    let w = s.y - dot(wakeDepthWeights(depth), v[m]) * WAKE_GRAVITY * wk.dt;
    let h = s.x + w * wk.dt;
    wakeState[index] = vec4f(vec2f(h, w) * wakeCalming(texel), s.zw);
    wakeAerA[index] = wakeAerB[index];
  }
}
