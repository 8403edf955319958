let height = in.vs.vVegGrass.x;
let kind = round(in.vs.vVegGrass.y);
let dune = in.vs.vVegGrass.z;
let random = in.vs.vVegGrass.w;
let middle = in.vs.vVegGrass2.y;
let across = in.vs.vVegGrass2.z;

var albedo: vec3f;
if (kind == KIND_GRASS) {
  let tone = in.vs.vVegGrassTone.rgb * (0.83 + 0.34 * random);
  let dryTip = (0.4 * in.vs.vVegGrassTone.w + 0.35 * smoothstep(0.8, 1.0, random)) * smoothstep(0.55, 1.0, height);
  let foot =
    mix(mix(0.5 * tone, MEADOW_soil, 0.3), mix(GRASS_duneFoot, GRASS_duneFootPale, random), dune);
  let tip = mix(
    mix(tone * vec3f(1.25, 1.25, 1.05), MEADOW_straw, dryTip),
    mix(GRASS_duneTip, GRASS_duneTipGreen, random),
    dune,
  );
  albedo = mix(foot, tip, smoothstep(0.05, 0.95, height));
  let dead =
    mix(MEADOW_straw, 1.8 * MEADOW_soil, 0.6 * random) * (0.6 + 0.4 * smoothstep(0.0, 0.5, height));
  albedo = mix(albedo, dead, in.vs.vVegGrass2.w * (1.0 - dune));
  // The midrib catches the light, and a gust turns the pale backs up.
  albedo *= 1.0 + 0.18 * pow(1.0 - min(abs(across), 1.0), 6.0) * smoothstep(0.05, 0.4, height);
  let pale = albedo * vec3f(1.3, 1.28, 1.1) + vec3f(0.03, 0.03, 0.015);
  albedo = mix(albedo, pale, in.vs.vVegGust * smoothstep(0.15, 0.9, height) * 0.6);
} else if (kind == KIND_OAT_STALK) {
  albedo = mix(GRASS_oatStalk, GRASS_oatStalkTip, height);
} else if (kind == KIND_OAT_HEAD) {
  // The husks of a spikelet overlap from its top to its tip.
  albedo = mix(GRASS_oatHead, GRASS_oatHeadBrown, random) * mix(0.55, 1.15, fract(5.0 * across));
} else if (kind == KIND_CREEPER) {
  albedo = mix(GRASS_creeper, GRASS_creeperPale, random);
  // The vine itself lies lower than its leaves, which have a pale midrib.
  if (height < 0.075) {
    albedo *= vec3f(3.0, 1.0, 1.5);
  } else {
    albedo = mix(albedo, GRASS_creeperHeart, max(0.3 * middle, 0.5 * pow(1.0 - min(abs(across), 1.0), 12.0)));
  }
} else {
  albedo = mix(GRASS_flowerRim, GRASS_flowerHeart, smoothstep(0.35, 0.9, middle));
}
// Little light reaches the feet of the sward.
if (kind < KIND_CREEPER) { albedo *= mix(0.32, 1.0, smoothstep(0.0, 0.75, height)); }

s.albedo = albedo;
s.roughness = select(0.8, 0.45, kind == KIND_CREEPER);
s.metalness = 0.0;
s.specularIntensity = 0.4;
// The same on both faces. However low the sun stands, some blades of a clump face it; farther away the meadow is one
// with the ground, which they hide.
let facing = 0.5 * (1.0 - sat(frame.sunDir.y)) * (1.0 - smoothstep(15.0, GRASS_FADE_START, distance(in.P, frame.cameraPos)));
s.normal = normalize(normalize(in.vs.normal) + 0.4 * in.V + facing * frame.sunDir);
let back = pow4(sat(dot(-in.V, frame.sunDir)));
s.translucency =
  albedo * vec3f(1.1, 1.3, 0.6) * (0.3 * back * smoothstep(0.2, 1.0, height) * (1.0 - frame.night));
// The sky shines through the blades: in the shade of a hill the meadow would be black.
s.emissive = albedo * LEAF_THROUGH * (0.6 * hookEnvDiffuse(VEG_UP));
