// Only its bits tell on every graphics card that a number is none.
fn areNumbers(c: vec3f) -> bool {
  return all((bitcast<vec3u>(c) & vec3u(0x7fffffffu)) <= vec3u(0x7f800000u));
}

fn postColor(uv: vec2f) -> vec3f {
  let blended = textureSampleLevel(postScene, smpLinearClamp, uv, 0.0).rgb;
  if (areNumbers(blended)) {
    return blended;
  }
  // A broken pixel spoils its neighbours too, even where it has no weight.
  return textureLoad(postScene, vec2i(uv * vec2f(textureDimensions(postScene))), 0).rgb;
}

// What the view through air or water finds at uv.
fn postSceneSample(uv: vec2f) -> vec3f {
#if HAZE
  return hazeApply(uv, vec4f(postColor(uv), 1.0)).rgb;
#else
  return postColor(uv);
#endif
}

// One broken pixel would spread through the glow, and stay for good in all that remembers earlier frames.
fn wholesome(light: vec3f) -> vec3f {
  if (!areNumbers(light)) {
    return vec3f(0.0);
  }
  return clamp(light, vec3f(0.0), vec3f(65504.0));
}

fn fragment(in: FSIn) -> vec4f {
#if UNDERWATER
  return vec4f(wholesome(underwaterComposite(in.uv, in.pos.xy).rgb), 1.0);
#else
  return vec4f(wholesome(postSceneSample(in.uv)), 1.0);
#endif
}
