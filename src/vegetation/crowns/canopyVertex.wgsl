let base = v.iPos.xyz;
let scale = v.iPos.w;
let seed = v.iDat.w;
let isShrub = v.iDat.y < 0.0;
let flex = v.aVeg.y;
let phase = v.aVeg.w;
var P = (v.model * vec4f(v.position, 1.0)).xyz;

// The crown's variant shrinks its lobes, widens them or drops them.
if (v.aLobe.w >= 0.0) {
  let shrink = 1.0 - vegLobeScale(seed, v.aLobe.w, isShrub);
  let c = cos(v.iDat.x);
  let s = sin(v.iDat.x);
  let toLobe = v.aLobe.xyz;
  let turned = vec3f(toLobe.x * c + toLobe.z * s, toLobe.y * abs(v.iDat.y), toLobe.z * c - toLobe.x * s);
  P += turned * (shrink * scale);
}

let N = vegInstanceNormal(v.model, v.normal);
let w = vegWindStrength();
let gust = vegGustAt(base.xz);
let t = frame.time;
let sway = vegCrownSway(seed, v.iDat.z, v.aVeg.x * v.aVeg.x, w, gust);
let swing = sin(t * (phase + 1.7) + 20.0 * phase + 6.2832 * seed) * w * 0.07 * (gust + 0.5);
let branch = flex * scale * (swing - w * w * 0.04 * (gust + 0.3));
let shiver = sin(9.5 * t + 50.0 * phase + 1.9 * P.x + 2.3 * P.z) * v.aVeg.z * scale * (0.035 * w + 0.005);
let moved = P + sway + VEG_UP * branch + N * shiver;

// Trees and shrubs share one mesh, and beyond the hand-over their crowns are pictures.
let isOwn = isShrub == (v.aMat.x > 3.5);
let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
let isNear = length(vegParams.camPos - base) < near * (1.0 + VEG_LOD_BAND / 2.0);
v.useWorld = true;
v.worldPos = select(base, moved, isOwn && isNear);
v.worldNormal = N;
o.vMat = v.aMat;
o.vIDat = v.iDat;
o.vIPos = base;
o.vHf = v.aVeg.x;
