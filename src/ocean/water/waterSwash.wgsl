// The thin sheet that runs up the sand and drains back.
struct WaterSwash {
  // Thickness of the film in metres; on open water, the height above the floor.
  thickness: f32,
  // Distance to the sheet's front in metres.
  front: f32,
  // 1 while the sheet runs up, 0 while it drains.
  uprush: f32,
  // Foam line on the front.
  foam: f32,
  // Weight of the curved lip at the very edge.
  lip: f32,
}

fn waterSwash(P: vec3f, depth: f32, groundH: f32) -> WaterSwash {
#if WATER_TERRAIN
  let column = P.y - groundH;
#else
  let column = 10.0;
#endif
  var thickness = column;
  var front = 1000.0;
  var phase = 0.0;
  var runup = 0.0;
  var clumps = 1.0;
#if WATER_TERRAIN && WATER_SHORE
  if (depth < 1.0) {
    let edge = shoreSwashEdge(P.xz, column);
    thickness = edge.x;
    front = edge.y;
    phase = edge.z;
    runup = edge.w;
    // The draining sheet breaks up instead of ending on a straight line. Below the waterline it can't: sand would
    // show in dots through the next wave.
    let backwash = smoothstep(0.32, 0.46, phase) * (1.0 - smoothstep(0.0, 0.06, depth));
    if (backwash > 0.0 && runup > 0.0 && front < 3.0) {
      let ragged = 0.35 * perlin2(1.1 * P.xz) + 0.15 * perlin2(3.7 * P.xz + vec2f(5.3, 1.9));
      front += ragged * backwash;
      thickness = min(column, front * mix(0.08, 0.025, backwash));
    }
  }
  if (runup > 0.0 && depth < 0.4) {
    clumps = 0.7 * smoothstep(-0.45, 0.55, perlin2(0.42 * P.xz))
      + 0.3 * smoothstep(-0.3, 0.6, perlin2(1.7 * P.xz + vec2f(3.1, 7.7)));
  }
#endif
  let uprush = 1.0 - smoothstep(0.32, 0.46, phase);
  let bead = smoothstep(-0.01, 0.05, front) * (1.0 - smoothstep(0.12, 0.6, front));
  let trail = smoothstep(-0.01, 0.25, front) * (1.0 - smoothstep(0.3, 2.2, front));
  let foam = bead * mix(0.45, 1.1, uprush) * mix(0.35, 1.0, clumps) + trail * mix(0.12, 0.4, uprush) * clumps;
  let onSand = smoothstep(0.0, 1.0, runup) * (1.0 - smoothstep(-0.2, 0.4, depth));
  let lip = (1.0 - smoothstep(0.0, 0.14, front)) * uprush;
  return WaterSwash(thickness, front, uprush, foam * onSand, lip);
}
