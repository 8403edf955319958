// Coursed blocks of coral stone and limestone in mortar, 2 m by 2 m.

fn vlgStoneColor(id: f32) -> vec3f {
  var c = mix(vec3f(0.55, 0.5, 0.41), vec3f(0.47, 0.45, 0.41), smoothstep(0.2, 0.4, id));
  c = mix(c, vec3f(0.42, 0.37, 0.3), smoothstep(0.5, 0.62, id));
  // Basalt, and a few pale ones.
  c = mix(c, vec3f(0.3, 0.29, 0.27), 0.8 * smoothstep(0.8, 0.86, id));
  return mix(c, vec3f(0.64, 0.6, 0.52), smoothstep(0.9, 0.97, id));
}

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let warped = vec2f(
    7.0 * X + 0.45 * vlgPf(X, Y, 4.0, 4.0, 2, 213.0, 0.5),
    12.0 * Y + 0.45 * vlgPf(X, Y, 4.0, 4.0, 2, 215.0, 0.5),
  );
  let block = vlgPWorley(warped, vec2f(7.0, 12.0), 201.0, 0.85);
  let id = block.z;
  let edge = block.y - block.x;
  let mortar = 1.0 - smoothstep(0.035, 0.085, edge);
  let dome = pow(smoothstep(0.02, 0.5, edge), 0.7);

  let rough = vlgPf(X, Y, 24.0, 24.0, 4, 203.0, 0.5);
  let pitCell = vlgPw(X, Y, 70.0, 70.0, 207.0, 1.0);
  let pitSize = mix(0.1, 0.19, vlgHf(pitCell.z, 1.7));
  let porous = select(0.25, 1.0, vlgHf(id, 4.2) >= 0.55);
  let hole = 1.0 - smoothstep(0.6 * pitSize, pitSize, pitCell.x);
  let pit = select(0.0, hole, pitCell.z >= 0.4) * porous;
  let sandy = vlgPn(X, Y, 140.0, 140.0, 209.0);
  let height = 0.2 + 0.46 * dome + 0.11 * rough + 0.025 * vlgPn(X, Y, 200.0, 200.0, 229.0) - 0.16 * pit
    - 0.12 * mortar + 0.02 * sandy;

  let mottle = vlgN01(vlgPf(X, Y, 10.0, 10.0, 4, 217.0, 0.5));
  let speck = vlgN01(vlgPn(X, Y, 300.0, 300.0, 225.0));
  let grain = vlgN01(vlgPn(X, Y, 120.0, 120.0, 227.0));
  var c = vlgStoneColor(id);
  c *= (0.6 * mottle + 0.68) * (0.3 * vlgN01(rough) + 0.85) * (0.34 * speck + 0.83) * (0.22 * grain + 0.89);
  c *= mix(0.66, 1.0, smoothstep(0.04, 0.28, edge));
  let veinLine = 1.0 - smoothstep(0.0, 0.035, abs(vlgPf(X, Y, 6.0, 6.0, 3, 219.0, 0.5)));
  let vein = select(0.0, veinLine, vlgHf(id, 6.6) >= 0.6);
  c = mix(c, 1.25 * c, 0.5 * vein);
  let lichen = smoothstep(0.62, 0.8, vlgN01(vlgPf(X, Y, 8.0, 8.0, 3, 221.0, 0.5)))
    * smoothstep(0.4, 0.6, vlgN01(vlgPn(X, Y, 60.0, 60.0, 223.0)));
  c = mix(c, vec3f(0.42, 0.44, 0.36), 0.45 * lichen);
  c *= 1.0 - 0.5 * pit;
  c = mix(c, vec3f(0.5, 0.47, 0.41) * (0.3 * vlgN01(sandy) + 0.85), mortar);
  c *= 1.0 - 0.3 * vlgBand(edge, 0.03, 0.06, 0.08, 0.16);

  // High where plaster survives.
  let plaster = saturate(vlgN01(vlgPf(X, Y, 3.0, 3.0, 5, 211.0, 0.5)) - 0.08 * mortar);
  let roughness = 0.84 + 0.06 * rough + 0.1 * mortar - 0.05 * lichen;
  let occlusion = 1.0 - 0.55 * pit - 0.3 * mortar;
  return VlgOut(vec4f(height, roughness, occlusion, 0.0), vec4f(c, plaster));
}
