// How strongly the rays around the sun glow.
const HZ_RAYS_GAIN: f32 = 3.5;

// The sky just above the horizon: what far things sink into.
fn hazeFogColor(dir: vec3f) -> vec3f {
  let level = normalize(vec3f(dir.x, max(dir.y, 0.02), dir.z));
  var fog = atmosphereSkyLuminance(level);
#if HZ_MOON
  fog += skyMoonSky(level);
#endif
  return fog;
}

fn hazeIsInWater(uv: vec2f) -> bool {
  let size = vec2f(textureDimensions(hazeMedium));
  return hazeParams.hasMedium > 0.5 && textureLoad(hazeMedium, vec2i(min(uv, vec2f(0.9999)) * size), 0).r > 0.5;
}

// What is left of a colour of the scene behind the air, and the air's own light before it.
fn hazeApply(uv: vec2f, c: vec4f) -> vec4f {
  if (!hazeIsOn() || hazeIsInWater(uv)) {
    return c;
  }
  let R = hazeRay(uv);
  let height = max(frame.cameraPos.y - frame.seaLevel, 0.0);
  let fog = hazeFogColor(R.dir);
  let sunlight = frame.sunColor * hazePhase(dot(R.dir, frame.sunDir));
  let bright = luminance(sunlight);
  let sunShare = bright / (bright + luminance(frame.skyIrradiance) + 1e-5) * min(hazeParams.shafts, 1.0);
  // Near the eye the air's sunlight comes from the march, far away the sky's colour holds it already.
  let far = smoothstep(0.0, HZ_NEAR, R.dist);

  var color = c.rgb;
  if (!R.sky) {
    let T = exp(-hazeOpticalDepth(height, R.dir.y, R.dist));
    color = color * T + fog * (1.0 - T) * (1.0 - sunShare * (1.0 - far));
  }
  if (hazeParams.shafts > 0.0) {
    let ratios = sampleAsFarAs(hazeLight, uv, R.dist).xy;
    let all = ratios.y * hazeInScatter(height, R.dir.y, min(R.dist, HZ_MARCH_RANGE));
    let lit = sat(ratios.x) * all;
    let shafts = sunlight * lit * (1.0 - far) * hazeParams.shafts;
    color = max(color + shafts - fog * sunShare * (all - lit) * far, vec3f(0.0));
  }
  if (hazeParams.ssFade > 0.001) {
    let rays = textureSampleLevel(hazeRays, smpLinearClamp, uv, 0.0).r;
    // As much as 300 m of the air by the sea scatter.
    let share = 1.0 - exp(-300.0 * HZ_MARINE_SIGMA * hazeParams.density);
    color += sunlight * rays * share * hazeParams.shafts * hazeParams.ssFade * HZ_RAYS_GAIN;
  }
  return vec4f(color, c.a);
}
