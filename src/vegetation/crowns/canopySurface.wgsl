let part = in.vs.vMat.x;
let ao = in.vs.vMat.y;
let seed = in.vs.vIDat.w;
let isShrub = vegIsShrubPart(part);
let leaf = vegCanopyLeaf(in);
if (!vegCanopyMask(in, leaf)) { discard; }

s.metalness = 0.0;
s.specularIntensity = 0.15;
if (vegIsBark(part)) {
  s.albedo = vegLimbAlbedo(in.uv, in.vs.vHf, seed);
  s.ao = 0.4 + 0.45 * smoothstep(0.0, 0.75, in.vs.vHf);
  s.roughness = 0.92;
} else {
  let isGlossy = select(vegTreeSpecies(seed) == 0.0, vegShrubSpecies(seed) == 0.0, isShrub);
  // The same on both faces, as it follows the rounded crown.
  let crownN = normalize(in.vs.normal);
  s.albedo = vegLeafAlbedo(leaf, in.vs.vMat.z, ao, seed, isShrub);
  s.ao = mix(0.35, 1.0, ao);
  s.roughness = select(0.82, 0.65, isGlossy);
  s.normal = normalize(crownN + 0.7 * in.V);
  s.translucency = vegTranslucency(s.albedo, crownN, 0.5, in.P) * (0.6 * ao + 0.4);
}
