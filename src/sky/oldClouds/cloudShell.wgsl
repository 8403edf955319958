// One layer over another; alpha is transmittance.
fn clOver(a: vec4f, b: vec4f) -> vec4f {
  return vec4f(a.rgb + b.rgb * a.a, a.a * b.a);
}

// Way from a height to the sphere at an altitude. The difference of the squared radii would lose all its digits.
fn cloudsShell(height: f32, rd: vec3f, altitude: f32) -> f32 {
  let b = rd.y * (height + CL_EARTH_R);
  let c = (height - altitude) * (height + altitude + 2.0 * CL_EARTH_R);
  return sqrt(max(b * b - c, 0.0)) - b;
}

// Where a direction lies in a camera's picture, y down; the caller sees to directions behind it.
fn cloudsProject(d: vec3f, right: vec3f, up: vec3f, fwd: vec3f, tangents: vec2f) -> vec2f {
  let n = vec2f(dot(d, right), dot(d, up)) / (tangents * max(dot(d, fwd), 0.0001));
  return vec2f(0.5 + 0.5 * n.x, 0.5 - 0.5 * n.y);
}

// Into a frame whose x axis lies along a horizontal direction.
fn clTurn(v: vec2f, axis: vec2f) -> vec2f {
  return vec2f(dot(v, axis), v.y * axis.x - v.x * axis.y);
}
