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

fn postDepthAt(depth: texture_depth_2d, uv: vec2f) -> f32 {
  let size = vec2i(textureDimensions(depth));
  return textureLoad(depth, clamp(vec2i(floor(uv * vec2f(size))), vec2i(0), size - 1), 0);
}

// The shade at uv, from those of the four coarse texels around that lie on the same surface.
fn postVisibility(uv: vec2f, depth: f32) -> f32 {
  let size = vec2i(textureDimensions(postAO));
  let p = uv * vec2f(size) - 0.5;
  let f = fract(p);
  var sum = 0.0;
  var weights = 0.0001;
  for (var i = 0; i < 4; i++) {
    let corner = vec2i(i & 1, i >> 1);
    let texel = clamp(vec2i(floor(p)) + corner, vec2i(0), size - 1);
    let apart = abs(abs(textureLoad(postAODepth, texel, 0).r) - depth) / max(depth, 1e-7);
    let bilinear = select(1.0 - f, f, corner == vec2i(1));
    let weight = bilinear.x * bilinear.y / pow2(40.0 * apart + 1.0) + 1e-5;
    sum += weight * textureLoad(postAO, texel, 0).r;
    weights += weight;
  }
  return sum / weights;
}

// Only light from all around is kept out of corners: a sunlit surface loses little.
fn postColorAO(uv: vec2f) -> vec3f {
  let c = postColor(uv);
  let depth = postDepthAt(postOpaqueDepth, uv);
  if (depth < 1e-7 || postDepthAt(postFinalDepth, uv) > depth + 1e-7) {
    return c;
  }
  let a = postVisibility(uv, depth);
  // Light that bounces about in the corner, for surfaces of middling brightness.
  let bounced = max(a, ((0.382 * a - 1.036) * a + 1.654) * a);
  let ambientOnly = 1.0 - smoothstep(0.12, 0.9, luminance(c));
  return c * mix(1.0, bounced, post.aoStrength * mix(0.35, 1.0, ambientOnly));
}

// What the view through air or water finds at uv.
fn postSceneSample(uv: vec2f) -> vec3f {
#if HAZE
  return hazeApply(uv, vec4f(postColorAO(uv), 1.0)).rgb;
#else
  return postColorAO(uv);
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
