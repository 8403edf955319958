let base = v.iPos.xyz;
let scale = v.iPos.w;
let seed = v.iDat.w;
let isShrub = v.iDat.y < 0.0;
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
let moved = P + vegCrownMotion(P, N, scale, v.iDat, v.aVeg, w, gust, frame.time);

// Trees and shrubs share one mesh, and beyond the hand-over their crowns are pictures.
let isOwn = isShrub == (v.aMat.x > 3.5);
let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
let away = length(vegParams.camPos - base);
let isNear = away < near * (1.0 + VEG_LOD_BAND / 2.0);
var isDrawn = isOwn && isNear;
#if PASS_DEPTH
// Cards are denser than the leaves that they stand for: with all of them a crown's own shadow would blacken it.
// Its picture casts none, so the shadow thins out, card by card, before that takes over.
let shadowCards = SHADOW_CARDS * (1.0 - vegHandOver(near, away));
isDrawn = isDrawn && (vegIsBark(v.aMat.x) || v.aMat.w < shadowCards);
#endif
v.useWorld = true;
v.worldPos = select(base, moved, isDrawn);
v.worldNormal = N;
#if PASS_MAIN
if (isOwn && vegMovesVisibly(base)) {
  v.prevWorldPos = P + vegCrownMotion(P, N, scale, v.iDat, v.aVeg, w, gust, frame.time - frame.dt);
}
#endif
o.vMat = v.aMat;
o.vIDat = v.iDat;
o.vIPos = base;
o.vHf = v.aVeg.x;
