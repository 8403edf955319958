// A packed 24-bit sRGB colour, as linear.
fn reefUnpackColor(color: u32) -> vec3f {
  let bytes = vec3u(color >> 16u, color >> 8u, color) & vec3u(255u);
  return pow(vec3f(bytes) / 255.0, vec3f(2.2));
}

// Every massive colony has its own shape; the base moves least. The CPU stamps the same into the sea floor.
fn reefWarp(position: vec3f, seed: f32, t: f32) -> vec3f {
  let k = position * 3.1 + seed * 17.0;
  let offset = vec3f(sin(1.7 * k.y + k.z), 0.6 * sin(1.3 * k.z + 1.1 * k.x), sin(1.9 * k.x + 0.7 * k.y));
  return offset * (0.8 * t + 0.2);
}

// How far a flexible part has bent: the tip dips as it leans, so that it keeps its length.
fn reefBend(surge: vec2f, phase: f32, bend: f32, height: f32) -> vec3f {
  let d = (surge + 0.06 * vec2f(sin(phase), cos(0.77 * phase))) * bend;
  return vec3f(d.x, -dot(d, d) / (2.0 * max(height, 0.1)), d.y);
}
