struct FishPose {
  position: vec3f,
  normal: vec3f,
}

// Bends what lies along z onto a circle about the middle of the fish: x is across it, toward the circle's centre.
fn fishArc(p: vec2f, normal: vec2f, bend: f32) -> vec4f {
  let k = bend + select(-0.0001, 0.0001, bend >= 0.0);
  let angle = k * p.y;
  let half = sin(0.5 * angle);
  let c = cos(angle);
  let s = sin(angle);
  return vec4f(
    2.0 * half * half / k + p.x * c,
    s / k - p.x * s,
    normal.x * c + normal.y * s,
    normal.y * c - normal.x * s,
  );
}

// Opens the mouth about its hinge at (y, z), then bends the body sideways and up or down.
fn fishPose(at: vec3f, normal: vec3f, bends: vec2f, jaw: f32, hinge: vec2f) -> FishPose {
  let c = cos(jaw);
  let s = sin(jaw);
  let open = mat2x2f(c, s, -s, c);
  let yz = hinge + open * (at.yz - hinge);
  let n = open * normal.yz;
  let curled = fishArc(vec2f(at.x, yz.y), vec2f(normal.x, n.y), bends.x);
  let sagged = fishArc(vec2f(yz.x, curled.y), vec2f(n.x, curled.w), bends.y);
  return FishPose(vec3f(curled.x, sagged.xy), vec3f(curled.z, sagged.zw));
}
