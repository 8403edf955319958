// Derivatives and texture samples come before the discard, while all pixels of a quad still run.
let p = in.P;
let broadA = textureSample(terrainDetailTex, smpAniso4Repeat, rockTurnA(p.xz) / 61.0).a;
let broadB = textureSample(terrainDetailTex, smpAniso4Repeat, rockTurnB(p.xz) / 17.0).a;
let rock = terrainRockSurface(p, in.N, p.y, 0.6 * broadA + 0.4 * broadB, 0.5, 1.0);

let ground = terrainHeightAt(p.xz);
let drift = mix(DRIFT_soil, DRIFT_sand, terrainSplat(p.xz).r);
let above = p.y - ground + 0.15 * (rock.height - 0.5);
let contact = (1.0 - smoothstep(0.0, 0.22, above)) * smoothstep(-0.2, 0.3, ground);
// As craggy as the cliffs that it fell from.
s.normal = terrainPerturbNormal(p, in.N, 2.2 * rock.hd + 0.25 * rock.height, 1.0);

if (!lodFadeVisible(in.pixel, in.vs.vLod.x, in.vs.vLod.y > 0.5)) { discard; }
s.albedo = mix(rock.albedo * BASALT, drift, 0.8 * contact);
s.envIntensity = terrainSideLight(in.N);
s.roughness = mix(rock.rough, 0.9, contact);
s.ao = sat(in.vs.vCav * (1.0 - 0.35 * contact) * (0.65 + 0.35 * smoothstep(0.0, 0.35, rock.height)));
