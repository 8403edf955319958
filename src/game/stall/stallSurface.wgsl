// Derivatives and the bumps that need them stay outside the branches, where they are defined.
let uv = in.uv;
let art = in.vs.vUV2;
let uvDx = dpdx(uv);
let uvDy = dpdy(uv);
let artDx = dpdx(art);
let artDy = dpdy(art);
// Metres that a pixel covers.
let pixel = length(fwidth(in.P.xz));
let strands = fwidth(skStrands(uv));
let layer = i32(round(in.vs.vLayer));
var slope = vec3f(0.0, 0.0, 1.0);
var height = 0.0;
var lean = vec3f(0.0);
s.roughness = 0.8;
skFacing = sat(1.0 + 8.0 * dot(in.N, frame.sunDir));

if (layer >= 0 || layer == STALL_SIGN) {
  var texel = vec3f(0.0);
  var map = vec3f(0.0);
  if (layer >= STALL_PROP) {
    let which = layer - STALL_PROP;
    texel = textureSampleGrad(skPropA, smpAnisoRepeat, uv, which, uvDx, uvDy).rgb;
    slope = textureSampleGrad(skPropN, smpAnisoRepeat, uv, which, uvDx, uvDy).xyz;
    map = textureSampleGrad(skPropR, smpAnisoRepeat, uv, which, uvDx, uvDy).rgb;
  } else {
    let which = select(layer, STALL_PAINTED, layer == STALL_SIGN);
    texel = textureSampleGrad(skSurfA, smpAnisoRepeat, uv, which, uvDx, uvDy).rgb;
    slope = textureSampleGrad(skSurfN, smpAnisoRepeat, uv, which, uvDx, uvDy).xyz;
    map = textureSampleGrad(skSurfR, smpAnisoRepeat, uv, which, uvDx, uvDy).rgb;
  }
  // The maps point green to the picture's top, against the direction of v.
  slope = (2.0 * slope - 1.0) * vec3f(1.0, -1.0, 1.0);
  slope.z = max(slope.z, 0.05);
  s.albedo *= texel;
  s.ao = map.r;
  s.roughness = map.g;
  s.metalness = map.b;
  if (layer == STALL_SIGN) {
    let paint = textureSampleGrad(skSigns, smpLinearClamp, art, 0, artDx, artDy);
    let chips = skSign(s, texel, art, paint);
    s.metalness = 0.0;
    slope = vec3f(slope.xy * mix(0.45, 1.0, chips), slope.z);
  } else if (layer == STALL_TIN) {
    // The sheets have their ribs already.
    slope = vec3f(0.35 * slope.xy, slope.z);
  } else if (layer == STALL_WALL || layer == STALL_DECK) {
    skWeatheredBoard(s, in.N);
  } else if (layer == STALL_LANTERN_GLASS) {
    skLanternGlass(s, texel, in.P, art);
  }
} else if (layer == STALL_ICE) {
  lean = skIce(s, in.P, pixel);
} else if (layer == STALL_CHALK || layer == STALL_DIAL) {
  let paint = textureSampleGrad(skSigns, smpLinearClamp, art, 0, artDx, artDy);
  if (layer == STALL_CHALK) {
    skChalk(s, art, paint.a);
  } else {
    skDial(s, art, paint);
  }
} else if (layer == STALL_PLAIN) {
  skPlain(s, in.P, art);
} else if (layer == STALL_ROPE) {
  height = skRope(s, in.P, uv, strands);
} else {
  height = skFloat(s, in.P);
}

let mapped = perturbNormalByMap(in.P, normalize(in.N + lean), uv, slope);
s.normal = perturbNormalByHeight(in.P, mapped, dpdx(height), dpdy(height), 1.0);
if (layer == STALL_ICE) {
  // The film of water follows every chip.
  s.clearcoatNormal = s.normal;
}
// Of the surroundings the lighting mirrors only the sky. Metal without the bright sand in it would look black.
s.emissive += s.metalness * s.albedo * s.ao * hookBounce(in.P, reflect(-in.V, s.normal));
// Under a roof what looks up sees its boards, which the sand lights, in place of the blue sky.
let roofed = in.vs.vRoofed * smoothstep(-0.5, 0.8, in.N.y);
s.emissive += 0.15 * roofed * (1.0 - s.metalness) * s.albedo * hookBounce(in.P, vec3f(0.0, -1.0, 0.0));
s.ao *= 1.0 - 0.8 * roofed;
