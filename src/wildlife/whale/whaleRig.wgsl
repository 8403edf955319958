struct WhalePosed {
  position: vec3f,
  normal: vec3f,
}

// Rodrigues' formula.
fn whaleRotAxis(p: vec3f, axis: vec3f, angle: f32) -> vec3f {
  let c = cos(angle);
  return p * c + cross(axis, p) * sin(angle) + axis * dot(axis, p) * (1.0 - c);
}

/**
 * A point at rest on the posed body. `rig` holds the station on the spine, the part (1 left, 2 right flipper) and
 * the way to the flipper's tip; `pose` is 0 for this frame and 1 for the last one.
 */
fn whalePose(rest: vec3f, restNormal: vec3f, rig: vec4f, pose: u32) -> WhalePosed {
  var p = rest;
  var n = restNormal;
  if (rig.y > 0.5 && rig.y < 2.5) {
    let isRight = rig.y > 1.5;
    let flip = mat.whaleFlip[2u * pose + select(0u, 1u, isRight)];
    let root = select(WHALE_LEFT_ROOT, WHALE_RIGHT_ROOT, isRight);
    // The tip turns further than the root.
    let angle = flip.w * (0.8 + 0.35 * rig.z);
    p = root + whaleRotAxis(p - root, flip.xyz, angle);
    n = whaleRotAxis(n, flip.xyz, angle);
  }
  let station = clamp((WHALE_HEAD - rig.x) / WHALE_STEP, 0.0, 38.999);
  let first = u32(station);
  let t = station - f32(first);
  let joint = 40u * pose + first;
  let place = mix(mat.whalePos[joint], mat.whalePos[joint + 1u], t);
  let turn = normalize(mix(mat.whaleRot[joint], mat.whaleRot[joint + 1u], t));
  let offset = vec3f(p.x, p.y - place.w, p.z - rig.x);
  return WhalePosed(place.xyz + rotateQ(turn, offset), rotateQ(turn, n));
}

#if WHALE_TEX
/** Relief as a share of its range: the high byte is red, the low one green. */
fn whaleRelief(texel: vec4f) -> f32 {
  return dot(texel.rg, vec2f(0.99611, 0.00389));
}
#endif
