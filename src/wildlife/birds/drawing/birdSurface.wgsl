let kind = in.vs.vBirdKind;
let rest = in.vs.vBirdRest;
// The face itself tells above from below: at the edges of a wing the smooth normals lie between.
var face = cross(dpdx(rest), dpdy(rest));
face *= sign(dot(face, in.vs.vBirdRestN));
let spot = BirdSpot(
  rest,
  normalize(in.vs.vBirdRestN + vec3f(0.0, 1e-9, 0.0)),
  kind.x,
  face.y > 0.0,
  in.vs.vBirdWay.x,
  in.vs.vBirdWay.y,
  in.vs.vBirdWay.z,
  bitcast<f32>(kind.z),
  mx_noise_float3(160.0 * rest),
);
let paint = paintBird(spot, kind.y, mat.birdJoints[8u * kind.y + 6u]);
s.albedo = paint.color;
s.roughness = paint.roughness;
// Feathers glow with the sun behind them.
let behind = sat(-dot(in.N, frame.sunDir));
s.translucency = paint.color * paint.translucency * (0.2 + 0.8 * behind);
