#if REEF_FADE
if (!lodFadeVisible(in.pixel, in.vs.vReefFade.x, in.vs.vReefFade.y > 0.5)) { discard; }
#endif
let c1 = reefUnpackColor(in.vs.vReefColors.x);
let c2 = reefUnpackColor(in.vs.vReefColors.y);
let grown = in.vs.vReefData;
let info = in.vs.vReefInfo;
let px = reefPixel(in.P);
let strandPx = fwidth(reefStrand(grown.x, grown.z));
let dither = interleavedGradientNoise(in.pixel + f32(frame.frameIndex % 64u) * 5.588238);
var tissue: ReefTissue;
if (i32(round(info.y)) == REEF_fan) {
  tissue = reefFan(in.vs.vReefLocal, grown.x, grown.z, info, c1, c2, px);
} else {
  tissue = reefPlume(grown.x, grown.z, grown.w, c1, c2, strandPx, dither);
}
s.alpha = select(0.0, 1.0, tissue.solid);
s.albedo = tissue.albedo;
s.specularIntensity = 0.2;
s.translucency = tissue.albedo * (0.4 * sat(-dot(in.N, frame.sunDir)) + 0.05);
