struct FragInput {
  vs: VSOut,
  P: vec3f,
  N: vec3f,
  V: vec3f,
  uv: vec2f,
  color: vec4f,
  front: bool,
  pixel: vec2f,
}

fn fragInput(vs: VSOut, front: bool) -> FragInput {
  var N = normalize(vs.normal);
#if BACK_SIDE
  N = -N;
#endif
#if DOUBLE_SIDED
  N = select(-N, N, front);
#endif
  let V = normalize(frame.cameraPos - vs.worldPos);
  return FragInput(vs, vs.worldPos, N, V, vs.uv, vs.color, front, vs.clip.xy);
}

#if !PASS_DEPTH || TESTS_SURFACE_ALPHA
fn surfaceOf(in: FragInput) -> Surface {
  var s = defaultSurface(in.N);
  s.albedo = mat.color * in.color.rgb;
  s.alpha = mat.opacity * in.color.a;
  s.roughness = mat.roughness;
  s.metalness = mat.metalness;
  s.emissive = mat.emissive;
  materialSurface(in, &s);
  return s;
}
#endif

#if PASS_DEPTH
@fragment fn fs(vs: VSOut, @builtin(front_facing) front: bool) {
  let in = fragInput(vs, front);
#if HAS_SHADOW_HOOK
  if (!materialShadow(in)) { discard; }
#else
  if (surfaceOf(in).alpha < mat.alphaTest) { discard; }
#endif
}
#else
struct FragResult {
  color: vec4f,
  velocity: vec4f,
  mask: vec4f,
}

struct FragOut {
  @location(0) color: vec4f,
#if PASS_MAIN
  @location(1) velocity: vec4f,
  @location(2) mask: vec4f,
#endif
}

#if PASS_MAIN
/** Screen motion since the last frame in texture coordinates, with weight 1. */
fn motion(vs: VSOut) -> vec4f {
  let cur = vs.curClip.xy / vs.curClip.w;
  let prev = vs.prevClip.xy / vs.prevClip.w;
  return vec4f((cur - prev) * vec2f(0.5, -0.5), 0.0, 1.0);
}
#endif

@fragment fn fs(vs: VSOut, @builtin(front_facing) front: bool) -> FragOut {
  let in = fragInput(vs, front);
  var out: FragOut;
#if REFRACTION_CLIP && !CLIP_DISTANCES
  if (in.P.y > frame.seaLevel + REFRACTION_CLIP_MARGIN) { discard; }
#endif
#if SUBMERGED_SHORTCUT
  if (submergedQuadHidden(in.P)) {
    let ambient = hookEnvDiffuse(in.N) * hookAmbientModulation(in.P, in.N);
    out.color = vec4f(mat.color * in.color.rgb * ambient, 1.0);
    out.velocity = motion(vs);
    return out;
  }
#endif
  var s = surfaceOf(in);
#if ALPHA_TEST
  if (s.alpha < mat.alphaTest) { discard; }
#endif
  s.normal = normalize(s.normal);
  s.clearcoatNormal = normalize(s.clearcoatNormal);

  var r: FragResult;
#if LIT
  r.color = vec4f(shadeSurface(s, in.P, in.V, in.pixel), s.alpha);
#else
  r.color = vec4f(s.albedo + s.emissive, s.alpha);
#endif
#if PASS_MAIN
  r.velocity = motion(vs);
#endif
  materialOutput(in, s, &r);

  out.color = r.color;
#if PASS_MAIN
  out.mask = r.mask;
  out.velocity = r.velocity;
#endif
#if PASS_MAIN && PASS_LATE
#if VELOCITY_OPAQUE
  let weight = VELOCITY_WEIGHT;
#else
  let weight = select(1.0, r.color.a, TRANSPARENT_F) * VELOCITY_WEIGHT;
#endif
  out.velocity = vec4f(r.velocity.xy * weight, 0.0, weight);
#endif
  return out;
}
#endif
