// Sunlight on its way through the waves: a fine grid of rays is bent by the surface and falls on a plane some
// metres below. Where the rays crowd together the plane is brighter.

struct Ray {
  @builtin(position) clip: vec4f,
  // Where the ray enters the water and where it ends, in metres across the tile.
  @location(0) entry: vec2f,
  @location(1) end: vec2f,
}

// Metres that a ray moves sideways for each metre of depth.
fn drift(surfaceN: vec3f) -> vec2f {
  let ray = waterSunRay(surfaceN);
  return ray.xz / max(-ray.y, 0.15);
}

@vertex fn vs(@builtin(vertex_index) vertex: u32) -> Ray {
  let side = GRID + 1u;
  let cell = vec2f(vec2u(vertex % side, vertex / side));
  let uv = cell / f32(GRID) * (1.0 + 2.0 * MARGIN) - MARGIN;
  let d = textureSampleLevel(oceanDerivatives, smpLinearRepeat, uv, CASCADE, SLOPE_LEVEL);
  let slope = d.xy / max(d.zw + 1.0, vec2f(0.3));
  // Flat water moves no ray: the lookup goes the straight way to the surface by itself.
  let bent = drift(normalize(vec3f(-slope.x, 1.0, -slope.y))) - drift(vec3f(0.0, 1.0, 0.0));
  let entry = uv * TILE;
  let end = entry + bent * FOCAL_DEPTH;
  let clip = (2.0 * end / TILE - 1.0) * vec2f(1.0, -1.0);
  return Ray(vec4f(clip, 0.0, 1.0), entry, end);
}

fn area(dx: vec2f, dy: vec2f) -> f32 {
  return abs(dx.x * dy.y - dx.y * dy.x);
}

@fragment fn fs(ray: Ray) -> @location(0) vec4f {
  let surface = area(dpdx(ray.entry), dpdy(ray.entry));
  let plane = area(dpdx(ray.end), dpdy(ray.end));
  // A focus of no size would be endlessly bright.
  let light = surface / max(plane + surface / 8.0, 1e-9);
  return vec4f(light * CHANNEL, 0.0, 1.0);
}
