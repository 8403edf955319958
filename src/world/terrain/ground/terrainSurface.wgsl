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
s.ao = sat(look.ao);
// Outside the branches: the relief's derivatives span both.
s.normal = terrainPerturbNormal(in.P, ground.N, look.relief, 1.0);
