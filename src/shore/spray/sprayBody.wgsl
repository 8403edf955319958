// Keeps spray out of the boat. In the boat's frame x runs across, y up from the waterline, z to the bow.

// Half the hull's breadth at a height, and where its bow begins and ends.
struct SprayHull {
  halfBeam: f32,
  shoulder: f32,
  stem: f32,
  sheer: f32,
}

fn sprayHullAt(q: vec3f) -> SprayHull {
  let top = sprayParams.bodyHull;
  let waterline = sprayParams.bodyHullWL;
  let along = sat((q.z - top.x) / max(top.z - top.x, 0.01));
  let sheer = mix(sprayParams.bodySheer.x, sprayParams.bodySheer.y, along);
  let up = sat(q.y / max(sheer, 0.1));
  return SprayHull(mix(waterline.z, top.w, up), mix(waterline.x, top.y, up), mix(waterline.y, top.z, up), sheer);
}

// Moves q out of the boat and returns the way out, or zero when q is outside.
fn sprayWayOut(q: ptr<function, vec3f>) -> vec3f {
  let p = *q;
  let hull = sprayHullAt(p);
  let bow = max(hull.stem - hull.shoulder, 0.01);
  let e = sat((p.z - hull.shoulder) / bow);
  let narrowing = sqrt(max(1.0 - e * e, 0.02));
  let breadth = hull.halfBeam * narrowing;
  let side = select(-1.0, 1.0, p.x > 0.0);
  if (
    p.z > sprayParams.bodyHull.x && p.z < hull.stem &&
    abs(p.x) < breadth &&
    p.y > sprayParams.bodySheer.z && p.y < hull.sheer
  ) {
    if (breadth - abs(p.x) < hull.sheer - p.y) {
      (*q).x = side * (breadth + 0.02);
      return normalize(vec3f(side, 0.0, hull.halfBeam * e / (narrowing * bow)));
    }
    (*q).y = hull.sheer + 0.02;
    return vec3f(0.0, 1.0, 0.0);
  }

  let low = sprayParams.bodyBoxMin;
  let high = sprayParams.bodyBoxMax;
  if (any(p <= low) || any(p >= high)) {
    return vec3f(0.0);
  }
  let toSide = min(p - low, high - p);
  let toTop = high.y - p.y;
  if (toTop < toSide.x && toTop < toSide.z) {
    (*q).y = high.y + 0.02;
    return vec3f(0.0, 1.0, 0.0);
  }
  let isFar = p > 0.5 * (low + high);
  let face = select(low - 0.02, high + 0.02, isFar);
  let way = select(vec3f(-1.0), vec3f(1.0), isFar);
  if (toSide.x < toSide.z) {
    (*q).x = face.x;
    return vec3f(way.x, 0.0, 0.0);
  }
  (*q).z = face.z;
  return vec3f(0.0, 0.0, way.z);
}

fn sprayLeaveBody(m: ptr<function, SprayMotion>, kind: f32) {
  if (sprayParams.bodyOn < 0.5) {
    return;
  }
  var q = (sprayParams.bodyInv * vec4f((*m).p, 1.0)).xyz;
  let out = sprayWayOut(&q);
  if (all(out == vec3f(0.0))) {
    return;
  }
  let normal = normalize((sprayParams.bodyMat * vec4f(out, 0.0)).xyz);
  let relative = (*m).v - sprayParams.bodyVel;
  (*m).v = sprayParams.bodyVel + 0.5 * (relative - min(dot(relative, normal), 0.0) * normal);
  (*m).p = (sprayParams.bodyMat * vec4f(q, 1.0)).xyz;
  // Mist flows on for a moment; everything else is gone.
  let isMist = kind > 0.5 && kind < 1.5;
  (*m).life = min((*m).life, (*m).age + select(0.0, 0.25, isMist));
}
