// The inside of the wheelhouse. Each function paints the surface and returns the height of its relief;
// `footprint` is how far `p` goes in a pixel.

struct BoatSeam {
  distance: f32,
  width: f32,
  // From the middle of the nearest screw.
  screw: f32,
}

// Panels join every 0.61 m along the boat and at two heights. Pan-head screws hold them 12 mm off the joint.
fn boatSeam(p: vec3f, footprint: vec3f) -> BoatSeam {
  let upright = 0.305 - abs(fract((p.z + 0.13) / 0.61) - 0.5) * 0.61;
  let level = min(abs(p.y - 1.17), abs(p.y - 1.52));
  let alongUpright = vec2f((fract(p.y / 0.15) - 0.5) * 0.15, upright - 0.012);
  let alongLevel = vec2f((fract(p.z / 0.15) - 0.5) * 0.15, level - 0.012);
  return BoatSeam(
    min(upright, level),
    select(footprint.y, footprint.z, upright < level) + 1e-4,
    min(length(alongUpright), length(alongLevel)),
  );
}

fn boatPanel(s: ptr<function, Surface>, p: vec3f, footprint: vec3f, paint: vec3f) -> f32 {
  let seam = boatSeam(p, footprint);
  let joint = boatInvstep(0.0015, 0.0015 + 1.5 * seam.width, seam.distance);
  let screw = boatInvstep(0.0035, 0.0036 + max(footprint.y, footprint.z), seam.screw);
  let corroded = step(0.55, cellHash(floor(p.yz / 0.15 + 0.5)));

  let mottle = boatFbm(p * vec3f(2.3, 3.1, 2.3), 3);
  let low = boatInvstep(1.15, 1.6, p.y);
  let grime = sat(low * (0.35 + 0.3 * mottle) + 0.18 * boatInvstep(0.0, 0.035, seam.distance) + 0.08 * mottle);
  let age = boatFbm(p * vec3f(0.9, 1.4, 0.9) + vec3f(3.1, 0.0, 1.7), 3);
  // Hands, boots, and water that came in under the windows.
  let smudge = boatLstep(0.25, 0.6, mx_noise_float3(p * vec3f(7.0, 5.0, 7.0) + 9.0))
    * boatLstep(1.05, 1.25, p.y) * boatInvstep(1.5, 1.75, p.y);
  let scuff = boatLstep(0.45, 0.7, mx_noise_float3(vec3f(3.0 * p.z, 60.0 * p.y, 3.0 * p.x)))
    * boatInvstep(0.9, 1.15, p.y) * boatLstep(0.2, 0.35, mottle + 0.5);
  let stain = boatLstep(0.25, 0.7, mx_noise_float3(vec3f(9.0 * p.z, 0.8 * p.y, 9.0 * p.x)))
    * boatLstep(0.9, 1.35, p.y) * boatInvstep(1.3, 1.56, p.y);

  var color = paint * vec3f(0.97, 0.94, 0.87);
  color = mix(color, color * vec3f(0.9, 0.82, 0.64), 0.7 * boatLstep(-0.1, 0.35, age));
  color *= (1.0 - 0.6 * grime) * (1.0 - 0.12 * smudge) * (1.0 - 0.25 * scuff);
  color = mix(color, color * vec3f(0.66, 0.54, 0.4), 0.6 * stain);
  color = mix(color, 0.3 * color, joint);
  s.albedo = mix(color, mix(vec3f(0.55, 0.55, 0.53), vec3f(0.32, 0.17, 0.08), corroded), screw);
  s.roughness = 0.5 + 0.3 * grime + 0.08 * age - 0.12 * smudge - 0.2 * screw;
  s.metalness += 0.8 * screw * (1.0 - corroded);
  // Little of the sky reaches in, and least below the roof.
  s.ao = 0.55 - 0.12 * low - 0.1 * boatLstep(1.9, 2.3, p.y);
  return 0.0004 * screw - 0.0006 * joint;
}

// Perforated and quilted cloth under the roof.
fn boatHeadliner(s: ptr<function, Surface>, p: vec3f, footprint: vec3f) -> f32 {
  let hole = boatInvstep(0.12, 0.3, length(fract(p.xz / 0.006) - 0.5))
    * boatInvstep(0.3, 0.7, footprint.x / 0.006);
  let quilt = 0.5 * sin((p.z + 0.1) / 0.5 * PI) + 0.5;
  let mottle = boatFbm(p * vec3f(2.3, 3.1, 2.3), 3);
  let color = vec3f(0.72, 0.69, 0.63) * (1.0 - 0.18 * hole) * (0.12 * quilt + 0.88) * (0.08 * mottle + 0.96);
  s.albedo = color;
  s.roughness = 0.8;
  s.ao = 0.12;
  // Light from the deck and the sea in place of the hidden sky.
  let weights = vec3f(0.3, 0.5, 0.2);
  let fill = 0.5 * dot(frame.skyIrradiance, weights)
    + 0.004 * dot(frame.sunColor, weights) * sat(frame.sunDir.y);
  s.emissive = color * vec3f(1.0, 0.95, 0.86) * fill;
  return 0.002 * quilt - 0.0002 * hole;
}
