#if ALONG_X
const AO_STEP = vec2i(1, 0);
#else
const AO_STEP = vec2i(0, 1);
#endif

// Smooths along surfaces, not across their edges.
fn fragment(in: FSIn) -> vec4f {
  let texel = vec2i(in.pos.xy);
  let last = vec2i(textureDimensions(aoSrc)) - 1;
  let centre = abs(textureLoad(postAODepth, texel, 0).r);
  var sum = 0.0;
  var weights = 0.0;
  for (var k = -2; k <= 2; k++) {
    let p = clamp(texel + k * AO_STEP, vec2i(0), last);
    let apart = abs(abs(textureLoad(postAODepth, p, 0).r) - centre) / max(centre, 1e-7);
    let weight = 1.0 / pow2(40.0 * apart + 1.0);
    sum += weight * textureLoad(aoSrc, p, 0).r;
    weights += weight;
  }
  return vec4f(sum / weights, 0.0, 0.0, 1.0);
}
