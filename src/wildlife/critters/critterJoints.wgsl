// The limbs of crabs: where their joints are in a stride, and the tube round each.

struct CritterJoints {
  j0: vec3f,
  j1: vec3f,
  j2: vec3f,
  j3: vec3f,
  r: f32,
}

// Azimuth from +x toward +z, elevation upward.
fn critterDir(az: f32, el: f32) -> vec3f {
  return vec3f(cos(az) * cos(el), sin(el), sin(az) * cos(el));
}

fn critterJoints(
  kind: u32,
  limb: u32,
  phase: f32,
  stride: f32,
  lift: f32,
  out: f32,
  eyes: f32,
  claws: f32,
) -> CritterJoints {
  let root = mat.critterLimbs[24u * kind + 2u * limb];
  let size = mat.critterLimbs[24u * kind + 2u * limb + 1u];
  let side = select(-1.0, 1.0, root.x > 0.0);
  let p = phase + mat.critterGait[min(limb, 7u)].x;
  let swing = max(sin(p), 0.0) * stride;

  var J: CritterJoints;
  J.j0 = root.xyz + vec3f(0.0, lift, 0.0);
  if (limb < 8u) {
    let az = root.w + cos(p) * stride * 0.28;
    J.j1 = J.j0 + critterDir(az, 0.62 + 0.22 * swing) * size.x;
    J.j2 = J.j1 + critterDir(az, -0.15 + 0.15 * swing) * size.y;
    // Down to the ground, where it can reach.
    let down = asin(clamp(-J.j2.y / max(size.z, 1e-4), -0.99, -0.25)) + 0.25 * swing;
    J.j3 = J.j2 + critterDir(az, down) * size.z;
  } else if (limb < 10u) {
    let inward = 0.95 * side;
    J.j1 = J.j0 + critterDir(root.w, -0.35 + 0.5 * claws) * size.x;
    J.j2 = J.j1 + critterDir(root.w + inward, 0.25 + 0.6 * claws) * size.y;
    J.j3 = J.j2 + critterDir(root.w + 1.55 * inward, -0.25 + 0.4 * claws) * size.z;
  } else {
    let el = mix(0.05, 1.3, eyes);
    J.j1 = J.j0 + critterDir(root.w, 0.8 * el) * size.x;
    J.j2 = J.j1 + critterDir(root.w, el) * size.y;
    J.j3 = J.j2;
  }
  J.r = size.w;
  if (kind == CRITTER_HERMIT) {
    // All limbs withdraw into the mouth of the shell.
    let hole = vec3f(0.0, lift + 0.32, 0.5);
    J.j0 = mix(hole, J.j0, out);
    J.j1 = mix(hole, J.j1, out);
    J.j2 = mix(hole, J.j2, out);
    J.j3 = mix(hole, J.j3, out);
    J.r *= 0.3 + 0.7 * out;
  }
  return J;
}

// A vertex on the tube round one segment; a segment without length has none.
fn critterLimbVertex(J: CritterJoints, segment: u32, t: f32, width: f32, ring: vec2f, normal: ptr<function, vec3f>) -> vec3f {
  let a = select(select(J.j2, J.j1, segment == 1u), J.j0, segment == 0u);
  let b = select(select(J.j3, J.j2, segment == 1u), J.j1, segment == 0u);
  let length = distance(a, b);
  if (length < 1e-5) {
    *normal = vec3f(0.0, 1.0, 0.0);
    return a;
  }
  let d = (b - a) / length;
  // Another axis would turn the ring, and twist the tube between two segments: only for a truly upright one.
  let reference = select(vec3f(0.0, 1.0, 0.0), vec3f(1.0, 0.0, 0.0), abs(d.y) > 0.999);
  let e1 = normalize(cross(d, reference));
  let e2 = cross(e1, d);
  let radial = e1 * ring.x + e2 * ring.y;
  *normal = normalize(select(radial, radial + d, width < 0.01));
  return mix(a, b, t) + radial * J.r * width;
}
