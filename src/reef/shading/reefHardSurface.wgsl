#if REEF_FADE
if (!lodFadeVisible(in.pixel, in.vs.vReefFade.x, in.vs.vReefFade.y > 0.5)) { discard; }
#endif
let c1 = reefUnpackColor(in.vs.vReefColors.x);
let grown = in.vs.vReefData;
var p: ReefPoint;
p.px = reefPixel(in.P);
p.c2 = reefUnpackColor(in.vs.vReefColors.y);
p.seed = in.vs.vReefInfo.x;
p.surface = i32(round(in.vs.vReefInfo.y));
p.local = in.vs.vReefLocal;
p.pattern = p.local + 17.0 * p.seed;
p.broad = reefVol(0.4 * p.pattern);
p.blotch = reefVol(1.25 * p.pattern + 0.37);
p.base = reefHue(c1, p.broad.x, 0.18) * (1.0 + 0.12 * p.blotch.x);
p.up = sat(in.N.y);
p.t = grown.x;
p.part = grown.z;
p.rnd = grown.w;
let turf = mix(REEF_turfDark, REEF_turfLight, smoothstep(-0.3, 0.4, p.blotch.x));
var look = reefLookOf(p, ReefLook(p.base, 0.0, 0.8, 0.3, grown.y), c1, turf);

if (p.surface >= REEF_star && p.surface <= REEF_pillar) {
  // The foot of a colony is dead, and next to it the living margin is pale.
  let edge = p.t + 0.03 * p.blotch.x;
  let margin = smoothstep(0.04, 0.07, edge) * (1.0 - smoothstep(0.07, 0.12, edge));
  look.albedo = mix(look.albedo, turf, 0.9 * (1.0 - smoothstep(0.0, 0.06, edge))) * (1.0 + 0.25 * margin);
}
s.albedo = look.albedo * mix(0.6, 1.0, look.occlusion);
s.normal = reefBump(in.P, in.N, look.height);
s.roughness = look.roughness;
s.ao = look.occlusion;
s.specularIntensity = look.specular;
s.translucency = look.albedo * reefThinness(p.surface) * (0.8 * sat(-dot(in.N, frame.sunDir)) + 0.2);
