// What all kernels of the wake share. A cell's state is its height, its vertical speed, foam and turbulence.

// The cell of the world that a texel holds.
fn wakeWorldIndex(texel: vec2u) -> vec2i {
  let origin = vec2i(wk.origin);
  return origin + ((vec2i(texel) - origin) & vec2i(WAKE_MASK));
}

fn wakeCellPos(cell: vec2i) -> vec2f {
  return (vec2f(cell) + 0.5) * WAKE_CELL;
}

// Whether the last step already knew this cell.
fn wakeInWindow(cell: vec2i) -> bool {
  let local = cell - vec2i(wk.prev);
  return wk.reset < 0.5 && all(local == (local & vec2i(WAKE_MASK)));
}

fn wakeBufferIndex(texel: vec2u) -> u32 {
  return texel.y * WAKE_N + texel.x;
}

fn wakeDepthAt(p: vec2f) -> f32 {
#if TERRAIN
  return frame.seaLevel - terrainHeightAt(p);
#else
  return 500.0;
#endif
}

// Water carries waves of one length at a speed that depends on its depth. Four operators stand for infinite
// depth, 6 m, 1.8 m and 0.6 m; each depth blends two neighbours. These are the square roots of their shares,
// applied before and after the operators, which keeps the blend from making energy.
fn wakeDepthWeights(d: f32) -> vec4f {
  var share = vec4f(0.0, 0.0, 0.0, sat(d / 0.6));
  if (d > 6.0) {
    let t = 1.0 - exp((6.0 - d) / 9.0);
    share = vec4f(t, 1.0 - t, 0.0, 0.0);
  } else if (d > 1.8) {
    let t = pow((d - 1.8) / 4.2, 0.8);
    share = vec4f(0.0, t, 1.0 - t, 0.0);
  } else if (d > 0.6) {
    let t = pow((d - 0.6) / 1.2, 0.85);
    share = vec4f(0.0, 0.0, t, 1.0 - t);
  }
  return sqrt(share);
}

// Depth of the hull at rest at a point of the boat's frame.
fn wakeHullDepth(b: vec2f) -> f32 {
  let uv = vec2f(abs(b.x) / WAKE_HULL_X1, (b.y - WAKE_HULL_Z0) / (WAKE_HULL_Z1 - WAKE_HULL_Z0));
  return textureSampleLevel(wakeHullTex, smpLinearClamp, uv, 0.0).r;
}
