// The cabin's floor: teak planks between strips of holly, with black caulk in the joints. Returns the relief.
fn boatSole(s: ptr<function, Surface>, w: vec2f, footprint: vec2f, grain: f32) -> f32 {
  let across = w.y / 0.1;
  let plank = floor(across);
  let fromMiddle = abs(fract(across) - 0.5);
  let width = footprint.y / 0.1 + 1e-4;
  let holly = boatLstep(0.44 - width, 0.44, fromMiddle);
  let seam = boatLstep(0.488 - width, 0.488, fromMiddle);
  let fromButt = abs(fract(w.x / 1.8 + cellHash(vec2f(plank, 3.0))) - 0.5) * 1.8;
  let caulk = max(seam, boatInvstep(0.0, 0.004 + footprint.x, fromButt));
  // The middle is worn by boots.
  let lane = 0.5 * mx_noise_float3(vec3f(1.3 * w, 2.0)) + 0.5;

  let tone = 0.25 * cellHash(vec2f(plank, 7.0)) + 0.85;
  var color = mix(BOAT_darkTeak, BOAT_lightTeak, grain) * tone;
  color = mix(color, color * vec3f(1.12, 1.08, 1.02), 0.5 * lane);
  color = mix(color, BOAT_holly, holly * (1.0 - seam));
  s.albedo = mix(color, BOAT_caulk, caulk);
  s.roughness = 0.45 + 0.25 * lane;
  s.ao = 0.6;
  return -0.0012 * caulk;
}
