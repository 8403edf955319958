fn skyBehindClouds(dir: vec3f, color: vec3f) -> vec3f {
  return color;
}

fn skyBehindViewClouds(dir: vec3f, color: vec3f, sunDisk: vec3f) -> vec3f {
  return color + sunDisk;
}
