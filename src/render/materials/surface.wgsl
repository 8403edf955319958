// World space throughout, linear colours.
struct Surface {
  albedo: vec3f,
  alpha: f32,
  normal: vec3f,
  roughness: f32,
  emissive: vec3f,
  metalness: f32,
  // Share of the direct light that passes through thin surfaces such as leaves.
  translucency: vec3f,
  ao: f32,
  sheenColor: vec3f,
  specularIntensity: f32,
  clearcoat: f32,
  clearcoatRoughness: f32,
  sheenRoughness: f32,
  ior: f32,
  clearcoatNormal: vec3f,
  envIntensity: f32,
}

struct LightAccum {
  directDiffuse: vec3f,
  directSpecular: vec3f,
  indirectDiffuse: vec3f,
  indirectSpecular: vec3f,
}

// Screen derivatives of the shaded position, for lighting hooks: they run inside branches,
// where derivatives are not defined.
var<private> lightDPdx: vec3f = vec3f(0.0);
var<private> lightDPdy: vec3f = vec3f(0.0);

fn defaultSurface(N: vec3f) -> Surface {
  var s: Surface;
  s.albedo = vec3f(1.0);
  s.alpha = 1.0;
  s.normal = N;
  s.roughness = 1.0;
  s.ao = 1.0;
  s.specularIntensity = 1.0;
  s.sheenRoughness = 1.0;
  s.ior = 1.5;
  s.clearcoatNormal = N;
  s.envIntensity = 1.0;
  return s;
}

fn F_Schlick(f0: vec3f, f90: f32, dotVH: f32) -> vec3f {
  let F = exp2((-5.55473 * dotVH - 6.98316) * dotVH);
  return f0 * (1.0 - F) + f90 * F;
}

fn V_GGX_SmithCorrelated(alpha: f32, dotNL: f32, dotNV: f32) -> f32 {
  let a2 = alpha * alpha;
  let gv = dotNL * sqrt(a2 + (1.0 - a2) * dotNV * dotNV);
  let gl = dotNV * sqrt(a2 + (1.0 - a2) * dotNL * dotNL);
  return 0.5 / max(gv + gl, EPS);
}

fn D_GGX(alpha: f32, dotNH: f32) -> f32 {
  let a2 = alpha * alpha;
  let d = dotNH * dotNH * (a2 - 1.0) + 1.0;
  return INV_PI * a2 / (d * d);
}

fn BRDF_GGX(L: vec3f, V: vec3f, N: vec3f, f0: vec3f, f90: f32, roughness: f32) -> vec3f {
  let alpha = roughness * roughness;
  let H = normalize(L + V);
  let visibility = V_GGX_SmithCorrelated(alpha, sat(dot(N, L)), sat(dot(N, V)));
  return F_Schlick(f0, f90, sat(dot(V, H))) * visibility * D_GGX(alpha, sat(dot(N, H)));
}

fn D_Charlie(roughness: f32, dotNH: f32) -> f32 {
  let a = roughness * roughness;
  let sin2 = max(1.0 - dotNH * dotNH, 0.0078125);
  return (2.0 + 1.0 / a) * pow(sin2, 0.5 / a) / TWO_PI;
}

fn V_Neubelt(dotNV: f32, dotNL: f32) -> f32 {
  return sat(1.0 / (4.0 * (dotNL + dotNV - dotNL * dotNV)));
}

fn BRDF_Sheen(L: vec3f, V: vec3f, N: vec3f, color: vec3f, roughness: f32) -> vec3f {
  let H = normalize(L + V);
  return color * D_Charlie(roughness, sat(dot(N, H))) * V_Neubelt(sat(dot(N, V)), sat(dot(N, L)));
}

// Scale and bias of the specular colour under a uniform environment.
fn DFGApprox(dotNV: f32, roughness: f32) -> vec2f {
  let r = roughness * vec4f(-1.0, -0.0275, -0.572, 0.022) + vec4f(1.0, 0.0425, 1.04, -0.04);
  let a = min(r.x * r.x, exp2(-9.28 * dotNV)) * r.x + r.y;
  return vec2f(-1.04, 1.04) * a + r.zw;
}

// Adds to both sums: they start at zero.
fn multiscatter(
  N: vec3f,
  V: vec3f,
  specColor: vec3f,
  specF90: f32,
  roughness: f32,
  single: ptr<function, vec3f>,
  multi: ptr<function, vec3f>,
) {
  let dfg = DFGApprox(sat(dot(N, V)), roughness);
  let FssEss = specColor * dfg.x + specF90 * dfg.y;
  let Ems = 1.0 - (dfg.x + dfg.y);
  let Favg = specColor + (1.0 - specColor) * 0.047619;
  let Fms = FssEss * Favg / (1.0 - Ems * Favg);
  *single += FssEss;
  *multi += Fms * Ems;
}
