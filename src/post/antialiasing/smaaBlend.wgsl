fn smaaWeightsAt(uv: vec2f) -> vec4f {
  return textureSampleLevel(aaWeights, smpLinearClamp, uv, 0.0);
}

// Lets each pixel take in its share of the neighbour across its strongest edge.
fn fragment(in: FSIn) -> vec4f {
  let uv = in.uv;
  let texel = 1.0 / vec2f(textureDimensions(aaWeights));
  let own = smaaWeightsAt(uv);
  let below = smaaWeightsAt(uv + vec2f(0.0, texel.y)).g;
  let right = smaaWeightsAt(uv + vec2f(texel.x, 0.0)).a;
  let color = textureSampleLevel(aaSrc, smpLinearClamp, uv, 0.0);
  if (own.r + below + own.b + right < 1e-5) {
    return color;
  }
  var shift = vec2f(select(-own.b, right, right > own.b), select(-own.r, below, below > own.r));
  if (abs(shift.x) > abs(shift.y)) {
    shift.y = 0.0;
  } else {
    shift.x = 0.0;
  }
  let neighbour = textureSampleLevel(aaSrc, smpLinearClamp, uv + sign(shift) * texel, 0.0);
  return mix(color, neighbour, max(abs(shift.x), abs(shift.y)));
}
