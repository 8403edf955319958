// Pairs each amplitude with the conjugate of its mirror wave, so that the heights come out real.

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let layer = id.z * FFT_N * FFT_N;
  let mirror = (FFT_N - id.xy) % FFT_N;
  let wave = h0[layer + id.y * FFT_N + id.x].xy;
  let opposite = h0[layer + mirror.y * FFT_N + mirror.x].xy;
  tmp[layer + id.y * FFT_N + id.x] = vec4f(wave, opposite.x, -opposite.y);
}
