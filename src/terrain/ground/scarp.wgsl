struct ScarpFace {
  soil: vec3f,
  relief: f32,
}

// Detail on the face, laid by the way along it and the height.
fn scarpDetail(g: Ground, scale: mat2x2f, shift: vec2f) -> vec4f {
  let dx = vec2f(g.alongStep.x, g.grad.dpdx.y);
  let dy = vec2f(g.alongStep.y, g.grad.dpdy.y);
  return terrainDetailGrad(scale * vec2f(g.along, g.h) + shift, scale * dx, scale * dy);
}

// The storm-cut face of the foredune: layered sand, buried soil, roots, a dark lip and a damp foot.
// On land the rubble mask rises from the toe over the face to the lip.
fn scarpAt(g: Ground) -> ScarpFace {
  let layer = g.h + 0.5 * (g.dM.a - 0.5) + 0.12 * (g.dN.a - 0.5) + 0.35 * (g.macroB - 0.5);
  let laminae = terWave(layer * (TWO_PI / 0.11) + 2.0 * g.dN.r);
  let crossBeds = terWave((layer + 0.09 * g.along) * (TWO_PI / 0.075));
  let bands = smoothstep(0.3, 0.7, terWave((layer + 0.4 * g.dM.g) * (TWO_PI / 0.43)));
  let layers = mix(laminae, crossBeds, smoothstep(0.4, 0.6, g.dM.r));
  let tone = 0.45 * smoothstep(0.3, 0.8, layers) + 0.2 * bands + 0.5 * (g.grain - 0.45) + 0.3 * (g.dM.a - 0.5);
  var soil = mix(GROUND_scarpDark, GROUND_scarpPale, tone);
  soil = mix(soil, GROUND_buriedSoil, 0.55 * smoothstep(0.55, 0.8, g.dM.g + 0.5 * (g.macroB - 0.5)));

  let rootA = scarpDetail(g, mat2x2f(1.0 / 0.8, 0.0, 0.0, 1.0 / 0.5), vec2f(0.37, 0.11));
  let rootB = scarpDetail(g, mat2x2f(1.0 / 1.7, 0.0, 0.6, 1.0 / 0.9), vec2f(0.71, 0.29));
  let live = (1.0 - smoothstep(0.0, 0.035, abs(rootA.r - 0.5))) * smoothstep(0.45, 0.62, rootA.a);
  let dead = (1.0 - smoothstep(0.0, 0.03, abs(rootB.b - 0.52))) * smoothstep(0.5, 0.66, rootB.g);
  soil = mix(soil, GROUND_liveRoot, 0.85 * live);
  soil = mix(soil, GROUND_deadRoot, 0.75 * dead);

  let damp = scarpDetail(g, mat2x2f(1.0 / 2.3, 0.0, 0.0, 1.0 / 6.0), vec2f(0.0)).a;
  let seep = 0.35 * smoothstep(0.6, 0.8, damp);
  soil *= 1.0 - seep - 0.08 * smoothstep(0.5, 1.0, g.rubbleMask);
  let lip = smoothstep(0.86, 0.97, g.rubbleMask + 0.1 * (g.dN.g - 0.45));
  soil = mix(soil, GROUND_topsoil * (0.8 + 0.4 * g.dN.r), 0.85 * lip);
  let undercut = (1.0 - smoothstep(0.6, 0.78, g.rubbleMask)) * smoothstep(0.35, 0.55, g.rubbleMask);
  soil *= 1.0 - 0.25 * undercut;
  let slumped = GROUND_slumpedSand * (0.85 + 0.3 * g.grain);
  soil = mix(slumped, soil, smoothstep(0.35, 0.75, g.rubbleMask));

  let relief =
    0.03 * lip + 0.012 * layers + 0.018 * bands + 0.012 * live + 0.009 * dead + 0.025 * g.dN.r;
  return ScarpFace(soil, relief);
}
