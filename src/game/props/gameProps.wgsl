fn gpNoise(p: vec3f) -> f32 {
  let i = floor(p);
  let f = fract(p);
  let w = f * f * (3.0 - 2.0 * f);
  let near = mix(
    mix(cellHash3(i), cellHash3(i + vec3f(1.0, 0.0, 0.0)), w.x),
    mix(cellHash3(i + vec3f(0.0, 1.0, 0.0)), cellHash3(i + vec3f(1.0, 1.0, 0.0)), w.x),
    w.y,
  );
  let far = mix(
    mix(cellHash3(i + vec3f(0.0, 0.0, 1.0)), cellHash3(i + vec3f(1.0, 0.0, 1.0)), w.x),
    mix(cellHash3(i + vec3f(0.0, 1.0, 1.0)), cellHash3(i + vec3f(1.0, 1.0, 1.0)), w.x),
    w.y,
  );
  return mix(near, far, w.z);
}

fn gpFbm(p: vec3f) -> f32 {
  return 0.55 * gpNoise(p) + 0.3 * gpNoise(2.13 * p + 7.1) + 0.15 * gpNoise(4.7 * p + 3.3);
}

// Bends a normal by a height that has no texture coordinates: its screen derivatives are enough.
fn gpBump(dPdx: vec3f, dPdy: vec3f, N: vec3f, dhdx: f32, dhdy: f32) -> vec3f {
  let r1 = cross(dPdy, N);
  let r2 = cross(N, dPdx);
  let det = dot(dPdx, r1);
  let gradient = sign(det) * (dhdx * r1 + dhdy * r2);
  return normalize(abs(det) * N - gradient + 1e-12 * N);
}

// Detail finer than a pixel fades away.
fn gpFine(width: f32) -> f32 {
  return 1.0 - smoothstep(0.3, 1.2, width);
}

struct GameProp {
  color: vec3f,
  roughness: f32,
  metalness: f32,
  height: f32,
  clearcoat: f32,
  clearcoatRoughness: f32,
}

fn gpTimber(g: ptr<function, GameProp>, q: vec3f, P: vec3f, N: vec3f) {
  let grain = gpFbm(q * vec3f(40.0, 40.0, 1.6));
  let rings = 0.5 + 0.5 * sin(3.0 * (23.0 * q.x + 17.0 * q.y + 6.0 * grain));
  var color = (*g).color * mix(0.72, 1.12, grain) * mix(0.9, 1.05, rings);
  // The sky bleaches what looks up.
  let grey = vec3f(0.3465 * (color.r + color.g + color.b));
  color = mix(color, grey, 0.35 * smoothstep(0.2, 0.9, N.y));
  color *= mix(1.0, 0.72, smoothstep(0.55, 0.8, gpFbm(1.3 * P)));
  color *= mix(0.75, 1.0, smoothstep(0.0, 0.6, P.y - frame.seaLevel));
  let crack = smoothstep(0.62, 0.7, gpNoise(q * vec3f(90.0, 90.0, 3.0)));
  (*g).color = color * (1.0 - 0.5 * crack);
  (*g).height = 0.0015 * grain - 0.0012 * crack;
  (*g).roughness = clamp((*g).roughness + 0.1 * (grain - 0.5), 0.6, 1.0);
}
