let radius = place.w;
let sun = frame.sunDir;
let level = max(length(sun.xz), 0.001);
// On the ground, away from the sun.
let away = -sun.xz / level;
let reach = min(caster.x * level / max(sun.y, 0.12), 4.0 * radius);
let half = 1.6 * radius;
let along = v.position.z * (half + 0.5 * reach) + 0.5 * reach;
let across = v.position.x * half;
let offset = away * along + vec2f(away.y, -away.x) * across;
v.useWorld = true;
// Just over the ground, in its slope.
v.worldPos = place.xyz + vec3f(offset.x, dot(offset, caster.zw) + 0.012, offset.y);
v.worldNormal = vec3f(0.0, 1.0, 0.0);
o.vBlobUV = vec2f(along, across);
o.vBlobInfo = vec4f(radius, reach, caster.y, sun.y);
