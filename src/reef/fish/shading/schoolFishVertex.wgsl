let d = v.aData;
// The body moves the more the farther it is from the head.
let env = (0.85 * d.x * d.x + 0.08) * (0.3 + 0.7 * smoothstep(0.0, 0.25, d.x));
let bend = motion.z * d.x * d.x;
let eagle = i32(motion.w) == FISH_eagleRay;
let offset = fishSwimOffset(motion.x, d, v.position, env, motion.y, bend, eagle);
let before = fishSwimOffset(motion.x - states.w, d, v.position, env, motion.y, bend, eagle);
o.vFishLocal = v.position;
o.vFishData = d;
o.vFishKind = fishKind(d, motion.w, place.w);
o.vFishFlags = vec4f(0.0);
v.useWorld = true;
v.worldPos = rotateQ(turn, (v.position + offset) * place.w) + place.xyz;
v.worldNormal = rotateQ(turn, v.normal);
v.prevWorldPos = v.worldPos - (rotateQ(turn, offset - before) * place.w + states.xyz);
