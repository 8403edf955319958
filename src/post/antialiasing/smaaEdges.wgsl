fn smaaLook(texel: vec2i) -> vec3f {
  let last = vec2i(textureDimensions(aaSrc)) - 1;
  return aaP(textureLoad(aaSrc, clamp(texel, vec2i(0), last), 0).rgb);
}

fn smaaDelta(a: vec3f, b: vec3f) -> f32 {
  let delta = abs(a - b);
  return max(delta.r, max(delta.g, delta.b));
}

// Red: an edge on the left side of the texel. Green: one on its top.
fn fragment(in: FSIn) -> vec4f {
  let p = vec2i(in.pos.xy);
  let c = smaaLook(p);
  let left = smaaLook(p - vec2i(1, 0));
  let top = smaaLook(p - vec2i(0, 1));
  let delta = vec2f(smaaDelta(c, left), smaaDelta(c, top));
  if (all(delta < vec2f(0.1))) {
    return vec4f(0.0);
  }
  // A much stronger edge beside it is the one that the eye sees.
  let right = smaaDelta(c, smaaLook(p + vec2i(1, 0)));
  let bottom = smaaDelta(c, smaaLook(p + vec2i(0, 1)));
  let leftLeft = smaaDelta(c, smaaLook(p - vec2i(2, 0)));
  let topTop = smaaDelta(c, smaaLook(p - vec2i(0, 2)));
  let strongest = max(max(max(delta.x, delta.y), max(right, bottom)), max(leftLeft, topTop));
  let isEdge = delta >= vec2f(max(0.1, 0.5 * strongest));
  return vec4f(select(vec2f(0.0), vec2f(1.0), isEdge), 0.0, 0.0);
}
