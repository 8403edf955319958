struct FSIn {
  @builtin(position) pos: vec4f,
  @location(0) uv: vec2f,
}

// One triangle over the whole target; uv runs from (0, 0) at the top left to (1, 1) at the bottom right.
@vertex
fn vs(@builtin(vertex_index) index: u32) -> FSIn {
  let p = vec2f(f32(index & 1u), f32(index >> 1u)) * 2.0;
  return FSIn(vec4f(p * 2.0 - 1.0, FS_DEPTH, 1.0), vec2f(p.x, 1.0 - p.y));
}
