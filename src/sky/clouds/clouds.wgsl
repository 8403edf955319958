// Clouds in a direction: their radiance, and in alpha the share of light that passes them.

const CLOUDS_PANO_BOTTOM = radians(4.0);

fn cloudsSample(dir: vec3f) -> vec4f {
  let elevation = 0.5 * PI - acos(clamp(dir.y, -1.0, 1.0));
  let t = sat((elevation + CLOUDS_PANO_BOTTOM) / (0.5 * PI + CLOUDS_PANO_BOTTOM));
  // The sampler repeats for the azimuth's sake: the zenith must not reach the lowest row.
  let halfTexel = 0.5 / f32(textureDimensions(cloudsPanorama).y);
  let v = clamp(sqrt(t), halfTexel, 1.0 - halfTexel);
  let u = fract(atan2(dir.z, dir.x) / TWO_PI);
  let c = textureSampleLevel(cloudsPanorama, smpLinearRepeat, vec2f(u, v), 0.0);
  let b = smoothstep(-0.07, -0.03, dir.y);
  return vec4f(c.rgb * b, mix(1.0, c.a, b));
}

// The march stops at a small rest of light, through which the sun's bright disk would sparkle.
fn cloudsSunTransmittance(T: f32) -> f32 {
  return T * smoothstep(0.004, 0.04, T);
}

// The main view's clouds, finer than the panorama that stands in for them elsewhere.
fn cloudsSampleView(dir: vec3f) -> vec4f {
  let z = dot(dir, cloudsParams.viewFwd);
  let p = vec2f(dot(dir, cloudsParams.viewRight), dot(dir, cloudsParams.viewUp));
  let n = p / max(z, 1e-4) / cloudsParams.viewTan;
  let uv = vec2f(0.5 + 0.5 * n.x, 0.5 - 0.5 * n.y);
  if (cloudsParams.viewValid <= 0.5 || z <= 0.01 || any(uv < vec2f(0.0)) || any(uv > vec2f(1.0))) {
    return cloudsSample(dir);
  }
  let c = cloudsReadView(uv);
  let b = smoothstep(-0.05, -0.03, dir.y);
  return vec4f(c.rgb * b, mix(1.0, c.a, b));
}
