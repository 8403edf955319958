// Light enters skin and wool and comes out beside the place where it fell, warmer than it was: some reaches over
// the edge of the shadow, and the side away from the sun isn't as blue as the sky that lights it.
let facing = dot(s.normal, frame.sunDir);
let wrapped = sat((facing + 0.3) / 1.3);
s.translucency = s.albedo * vec3f(0.9, 0.55, 0.4) * (INV_PI * max(wrapped * wrapped - sat(facing), 0.0));
s.albedo *= mix(vec3f(1.14, 0.98, 0.85), vec3f(1.0), smoothstep(-0.3, 0.4, facing));
s.envIntensity *= 1.6;
