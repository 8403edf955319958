let kind = in.vs.vBirdKind;
let joints = 8u * kind.y;
birdPixel = in.pixel;
// A texel of the shadow map, and about the thickness of the wings.
birdClearance = 0.02 + 0.15 * distance(mat.birdJoints[joints].xyz, mat.birdJoints[joints + 2u].xyz);
// A pelican's back is streaked, not speckled.
let grain = select(vec3f(160.0), vec3f(110.0, 110.0, 22.0), kind.y == BIRD_PELICAN);
let spot = BirdSpot(
  in.vs.vBirdRest,
  normalize(in.vs.vBirdRestN + vec3f(0.0, 1e-9, 0.0)),
  kind.x,
  in.vs.vBirdWay.w > 0.0,
  in.vs.vBirdWay.x,
  in.vs.vBirdWay.y,
  in.vs.vBirdWay.z,
  bitcast<f32>(kind.z),
  mx_noise_float3(grain * in.vs.vBirdRest),
);
let paint = paintBird(spot, kind.y, mat.birdJoints[joints + 6u]);
s.albedo = paint.color;
s.roughness = paint.roughness;
// The skin of feet is dull, even in flat light.
s.specularIntensity = select(1.0, 0.3, kind.x == BIRD_LEG);
// Feathers glow with the sun behind them.
let behind = sat(-dot(in.N, frame.sunDir));
s.translucency = paint.color * paint.translucency * (0.2 + 0.8 * behind);
