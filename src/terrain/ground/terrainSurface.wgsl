let ground = groundAt(in.P);
var look: GroundLook;
if (isDeepSeabed(ground)) {
  look = deepSeabedLook(ground);
} else {
  look = landLook(ground);
}
terMeadowW = look.meadow;
s.albedo = look.albedo;
s.roughness = look.roughness;
// Dry earth and turf swallow the sky's reflection, which would lie on them like dust.
s.specularIntensity = 1.0 - 0.75 * smoothstep(0.6, 0.88, look.roughness);
s.ao = sat(look.ao);
s.envIntensity = terrainSideLight(ground.N);
// Outside the branches: the relief's derivatives span both.
s.normal = terrainPerturbNormal(in.P, ground.N, look.relief, 1.0);
