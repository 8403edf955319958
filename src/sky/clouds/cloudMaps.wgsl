// Places of the texels in the maps that `cloudsSample` and `cloudsShadow` read.

// The inverse of `cloudsSample`: rows crowd toward the horizon.
fn cloudsPanoramaDir(texel: vec2u, size: vec2u) -> vec3f {
  let uv = (vec2f(texel) + 0.5) / vec2f(size);
  let elevation = radians(uv.y * uv.y * 94.0 - 4.0);
  let azimuth = uv.x * TWO_PI;
  return vec3f(cos(elevation) * cos(azimuth), sin(elevation), cos(elevation) * sin(azimuth));
}

// Every fourth row from the phase on, or all of them when it is negative.
fn cloudsShadowTexel(id: vec2u, phase: f32) -> vec2u {
  return vec2u(id.x, select(4u * id.y + u32(max(phase, 0.0)), id.y, phase < 0.0));
}

// Window: the map's centre and size in metres.
fn cloudsShadowPlace(texel: vec2u, size: vec2u, window: vec4f) -> vec2f {
  return window.xy + ((vec2f(texel) + 0.5) / vec2f(size) - 0.5) * window.z;
}
