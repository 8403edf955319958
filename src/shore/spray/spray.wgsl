// For shaders that throw spray: reserve slots once for a whole batch, then write each of them.

// Takes n slots and returns the first.
fn sprayReserve(n: u32) -> u32 {
  return atomicAdd(&sprayHead[0], n);
}

fn spraySlot(base: u32, i: u32) -> u32 {
  return (base + i) & (SPRAY_NG - 1u);
}

// The seed's fraction is a random number; its whole part is 0, or one more than the breaker's record that threw it.
fn sprayWrite(slot: u32, p: vec3f, v: vec3f, size: f32, kind: f32, life: f32, seed: f32) {
  sprayPos[slot] = vec4f(p, 0.0);
  sprayVel[slot] = vec4f(v, size);
  sprayInfo[slot] = vec4f(kind, life, p.y, seed);
}

// A random number that changes with every frame.
fn sprayRand(a: u32, b: u32) -> f32 {
  return sprayHash(a + b * 1664525u + sprayParams.frameSeed * 2654435761u);
}
