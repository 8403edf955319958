let kind = i32(floor(data.z + 0.5));
var slope = vec2f(0.0);
if (kind >= WOOD_glass) {
  let glass = vlmGlass(in.uv, tint, seed, data.y, data.w);
  s.albedo = glass.color;
  s.roughness = clamp(glass.rough, 0.03, 1.0);
  s.emissive = glass.emissive;
} else {
  let wood = woodLook(WoodPart(seed, tint, data.y, kind, data.w, in.vs.vCut, in.uv), in.P, in.N);
  s.albedo = wood.albedo;
  s.roughness = clamp(wood.roughness, 0.03, 1.0);
  s.ao = wood.ao;
  slope = wood.slope;
}
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
