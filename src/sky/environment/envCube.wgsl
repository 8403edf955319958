// A texel's place on its face of the cube, from −1 to 1.
fn envFacePlace(at: vec2u, size: u32) -> vec2f {
  return 2.0 * (vec2f(at) + 0.5) / f32(size) - 1.0;
}

// Toward a texel of a cube map: a lookup along this direction finds it again.
fn envCubeDir(face: u32, at: vec2u, size: u32) -> vec3f {
  let p = envFacePlace(at, size);
  var dir: vec3f;
  switch (face) {
    case 0u: { dir = vec3f(1.0, -p.y, -p.x); }
    case 1u: { dir = vec3f(-1.0, -p.y, p.x); }
    case 2u: { dir = vec3f(p.x, 1.0, p.y); }
    case 3u: { dir = vec3f(p.x, -1.0, -p.y); }
    case 4u: { dir = vec3f(p.x, -p.y, 1.0); }
    default: { dir = vec3f(-p.x, -p.y, -1.0); }
  }
  return normalize(dir);
}
