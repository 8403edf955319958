// What a pixel moved since the last frame, in texture coordinates. The sky turns with the camera alone.
fn mbUvVelocity(vel: vec2f, uv: vec2f, d: f32) -> vec2f {
  if (d > 1e-7) {
    return vel;
  }
  let ndc = vec2f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y);
  let before = mbParams.skyReproj * vec4f(ndc, 0.0, 1.0);
  return (ndc - before.xy / before.w) * vec2f(0.5, -0.5);
}

// Half the streak that the open shutter sees, in pixels of the output; at most a tile long.
fn mbToPx(vel: vec2f) -> vec2f {
  let v = vel * mbParams.outSize * 0.5 * mbParams.shutter;
  return v * min(1.0, MB_TILE / max(length(v), 1e-6));
}

fn mbTexel(uv: vec2f, inSize: vec2u) -> vec2i {
  return clamp(vec2i(floor(uv * vec2f(inSize))), vec2i(0), vec2i(inSize) - 1);
}

fn mbDepthAt(uv: vec2f) -> f32 {
  return textureLoad(mbDepth, mbTexel(uv, textureDimensions(mbDepth)), 0);
}

fn mbStreakAt(uv: vec2f, d: f32) -> vec2f {
  let vel = textureLoad(mbVelocity, mbTexel(uv, textureDimensions(mbVelocity)), 0).xy;
  return mbToPx(mbUvVelocity(vel, uv, d));
}
