fn wakeHash(ix: i32, iy: i32) -> f32 {
  var v = (u32(ix) * 0x8da6b343u) ^ (u32(iy) * 0xd8163841u);
  v = (v ^ (v >> 13u)) * 0x5bd1e995u;
  v ^= v >> 15u;
  return f32(v >> 8u) / 16777216.0;
}

// Smooth noise from 0 to 1 on a lattice of unit cells.
fn wakeNoise(q: vec2f) -> f32 {
  let corner = floor(q);
  let i = vec2i(corner);
  let f = q - corner;
  let u = f * f * (3.0 - 2.0 * f);
  return mix(
    mix(wakeHash(i.x, i.y), wakeHash(i.x + 1, i.y), u.x),
    mix(wakeHash(i.x, i.y + 1), wakeHash(i.x + 1, i.y + 1), u.x),
    u.y,
  );
}

// Turns a place of the world into the boat's frame: x to port, y toward the bow.
fn wakeBoatPoint(xz: vec2f, boat: vec2f, turn: vec2f) -> vec2f {
  let r = xz - boat;
  return vec2f(r.x * turn.x - r.y * turn.y, r.x * turn.y + r.y * turn.x);
}
