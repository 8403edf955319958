if (!vegPlantMask(in)) { discard; }
let part = round(in.vs.vMat.x);
let age = in.vs.vMat.y;
let isStem = part == PART_STEM;
let isLeaf = !isStem && part != PART_COCONUT;
let isBroad = part >= PART_MONSTERA;

var albedo = vegPlantAlbedo(in);
// The underside of a leaf is darker and cooler.
if (isLeaf && !in.front) { albedo *= vec3f(0.74, 0.8, 0.84); }
s.albedo = albedo;

// Tilted to the viewer, leaves show no pale rim.
s.normal = normalize(in.N + in.V * select(0.0, 0.15, isLeaf));
let near = 1.0 - smoothstep(10.0, 32.0, length(frame.cameraPos - in.P));
if (isStem && near > 0.0) {
  let y = in.vs.vTrunkY;
  let a = in.uv.x;
  let height = in.vs.vIDat.z;
  let seed = in.vs.vIDat.w;
  let iv = vegHash12(vec2f(37.1 * seed, 1.7));
  let here = vegPalmBark(y, a, height, seed, iv).hd;
  let up = (vegPalmBark(y + 0.004, a, height, seed, iv).hd - here) / 0.004;
  // A trunk measures about 1.1 m around.
  let around = (vegPalmBark(y, a + 0.0015, height, seed, iv).hd - here) / (0.0015 * 1.1);
  let T = in.vs.vTrunkT;
  s.normal = normalize(in.N - (T * up + cross(in.N, T) * around) * (near * (1.0 - age)));
}

s.metalness = 0.0;
if (isBroad) {
  let gloss = select(select(0.42, 0.58, part == PART_ELEPHANT), 0.46, part == PART_MONSTERA);
  s.roughness = mix(gloss, 0.85, smoothstep(0.9, 0.98, age));
  s.specularIntensity = 0.42;
} else {
  s.roughness = select(select(0.7, 0.62, part == PART_FROND || part == PART_COCONUT), 0.92, isStem);
  s.specularIntensity = select(0.4, 0.3, isStem);
}
if (isLeaf) {
  s.translucency = vegTranslucency(albedo, in.N, in.P);
  s.emissive = albedo * LEAF_THROUGH * hookEnvDiffuse(-in.N);
}
