// Without the offset a vertical direction would have no azimuth.
fn atmosphereAzimuth(dir: vec3f) -> vec2f {
  return normalize(dir.xz + vec2f(1e-5, 0.0));
}

// Radiance of the sky without the sun's disk, as the camera sees it.
fn atmosphereSkyLuminance(dir: vec3f) -> vec3f {
  let r = atmosphereParams.viewHeight;
  let belowHorizon = acos(sqrt(max(atmosphereSquareGap(r, ATMO_RG), 0.0)) / r);
  let horizon = PI - belowHorizon;
  let zenithAngle = acos(clamp(dir.y, -1.0, 1.0));
  var v: f32;
  if (zenithAngle < horizon) {
    v = 0.5 - 0.5 * sqrt(max(1.0 - zenithAngle / horizon, 0.0));
  } else {
    v = 0.5 + 0.5 * sqrt(max((zenithAngle - horizon) / belowHorizon, 0.0));
  }
  let cosAzimuth = dot(atmosphereAzimuth(atmosphereParams.sunDir), atmosphereAzimuth(dir));
  let u = sqrt(sat(0.5 - 0.5 * cosAzimuth));
  let uv = (vec2f(u, v) * (SKY_VIEW_LUT_SIZE - 1.0) + 0.5) / SKY_VIEW_LUT_SIZE;
  return textureSampleLevel(atmosphereSkyViewLUT, smpLinearClamp, uv, 0.0).rgb;
}
