let isChip = in.vs.vPebble.x > PEBBLE_CHIP - 0.5;
let seed = in.vs.vPebble.z;
let radius = in.vs.vPebble.w;
let P = in.P;

let tile = clamp(4.0 * radius, 0.03, 0.3);
let w = terrainTriWeights(in.N);
let T = textureSample(terrainDetailTex, smpAniso4Repeat, P.zy / tile) * w.x +
  textureSample(terrainDetailTex, smpAniso4Repeat, P.xz / tile + 0.37) * w.y +
  textureSample(terrainDetailTex, smpAniso4Repeat, P.xy / tile + 0.71) * w.z;

let stone = debrisStoneSurface(T, in.N, in.vs.vPebble.y, 0.0, seed, tile);
// Only the sea brings pumice.
let ground = terrainHeightAt(P.xz);
let pumice = fract(5.17 * seed) >= 0.93 && ground < 2.5;
let pores = GRIT_pumice * (1.0 - 0.45 * smoothstep(0.55, 0.8, T.b));
var color = select(stone.albedo, pores, pumice);
var rough = select(stone.rough, 0.95, pumice);

if (isChip) {
  // Bits of shell and coral, and now and then of bottles.
  let hue = fract(7.13 * seed);
  color = mix(GRIT_white, GRIT_cream, smoothstep(0.3, 0.45, hue));
  color = mix(color, GRIT_pink, smoothstep(0.58, 0.66, hue));
  color = mix(color, GRIT_brown, smoothstep(0.76, 0.82, hue));
  color = mix(color, GRIT_violet, smoothstep(0.9, 0.95, hue));
  color *= (1.0 + 0.5 * (T.a - 0.5)) * (0.97 + 0.06 * sin(900.0 * (P.x + P.z)));
  rough = 0.5;
  if (fract(3.71 * seed) >= 0.955) {
    let glass = fract(13.3 * seed);
    color = select(select(GRIT_glassWhite, GRIT_glassBrown, glass < 0.75), GRIT_glassGreen, glass < 0.45);
    rough = 0.12;
  }
}

let contact = 1.0 - smoothstep(0.0, max(0.7 * radius, 0.006), P.y - ground);
let wet = 1.0 - smoothstep(0.4, 1.0, P.y);
// Sand clings to the foot of a stone, but earth stains all of it.
let sandy = terrainSplatLevel(P.xz, 0.0).r;
let stain = mix(0.75, 0.35 * contact, sandy);
color = mix(color, mix(GRIT_earth, GRIT_sand, sandy), stain * smoothstep(0.8, 1.6, ground));
s.albedo = color * (1.0 - 0.45 * wet);
s.roughness = clamp(mix(rough, 0.22, 0.85 * wet), 0.05, 1.0);
s.ao = sat(1.0 - 0.5 * contact);
s.normal = terrainPerturbNormal(P, in.N, select(stone.hd, 0.0, isChip), 1.0);
