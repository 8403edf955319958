let base = v.iPos.xyz;
let seed = v.iDat.w;
let isShrub = v.iDat.y < 0.0;
let stretch = abs(v.iDat.y);
let group = impostorGroup(isShrub);
let d = length(vegParams.camPos - base);
let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
let end = select(draw.params.w, SHRUB_END, isShrub);

// Afar some crowns drop out and the others grow, so that the canopy stays closed.
let thin = smoothstep(THIN_START, THIN_END, d);
let isDropped = fract(91.7 * seed) < THIN_FRACTION * thin;
let isShown = d >= near * (1.0 - VEG_LOD_BAND / 2.0) && d < end && !isDropped;
let scale = v.iPos.w * (1.0 + thin * (inverseSqrt(1.0 - THIN_FRACTION) - 1.0));

let sway = vegCrownSway(seed, v.iDat.z, 0.45, vegWindStrength(), vegGustAt(base.xz), frame.time);
let center = base + vec3f(0.0, group.centerY * scale * stretch, 0.0) + sway;
let toCamera = normalize(frame.cameraPos - center);
let right = normalize(cross(VEG_UP, toCamera) + vec3f(0.0001, 0.0, 0.0));
let up = cross(toCamera, right);
// From above one sees the crown's disc in place of its side.
let above = abs(toCamera.y);
let halfHeight = group.hv * stretch * sqrt(max(1.0 - above * above, 0.0)) + group.rh * above;
let corner = right * (v.position.x * group.rh) + up * (v.position.y * halfHeight);
v.useWorld = true;
v.worldPos = center + corner * select(0.0, scale, isShown);
v.worldNormal = toCamera;
o.vImp = vec4f(sway, scale);
o.vIPos4 = v.iPos;
o.vIDat = v.iDat;
