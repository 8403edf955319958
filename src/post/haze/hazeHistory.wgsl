// Averages the noise of the march over frames, wherever the same place was seen before.
fn fragment(in: FSIn) -> vec4f {
  let texel = vec2i(in.pos.xy);
  let now = textureLoad(hazeShafts, texel, 0);
  if (hazeParams.histValid < 0.5) {
    return now;
  }
  let P = frame.cameraPos + hazeRay(in.uv).dir * now.a;
  let clip = frame.prevViewProjNoJitter * vec4f(P, 1.0);
  let uv = 0.5 + vec2f(0.5, -0.5) * clip.xy / clip.w;
  if (clip.w <= 1e-4 || any(uv < vec2f(0.0)) || any(uv > vec2f(1.0))) {
    return now;
  }
  let before = textureSampleLevel(hazeBefore, smpLinearClamp, uv, 0.0);
  let expected = distance(P, frame.prevCameraPos);
  if (abs(before.a - expected) >= 0.05 * expected + 0.3) {
    return now;
  }
  let edge = vec2i(textureDimensions(hazeShafts)) - 1;
  var lo = now.xy;
  var hi = now.xy;
  for (var i = 0; i < 9; i++) {
    let near = clamp(texel + vec2i(i % 3, i / 3) - 1, vec2i(0), edge);
    let value = textureLoad(hazeShafts, near, 0).xy;
    lo = min(lo, value);
    hi = max(hi, value);
  }
  return vec4f(mix(clamp(before.xy, lo, hi), now.xy, 0.12), 0.0, now.a);
}
