let kind = in.vs.vFishKind;
let spot = fishSpot(kind, in.vs.vFishData, in.vs.vFishLocal, in.vs.vFishFlags, in.P);
let relief = fishRelief(spot);
s.normal = perturbNormalByHeight(in.P, in.N, dpdx(relief), dpdy(relief), 1.0);
// All derivatives are taken: from here on fragments may be dropped.
#if FISH_FADE
if (!lodFadeVisible(in.pixel, in.vs.vFishFade.x, in.vs.vFishFade.y > 0.5)) { discard; }
#endif
#if FISH_DISPLAY
if (!fishFinCovers(i32(kind.x), in.vs.vFishData, in.pixel)) { discard; }
s.clearcoat = spot.wet * select(select(0.0, 0.25, spot.part <= FISH_FINLET), 0.6, spot.part == FISH_BODY);
s.clearcoatRoughness = 0.2;
#endif
let paint = paintFish(spot, in.V, in.N);
s.albedo = paint.color;
s.roughness = paint.roughness;
s.metalness = paint.metalness;
s.specularIntensity = paint.specular;
// Light that shines through reaches the far side, so that a fin is not lit twice on the near one.
let through = 0.5 - 0.5 * dot(in.N, frame.sunDir);
s.translucency = 0.5 * through * paint.translucency * paint.color;
