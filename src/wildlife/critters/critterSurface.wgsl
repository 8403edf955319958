let info = in.vs.vCritInfo;
// Interpolation may leave both a little beside their whole numbers.
let kind = u32(info.w + 0.05);
let part = u32(info.x + 0.5);
let seed = max(info.w - f32(kind), 0.0) / 0.9;
let local = in.vs.vCritLocal;
let c = CritterPoint(local, part, info.y, info.z, seed, mx_noise_float3(14.0 * local + 17.0 * seed));

var look: vec4f;
if (kind == CRITTER_GHOST) {
  look = ghostLook(c);
} else if (kind == CRITTER_HERMIT) {
  look = hermitLook(c);
} else {
  look = burrowLook(c);
  // The thrown sand thins out into the beach: the frames' average makes the edge soft.
  let pattern = interleavedGradientNoise(in.pixel + 97.0 * fract(7.13 * frame.time));
  if (pattern > 1.0 - smoothstep(0.72, 1.0, c.v)) { discard; }
}
s.albedo = look.rgb;
s.roughness = look.a;
