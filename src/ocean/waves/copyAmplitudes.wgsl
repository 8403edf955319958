// Takes the paired amplitudes over and starts the new sea without foam.

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = (id.z * FFT_N + id.y) * FFT_N + id.x;
  h0[texel] = tmp[texel];
  foam[texel] = 0.0;
}
