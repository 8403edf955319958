// The upper half of the directions unfolded onto the square from -1 to 1; its edge is the horizon.
fn vegOctDecode(u: f32, v: f32) -> vec3f {
  let x = (u - v) / 2.0;
  let z = (u + v) / 2.0;
  return normalize(vec3f(x, 1.0 - abs(x) - abs(z), z));
}

fn vegOctEncode(d: vec3f) -> vec2f {
  let p = d / (abs(d.x) + abs(d.y) + abs(d.z));
  return vec2f(p.x + p.z, p.z - p.x);
}
