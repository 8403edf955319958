// What one bird sends each frame. Rotations of the bones are those of the left wing.
struct BirdRecord {
  // Of the body's middle in the world, and the bird's size.
  place: vec4f,
  turn: vec4f,
  upperArm: vec4f,
  forearm: vec4f,
  hand: vec4f,
  headTurn: vec4f,
  // Shift of the head, and how far the wings are folded.
  head: vec4f,
  // With the tail's pitch.
  kneeL: vec4f,
  // With the tail's spread.
  footL: vec4f,
  // With the species.
  kneeR: vec4f,
  // With the bird's seed.
  footR: vec4f,
  // Of the last frame.
  lastPlace: vec4f,
  lastTurn: vec4f,
  lastUpperArm: vec4f,
  lastForearm: vec4f,
  lastHand: vec4f,
}

// A vertex of a species, as its mesh was built.
struct BirdVertex {
  // With the part.
  spread: vec4f,
  // With the weight.
  spreadNormal: vec4f,
  // With the way along the part.
  folded: vec4f,
  // With the way round the part.
  foldedNormal: vec4f,
}

// In the bird's own frame.
struct PosedBird {
  at: vec3f,
  normal: vec3f,
  lastAt: vec3f,
}

fn birdVertexOf(species: u32, vertex: u32) -> BirdVertex {
  let i = 4u * (species * BIRD_VERTICES + vertex);
  return BirdVertex(birdSpecies[i], birdSpecies[i + 1u], birdSpecies[i + 2u], birdSpecies[i + 3u]);
}

fn birdJoint(bird: BirdRecord, joint: u32) -> vec4f {
  return mat.birdJoints[8u * u32(round(bird.kneeR.w)) + joint];
}

fn poseBird(bird: BirdRecord, vertex: BirdVertex) -> PosedBird {
  let part = u32(vertex.spread.w);
  if (part < BIRD_TAIL) {
    return poseHead(bird, vertex, part);
  }
  if (part == BIRD_TAIL) {
    return poseTail(bird, vertex);
  }
  if (part == BIRD_LEG) {
    return poseLeg(bird, vertex);
  }
  return poseWing(bird, vertex, part - BIRD_UPPER_ARM);
}

// The head turns on the neck, which follows by its weight; so the bill has none.
fn poseHead(bird: BirdRecord, vertex: BirdVertex, part: u32) -> PosedBird {
  let pivot = birdJoint(bird, 3u).xyz;
  let rest = vertex.spread.xyz;
  let turned = pivot + bird.head.xyz + rotateQ(bird.headTurn, rest - pivot);
  let stays = select(vertex.spreadNormal.w, 0.0, part == BIRD_BILL);
  let at = mix(turned, rest, stays);
  let normal = mix(rotateQ(bird.headTurn, vertex.spreadNormal.xyz), vertex.spreadNormal.xyz, stays);
  return PosedBird(at, normal, at);
}

fn poseTail(bird: BirdRecord, vertex: BirdVertex) -> PosedBird {
  let base = birdJoint(bird, 4u).xyz;
  let c = cos(bird.kneeL.w);
  let s = sin(bird.kneeL.w);
  let d = (vertex.spread.xyz - base) * vec3f(bird.footL.w, 1.0, 1.0);
  let n = vertex.spreadNormal.xyz;
  let at = base + vec3f(d.x, d.y * c + d.z * s, d.z * c - d.y * s);
  return PosedBird(at, vec3f(n.x, n.y * c + n.z * s, n.z * c - n.y * s), at);
}

// The rotation of the right wing's bone.
fn mirrorQ(q: vec4f, side: f32) -> vec4f {
  return q * vec4f(1.0, side, side, 1.0);
}

fn poseWing(bird: BirdRecord, vertex: BirdVertex, segment: u32) -> PosedBird {
  let side = sign(vertex.spread.x);
  let weight = vertex.spreadNormal.w;
  let upperArm = mirrorQ(bird.upperArm, side);
  let forearm = mirrorQ(bird.forearm, side);
  let hand = mirrorQ(bird.hand, side);
  let at = bendWing(bird, vertex.spread.xyz, segment, weight, upperArm, forearm, hand);
  let n = vertex.spreadNormal.xyz;
  let normal = ofSegment(segment, weight, rotateQ(upperArm, n), rotateQ(forearm, n), rotateQ(hand, n));
  let lastAt = bendWing(
    bird,
    vertex.spread.xyz,
    segment,
    weight,
    mirrorQ(bird.lastUpperArm, side),
    mirrorQ(bird.lastForearm, side),
    mirrorQ(bird.lastHand, side),
  );
  let fold = bird.head.w;
  return PosedBird(
    mix(at, vertex.folded.xyz, fold),
    mix(normal, vertex.foldedNormal.xyz, fold),
    mix(lastAt, vertex.folded.xyz, fold),
  );
}

// Each bone turns about the joint at its inner end, which the bones before it have carried along.
fn bendWing(
  bird: BirdRecord,
  rest: vec3f,
  segment: u32,
  weight: f32,
  upperArm: vec4f,
  forearm: vec4f,
  hand: vec4f,
) -> vec3f {
  let mirror = vec3f(sign(rest.x), 1.0, 1.0);
  let shoulder = birdJoint(bird, 0u).xyz * mirror;
  let elbow = birdJoint(bird, 1u).xyz * mirror;
  let wrist = birdJoint(bird, 2u).xyz * mirror;
  let posedElbow = shoulder + rotateQ(upperArm, elbow - shoulder);
  let posedWrist = posedElbow + rotateQ(forearm, wrist - elbow);
  return ofSegment(
    segment,
    weight,
    shoulder + rotateQ(upperArm, rest - shoulder),
    posedElbow + rotateQ(forearm, rest - elbow),
    posedWrist + rotateQ(hand, rest - wrist),
  );
}

// What the vertex's bone says; where two bones meet, both have a say.
fn ofSegment(segment: u32, weight: f32, byUpperArm: vec3f, byForearm: vec3f, byHand: vec3f) -> vec3f {
  if (segment == 0u) {
    return byUpperArm;
  }
  if (segment == 1u) {
    return mix(byForearm, byUpperArm, weight);
  }
  return mix(byHand, byForearm, weight);
}

fn poseLeg(bird: BirdRecord, vertex: BirdVertex) -> PosedBird {
  let side = vertex.spread.x;
  let joint = u32(vertex.spread.y);
  let hip = birdJoint(bird, 5u).xyz * vec3f(side, 1.0, 1.0);
  let knee = select(bird.kneeR.xyz, bird.kneeL.xyz, side > 0.0);
  let foot = select(bird.footR.xyz, bird.footL.xyz, side > 0.0);
  let shown = smoothstep(0.0, 0.01, distance(knee, hip) + distance(foot, knee));
  if (joint == 3u) {
    // Flat on the ground, however the body leans.
    let up = rotateQ(bird.turn * vec4f(-1.0, -1.0, -1.0, 1.0), vec3f(0.0, 1.0, 0.0));
    let left = normalizeOrZero(cross(up, vec3f(0.0, 0.0, 1.0)));
    let toe = left * vertex.folded.x + cross(left, up) * vertex.folded.z;
    let at = foot + (toe + up * (0.8 * birdJoint(bird, 0u).w)) * smoothstep(0.0, 0.01, distance(foot, knee));
    return PosedBird(at, up, at);
  }
  var center = hip;
  var axis = knee - hip;
  if (joint == 1u) {
    center = knee;
    axis = foot - hip;
  } else if (joint == 2u) {
    center = foot;
    axis = foot - knee;
  }
  axis = normalizeOrZero(axis);
  let a = normalizeOrZero(cross(axis, vec3f(1.0, 0.0, 0.001)));
  let out = a * vertex.spreadNormal.x + cross(axis, a) * vertex.spreadNormal.y;
  let at = center + out * (birdJoint(bird, 0u).w * vertex.spreadNormal.z * shown);
  return PosedBird(at, out, at);
}

// A leg drawn into the plumage has no direction.
fn normalizeOrZero(v: vec3f) -> vec3f {
  return v / max(length(v), 1e-9);
}
