@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let res = u32(SHORE_SIM_RES);
  if (any(id.xy >= vec2u(res))) {
    return;
  }
  let dt = frame.dt;
  let uv = (vec2f(id.xy) + 0.5) / SHORE_SIM_RES;
  let p = shoreSimP.min + uv * shoreSimP.size;
  let ground = terrainHeightAt(p);
  let depth = frame.seaLevel - ground;
  let here = textureLoad(shoreSimStateTex, id.xy, 0);

  let counter = id.y * res + id.x;
  let drops = shoreSimDeposit[counter];
  if (drops > 0u) {
    shoreSimDeposit[counter] = 0u;
  }
  let drying = exp(-dt / shoreSimP.dryTime);
  if (depth > 7.0 || ground > 3.2) {
    let fade = exp(-0.5 * dt);
    textureStore(shoreSimOut, id.xy, vec4f(here.x * fade, here.y * drying, here.z * fade, 0.0));
    return;
  }

  let texel = shoreSimP.size / SHORE_SIM_RES;
  let sw = shoreEvaluateWorld(p, depth, ground);
  let cover = select(sat((sw.runup - sw.inland) / texel + 0.5), 1.0, depth > 0.03);
  let flow = select(vec2f(0.0), sw.flow, cover > 0.5);
  let carried = shoreSimStateAt(uv - flow * dt / shoreSimP.size).x;

  // White water comes in patches; thick foam collapses fast, thin foam lasts, and without water it drains away.
  let mottle = textureSampleLevel(shoreSimLace, smpLinearRepeat, p / (4.3 * SHORE_SIM_LACE_TILE), 2.0).z;
  let clumps = 1.1 * smoothstep(0.3, 0.7, mottle) + 0.1;
  let born = (2.2 * sw.foam + 1.4 * sw.swashFoam) * clumps * cover * shoreSimP.foamGen;
  let thin = mix(shoreSimP.surfFoamLife, shoreSimP.foamLife, 1.0 - smoothstep(0.05, 0.35, depth));
  let life = mix(0.7, mix(thin, 0.8, smoothstep(0.3, 0.8, carried)), cover);

  // Water that spreads thins its foam.
  let step = sw.dir / SHORE_SIM_RES;
  let spread = max(shoreSimStateAt(uv + step).w - shoreSimStateAt(uv - step).w, 0.0) / (2.0 * texel);
  let splash = f32(drops) * shoreSimP.depositGain * cover;
  let foam = min(carried * exp(-dt * (1.0 / life + spread)) + born * dt + splash, 1.0);

  let wet = max(here.y * drying, cover);
  // The film leaves its foam in lines on the sand; the next uprush takes them along.
  let stranded = min(2.4 * here.x, 1.0) * (1.0 - cover);
  let residue = max(here.z * mix(exp(-dt / shoreSimP.residueLife), 0.85, cover), stranded);
  textureStore(shoreSimOut, id.xy, vec4f(foam, wet, residue, dot(flow, sw.dir)));
}
