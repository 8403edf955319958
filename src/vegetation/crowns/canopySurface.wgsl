let part = in.vs.vMat.x;
let ao = in.vs.vMat.y;
let seed = in.vs.vIDat.w;
let isShrub = vegIsShrubPart(part);
let leaf = vegCanopyLeaf(in);
if (!vegCanopyMask(in, leaf)) { discard; }

s.metalness = 0.0;
s.specularIntensity = 0.15;
if (vegIsBark(part)) {
  let near = 1.0 - smoothstep(12.0, 40.0, distance(frame.cameraPos, in.P));
  s.albedo = vegLimbAlbedo(in.uv, in.vs.vHf, seed, near);
  s.ao = 0.6 + 0.3 * smoothstep(0.0, 0.75, in.vs.vHf);
  s.roughness = 0.92;
  if (near > 0.0) {
    // Plates of 1.6 cm on a trunk that measures about 1.5 m around.
    let rise = vegBarkPlates(in.uv + vec2f(0.003, 0.0), seed) - vegBarkPlates(in.uv - vec2f(0.003, 0.0), seed);
    let around = normalize(cross(VEG_UP, in.N) + vec3f(1e-4));
    s.normal = normalize(in.N - around * (near * 0.016 * rise / (0.006 * 1.5)));
  }
} else {
  // The same on both faces, as it follows the rounded crown; every leaf turns a little its own way.
  let turn = TWO_PI * 5.0 * leaf.z;
  let crownN = normalize(in.vs.normal + 0.35 * vec3f(cos(turn), 0.0, sin(turn)));
  // The crown's own shadow thins out before its picture takes over, which is dark without one.
  let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
  let handOver = vegHandOver(near, length(vegParams.camPos - in.vs.vIPos));
  s.albedo = vegLeafAlbedo(leaf, in.vs.vMat.z, seed, isShrub) * mix(1.0, vegCrownShadow(ao), handOver);
  s.ao = vegCrownShade(ao);
  s.roughness = 0.7;
  s.specularIntensity = 0.1;
  s.normal = normalize(crownN + 0.3 * in.V);
  s.translucency = vegTranslucency(s.albedo, crownN, in.P) * mix(1.0, CROWN_THROUGH, handOver);
  // The sky above shines through the whole crown.
  s.emissive = s.albedo * LEAF_THROUGH * s.ao * hookEnvDiffuse(VEG_UP);
}
