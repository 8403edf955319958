const STEPS = 32;

fn rayleighPhase(cosAngle: f32) -> f32 {
  return 3.0 / (16.0 * PI) * (1.0 + cosAngle * cosAngle);
}

// Cornette and Shanks.
fn miePhase(cosAngle: f32) -> f32 {
  let g = atmosphereParams.mieG;
  let g2 = g * g;
  let spread = pow(max(1.0 + g2 - 2.0 * g * cosAngle, 1e-4), 1.5);
  return 3.0 / (8.0 * PI) * (1.0 - g2) * (1.0 + cosAngle * cosAngle) / ((2.0 + g2) * spread);
}

// The upper rows run from the zenith to the horizon, the lower ones on to the nadir; both crowd at the horizon.
fn zenithAngleOfRow(v: f32, r: f32) -> f32 {
  let belowHorizon = acos(sqrt(max(atmosphereSquareGap(r, ATMO_RG), 0.0)) / r);
  let horizon = PI - belowHorizon;
  let fromHorizon = (2.0 * v - 1.0) * (2.0 * v - 1.0);
  return select(horizon + belowHorizon * fromHorizon, horizon * (1.0 - fromHorizon), v < 0.5);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(vec2f(id.xy) >= SKY_VIEW_LUT_SIZE)) {
    return;
  }
  let place = vec2f(id.xy) / (SKY_VIEW_LUT_SIZE - 1.0);
  let start = vec3f(0.0, atmosphereParams.viewHeight, 0.0);
  let zenithAngle = zenithAngleOfRow(place.y, start.y);
  // Only the azimuth from the sun matters: the sun stands in the x-y plane.
  let cosAzimuth = 1.0 - 2.0 * place.x * place.x;
  let sinAzimuth = sqrt(max(1.0 - cosAzimuth * cosAzimuth, 0.0));
  let dir = vec3f(sin(zenithAngle) * cosAzimuth, cos(zenithAngle), sin(zenithAngle) * sinAzimuth);
  let sunHeight = atmosphereParams.sunDir.y;
  let sun = vec3f(sqrt(max(1.0 - sunHeight * sunHeight, 0.0)), sunHeight, 0.0);

  let cosAngle = dot(dir, sun);
  let rayleigh = rayleighPhase(cosAngle);
  let mie = miePhase(cosAngle);
  let end = airRay(start, dir).length;
  var light = vec3f(0.0);
  var throughput = vec3f(1.0);
  for (var i = 0; i < STEPS; i++) {
    // Short steps first: the dense air is near.
    let a = pow2(f32(i) / f32(STEPS)) * end;
    let dt = pow2(f32(i + 1) / f32(STEPS)) * end - a;
    let p = start + dir * (a + 0.3 * dt);
    let r = length(p);
    let medium = atmosphereMedium(r - ATMO_RG);
    let passed = exp(-medium.extinction * dt);
    let once = sunlightAt(p, sun) * (medium.rayScat * rayleigh + medium.mieScat * mie);
    let source = once + atmosphereSampleMultiScat(r, dot(p, sun) / r) * medium.scattering;
    light += throughput * stepLight(source, medium.extinction, passed);
    throughput *= passed;
  }
  textureStore(outLUT, id.xy, vec4f(light * atmosphereParams.sunIlluminance, 1.0));
}
