// Turns a height field into normals and occlusion, packed with the roughness.

// Across the tile's edges, so that the result repeats.
fn fieldAt(texel: vec2i) -> vec4f {
  let size = vec2i(textureDimensions(vlgFields));
  return textureLoad(vlgFields, (texel % size + size) % size, 0);
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= textureDimensions(vlgFields))) {
    return;
  }
  let p = vec2i(id.xy);
  let center = fieldAt(p);

  // Sobel gradient.
  let upperLeft = fieldAt(p + vec2i(-1, 1)).r;
  let upper = fieldAt(p + vec2i(0, 1)).r;
  let upperRight = fieldAt(p + vec2i(1, 1)).r;
  let left = fieldAt(p + vec2i(-1, 0)).r;
  let right = fieldAt(p + vec2i(1, 0)).r;
  let lowerLeft = fieldAt(p + vec2i(-1, -1)).r;
  let lower = fieldAt(p + vec2i(0, -1)).r;
  let lowerRight = fieldAt(p + vec2i(1, -1)).r;
  let dx = (upperRight + 2.0 * right + lowerRight - upperLeft - 2.0 * left - lowerLeft) / 8.0;
  let dy = (upperLeft + 2.0 * upper + upperRight - lowerLeft - 2.0 * lower - lowerRight) / 8.0;
  let n = normalize(vec3f(-dx * SLOPE.x, -dy * SLOPE.y, 1.0));

  // How far the surroundings rise above the texel.
  var risen = 0.0;
  for (var i = 0; i < TAP_COUNT; i++) {
    let tap = TAPS[i];
    risen += saturate((fieldAt(p + tap.xy).r - center.r) * AO.y / f32(tap.z) * 1.6);
  }
  let occlusion = saturate(1.0 - risen / f32(TAP_COUNT) * AO.x) * center.b;
  textureStore(vlgNRA, p, vec4f(n.xy * 0.5 + 0.5, center.g, occlusion));
}
