// A magic square: neighbours differ as much as they can.
const GTAO_TURNS = array<f32, 25>(
  9.0, 3.0, 22.0, 16.0, 15.0,
  2.0, 21.0, 20.0, 14.0, 8.0,
  25.0, 19.0, 13.0, 7.0, 1.0,
  18.0, 12.0, 6.0, 5.0, 24.0,
  11.0, 10.0, 4.0, 23.0, 17.0,
);

fn gtaoLoad(texel: vec2i) -> f32 {
  return abs(textureLoad(gtaoDepth, clamp(texel, vec2i(0), vec2i(textureDimensions(gtaoDepth)) - 1), 0).r);
}

fn gtaoViewPosition(uv: vec2f, depth: f32) -> vec3f {
  let p = gtao.invProj * ndcFromUv(uv, depth);
  return p.xyz / p.w;
}

fn gtaoTexelPosition(texel: vec2i) -> vec3f {
  return gtaoViewPosition((vec2f(texel) + 0.5) / vec2f(textureDimensions(gtaoDepth)), gtaoLoad(texel));
}

// From the centre to that neighbour on an axis whose surface runs on straight through the centre.
fn gtaoAlong(texel: vec2i, step: vec2i, P: vec3f, depth: f32) -> vec3f {
  let before = abs(2.0 * gtaoLoad(texel - step) - gtaoLoad(texel - 2 * step) - depth);
  let after = abs(2.0 * gtaoLoad(texel + step) - gtaoLoad(texel + 2 * step) - depth);
  if (before < after) {
    return P - gtaoTexelPosition(texel - step);
  }
  return gtaoTexelPosition(texel + step) - P;
}

// Raises a horizon's cosine to what stands at a point of the screen, the less the farther it is.
fn gtaoRaise(horizon: f32, clip: vec4f, P: vec3f, V: vec3f) -> f32 {
  let uv = clip.xy / clip.w * vec2f(0.5, -0.5) + 0.5;
  let depth = gtaoLoad(vec2i(floor(uv * vec2f(textureDimensions(gtaoDepth)))));
  let delta = gtaoViewPosition(uv, depth) - P;
  if (abs(delta.z) >= gtao.thickness) {
    return horizon;
  }
  let range = length(delta);
  let cosine = dot(V, delta) / max(range, 0.0001);
  return mix(max(horizon, cosine), horizon, pow2(min(range / gtao.radius, 1.0)));
}

fn fragment(in: FSIn) -> vec4f {
  let texel = vec2i(in.pos.xy);
  let depth = textureLoad(gtaoDepth, texel, 0).r;
  if (depth <= 0.0) {
    return vec4f(1.0);
  }
  let P = gtaoViewPosition(in.uv, depth);
  let V = normalize(-P);
  let right = gtaoAlong(texel, vec2i(1, 0), P, depth);
  let up = gtaoAlong(texel, vec2i(0, -1), P, depth);
  let N = normalize(cross(right, up));
  let clip = gtao.proj * vec4f(P, 1.0);

  let turn = GTAO_TURNS[(texel.y % 5) * 5 + texel.x % 5] / 25.0 * TWO_PI + gtao.temporalDirection;
  let noise = interleavedGradientNoise(in.pos.xy + gtao.temporalOffset)
    + hash21(in.uv + 0.02 * gtao.temporalDirection);
  var visible = 0.0;
  for (var i = 0; i < GTAO_DIRECTIONS; i++) {
    let angle = f32(i) / f32(GTAO_DIRECTIONS) * PI + turn;
    let direction = vec3f(cos(angle), sin(angle), 0.0);
    let reach = gtao.proj * vec4f(direction * gtao.radius, 0.0);

    // The slice through the eye along this direction, and the surface's normal within it.
    let S = normalize(cross(direction, V));
    let T = cross(S, V);
    let projected = N - S * dot(N, S);
    let share = length(projected);
    let n = projected / max(share, 0.0001);
    let nSin = dot(n, T);
    let nCos = clamp(dot(n, V), 0.0, 1.0);
    let gamma = select(-1.0, 1.0, nSin >= 0.0) * acos(nCos);

    // The surface itself is the lowest horizon on both sides.
    let tangent = dot(V, cross(n, S));
    var ahead = tangent;
    var behind = -tangent;
    for (var j = 0; j < GTAO_STEPS; j++) {
      let offset = reach * pow2((f32(j) + 1.0 + noise) / f32(GTAO_STEPS));
      ahead = gtaoRaise(ahead, clip + offset, P, V);
      behind = gtaoRaise(behind, clip - offset, P, V);
    }
    let h = 2.0 * vec2f(acos(clamp(behind, -1.0, 1.0)), -acos(clamp(ahead, -1.0, 1.0)));
    let arcs = nCos - cos(h - gamma) + h * nSin;
    visible += share * 0.25 * (arcs.x + arcs.y);
  }
  return vec4f(pow(sat(visible / f32(GTAO_DIRECTIONS)), gtao.scale));
}
