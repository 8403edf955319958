// Light enters skin and wool and comes out beside the place where it fell: some reaches over the edge of the
// shadow, and the sky and the ground brighten what lies in it.
let facing = dot(s.normal, frame.sunDir);
let wrapped = sat((facing + 0.3) / 1.3);
s.translucency = s.albedo * vec3f(0.9, 0.55, 0.4) * (INV_PI * max(wrapped * wrapped - sat(facing), 0.0));
s.envIntensity *= 1.6;
