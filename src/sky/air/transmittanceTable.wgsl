const STEPS = 40;

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let place = vec2f(id.xy) / (TRANSMITTANCE_LUT_SIZE - 1.0);
  let rho = place.y * ATMO_H;
  let r = sqrt(rho * rho + ATMO_RG * ATMO_RG);
  let dMin = ATMO_RT - r;
  let d = dMin + place.x * (rho + ATMO_H - dMin);
  var mu = 1.0;
  if (d > 0.0) {
    mu = clamp((ATMO_H * ATMO_H - rho * rho - d * d) / (2.0 * r * d), -1.0, 1.0);
  }

  let start = vec3f(0.0, r, 0.0);
  let dir = vec3f(sqrt(max(1.0 - mu * mu, 0.0)), mu, 0.0);
  let dt = atmosphereRaySphereNearest(start, dir, ATMO_RT) / f32(STEPS);
  var depth = vec3f(0.0);
  for (var i = 0; i < STEPS; i++) {
    let p = start + dir * (f32(i) + 0.5) * dt;
    depth += atmosphereMedium(length(p) - ATMO_RG).extinction * dt;
  }
  textureStore(outLUT, id.xy, vec4f(exp(-depth), 1.0));
}
