// Sunlight that the wave leaves to the spray that it has thrown ahead of itself.
fn breakersSprayShadow(p: vec3f, seedTag: f32) -> f32 {
  let index = i32(floor(seedTag)) - 1;
  if (index < 0 || index >= i32(arrayLength(&breakersCrest) / 3u)) {
    return 1.0;
  }
  let crest = breakersCrestAt(u32(index) / 2u, u32(index) % 2u);
  let L = frame.sunDir;
  let toSun = dot(L.xz, crest.dir);
  if (crest.id < 0.5 || toSun >= -0.02) {
    return 1.0;
  }
  // The wave as a wall that stands as far ahead of the crest as its lip reaches.
  let thrown = clamp(crest.b / 0.9, 0.0, 1.0) * (1.0 - smoothstep(1.0, 1.3, crest.b));
  let wall = crest.root.xz + crest.dir * 0.48 * crest.H * thrown;
  let ahead = dot(p.xz - wall, crest.dir);
  let rayHeight = p.y + L.y * ahead / -toSun;
  let top = crest.root.y + 0.05;
  let shade = (1.0 - smoothstep(top - 0.4, top, rayHeight)) *
    smoothstep(-0.1, 0.1, ahead) *
    (1.0 - smoothstep(6.0, 14.0, ahead));
  return 1.0 - 0.55 * shade;
}
