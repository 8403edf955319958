let radius = in.vs.vBlobInfo.x;
let reach = in.vs.vBlobInfo.y;
let at = in.vs.vBlobUV / radius;
let under = 0.55 * exp(-2.2 * dot(at, at));
// The sun's shadow is as long as the way from under the caster to its far end.
let nearest = reach * sat(in.vs.vBlobUV.x / max(reach, 0.001));
let beside = vec2f(in.vs.vBlobUV.x - nearest, in.vs.vBlobUV.y) / radius;
let sunShade = select(0.0, 0.6 * exp(-1.6 * dot(beside, beside)), in.vs.vBlobInfo.w > 0.0);
s.albedo = vec3f(0.0);
s.alpha = max(under, sunShade) * in.vs.vBlobInfo.z * (0.4 + 0.6 * (1.0 - frame.night));
