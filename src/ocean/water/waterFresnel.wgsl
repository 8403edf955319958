// Unpolarised reflectance of a smooth surface; eta is the index beyond it over the index before it.
fn fresnelDielectric(cosI: f32, eta: f32) -> f32 {
  let c = clamp(cosI, 0.0, 1.0);
  let g2 = eta * eta - 1.0 + c * c;
  if (g2 < 0.0) {
    return 1.0;
  }
  let g = sqrt(g2);
  let a = (g - c) / (g + c);
  let b = (c * (g + c) - 1.0) / (c * (g - c) + 1.0);
  return 0.5 * a * a * (b * b + 1.0);
}

// Henyey–Greenstein phase function.
fn waterPhaseHG(cosT: f32, g: f32) -> f32 {
  return (1.0 - g * g) / (4.0 * PI) / pow(max(1.0 + g * g - 2.0 * g * cosT, 1e-4), 1.5);
}

// The way of the key light below a surface of this normal, which water bends toward the vertical.
fn waterSunRay(surfaceN: vec3f) -> vec3f {
  return refract(-frame.sunDir, surfaceN, 1.0 / WATER_IOR);
}

// What an even surface lets in of the key light. A low beam spreads over much water, and most of it is mirrored.
fn waterSunShare() -> f32 {
  let rise = max(frame.sunDir.y, 0.0);
  return (1.0 - fresnelDielectric(rise, WATER_IOR)) * rise / -waterSunRay(vec3f(0.0, 1.0, 0.0)).y;
}

fn viewPositionFromViewZ(uv: vec2f, viewZ: f32) -> vec3f {
  let ndc = vec2f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y);
  return vec3f(ndc / vec2f(frame.proj[0][0], frame.proj[1][1]), -1.0) * -viewZ;
}
