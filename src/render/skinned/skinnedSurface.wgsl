#if HAS_ALBEDO
let chColor = textureSample(chAlbedo, smpAnisoRepeat, in.uv);
s.albedo *= chColor.rgb;
s.alpha *= chColor.a;
#endif
#if HAS_ORM
let chMask = textureSample(chOrm, smpAnisoRepeat, in.uv);
s.roughness *= chMask.g;
s.metalness *= chMask.b;
#endif
#if HAS_NORMAL
// These maps point green to the picture's top, against the direction of v.
let chBump = (textureSample(chNormal, smpAnisoRepeat, in.uv).xyz * 2.0 - 1.0) * vec3f(1.0, -1.0, 1.0);
s.normal = perturbNormalByMap(in.P, s.normal, in.uv, chBump);
#endif
