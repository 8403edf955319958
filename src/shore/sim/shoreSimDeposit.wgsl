// Counts n drops that fell into the water.
fn shoreSimDepositAt(xz: vec2f, n: u32) {
  let uv = shoreSimUvOf(xz);
  if (any(uv <= vec2f(0.0)) || any(uv >= vec2f(1.0))) {
    return;
  }
  let texel = vec2u(uv * SHORE_SIM_RES);
  atomicAdd(&shoreSimDepositA[texel.y * u32(SHORE_SIM_RES) + texel.x], n);
}
