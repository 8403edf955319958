// 1 where the lens is in water, 0 in air.
fn underwaterMedium(uv: vec2f) -> f32 {
  let size = vec2f(textureDimensions(underwaterMask));
  let mask = textureLoad(underwaterMask, vec2i(clamp(uv, vec2f(0.0), vec2f(0.9999)) * size), 0);
  // The side from which one sees the surface tells it.
  if (mask.g > 0.5) {
    return mask.r;
  }
  let above = frame.cameraPos.y - waterQueryCameraState().x;
  var isInWater = above < 0.0;
  if (abs(above) < UW_STRADDLE) {
    // No surface lies between the lens and what the pixel shows: both are in the same medium.
    let depth = underwaterDepthAt(uv);
    if (isSky(depth)) {
      isInWater = underwaterRay(uv).dir.y < 0.0;
    } else {
      let hit = worldFromDepth(uv, depth);
      isInWater = hit.y < waterQueryHeightAtXZ(hit.xz);
    }
  }
  return select(0.0, 1.0, isInWater);
}
