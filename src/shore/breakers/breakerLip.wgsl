// The curtain of water that a plunging wave throws ahead: a strip from station to station.

// Vertices across the strip: two on the wave's back, the others from the crest to the tip.
const BRK_NV = 20.0;

struct LipVertex {
  P: vec3f,
  N: vec3f,
  // Place on the curtain (-1 on the wave's back, 0 at the crest, 1 at the tip), state of the wave, metres along the
  // beach, length of the curtain.
  lip: vec4f,
  fade: f32,
}

// Stations to either side over which a curtain tapers off toward a part of the wave that has none.
const BRK_TAPER = 4;

// 1 amid a curtain, 0 at its end. Where a wave peels, it can turn from clear to white between two stations.
fn lipTaper(station: u32, slot: u32, id: f32) -> f32 {
  let last = i32(arrayLength(&breakersCrest) / 6u) - 1;
  var hanging = 0.0;
  for (var i = -BRK_TAPER; i <= BRK_TAPER; i++) {
    let beside = breakersCrestAt(u32(clamp(i32(station) + i, 0, last)), slot);
    if (abs(beside.id - id) < 0.5) {
      hanging += 1.0 - smoothstep(1.1, 1.25, beside.b);
    }
  }
  return smoothstep(0.5, 1.0, hanging / f32(2 * BRK_TAPER + 1));
}

// `sheet`: segment of the beach, slot of the crest, end of the segment, vertex across.
fn lipVertex(sheet: vec4f) -> LipVertex {
  var out: LipVertex;
  out.P = vec3f(0.0, -100000.0, 0.0);
  out.N = vec3f(0.0, 1.0, 0.0);
  let slot = u32(sheet.y);
  let station = u32(sheet.x + sheet.z);
  let crest = breakersCrestAt(station, slot);
  let other = breakersCrestAt(u32(sheet.x + 1.0 - sheet.z), slot);
  // Every vertex tests both ends, so that a quad vanishes as a whole, and not before it has faded at both.
  if (crest.id < 0.5 || abs(other.id - crest.id) > 0.5 || min(crest.b, other.b) >= 1.25) {
    return out;
  }

  let k = sheet.w;
  let q = clamp(crest.b / 0.9, 0.0, 1.35);
  let Xi = max(0.8 * crest.H, 0.05);
  let Yi = max(crest.root.y - crest.trough, 0.05);
  let forward = vec3f(crest.dir.x, 0.0, crest.dir.y);
  var v = (k - 2.0) / (BRK_NV - 3.0);
  var x = 0.0;
  if (k > 1.5) {
    // It leaves the crest level and falls freely.
    x = Xi * q * v;
    out.P = crest.root + forward * x - vec3f(0.0, Yi * pow2(x / Xi), 0.0);
  } else {
    v = select(-0.45, -1.0, k < 0.5);
    out.P = mix(crest.root, crest.back, -v) + vec3f(0.0, 0.012, 0.0);
  }
  out.N = normalize(vec3f(0.0, 1.0, 0.0) + forward * 2.0 * Yi * x / (Xi * Xi));
  out.lip = vec4f(v, crest.b, f32(station) * BRK_SPACING, Xi * q + Yi * q * q);
  out.fade = smoothstep(-1.0, -0.1, v) * smoothstep(0.02, 0.12, q) * (1.0 - smoothstep(1.0, 1.2, crest.b))
    * lipTaper(station, slot, crest.id);
  return out;
}

fn lipLace(uv: vec2f) -> vec4f {
  return textureSample(brkLace, smpAnisoRepeat, uv);
}

fn lipSun(xz: vec2f) -> vec3f {
#if CLOUDS
  return frame.sunColor * cloudsShadow(xz);
#else
  return frame.sunColor;
#endif
}

fn lipReflection(R: vec3f) -> vec3f {
#if SKY
  return skyReflectionRadiance(normalize(vec3f(R.x, max(R.y, 0.004), R.z)));
#else
  return frame.horizonColor;
#endif
}

fn lipShade(in: FragInput) -> vec4f {
  let v = in.vs.vLip.x;
  let b = in.vs.vLip.y;
  let a = in.vs.vLip.z;
  let along = v * in.vs.vLip.w;
  let V = in.V;
  let L = frame.sunDir;
  let t = frame.time;

  // The water streams down the curtain, in bands of uneven width.
  let aw = a + 1.6 * sin(0.23 * a + 1.7) + 0.4 * sin(0.61 * a + 4.2) + 0.12 * sin(1.37 * a + 0.4);
  let flow = along - 1.1 * t;
  let streaks = lipLace(vec2f(aw / 0.83, flow / 3.0));
  let bands = lipLace(vec2f(aw / 2.9 + 0.37, flow / 9.0 + 0.61));
  let relief = 0.02 * streaks.r + 0.012 * streaks.b;
  let N0 = select(-1.0, 1.0, in.front) * normalize(in.vs.vLipN);
  let N = perturbNormalByHeight(in.P, N0, dpdx(relief), dpdy(relief), 1.0);

  // Clear water: it mirrors the sky, and glows where the sun shines through.
  let F = fresnelDielectric(max(dot(N, V), 0.001), 1.333);
  let sun = lipSun(in.P.xz);
  let glint = sun * 12.0 * pow(max(dot(N, normalize(L + V)), 0.0), 180.0) * F;
  let behind = pow4(sat(0.5 - 0.5 * dot(V, L)));
  // No brighter than the wave that it leaves, or its end is a flat green flag.
  let tint = vec3f(0.14, 0.5, 0.36);
  let thin = mix(1.5, 0.7, v) * (0.8 + 0.3 * streaks.b) * (0.6 + 0.8 * bands.b);
  let glow = (sun * (0.16 * behind + 0.04) + 0.8 * frame.skyIrradiance) * tint * thin;
  let body = (1.0 - F) * mix(0.42, 0.16, v) * (0.75 + 0.5 * streaks.r) * (0.65 + 0.7 * bands.b);
  let clearAlpha = F + min(body, 0.85);
  let clear = lipReflection(reflect(-V, N)) * F + glint + 0.42 * (1.0 - F) * glow;

  // The edge runs ahead here and there, and foams.
  let fingers = lipLace(vec2f(aw / 1.9 + 0.53, flow / 1.8));
  let vary = fingers.b - 0.5 + 0.15 * sin(0.29 * aw + 2.1 * b);
  let ripple = 0.6 * sin(1.3 * aw + 0.3 * t) + 0.4 * sin(4.7 * aw + 1.3);
  let edge = v + 0.03 * ripple + 0.04 * vary;
  let thrown = smoothstep(0.35, 0.8, b);
  let rim = smoothstep(0.9, 0.96, edge) * (0.2 + 0.2 * fingers.b) * thrown;
  let strands = (1.0 - smoothstep(0.02, 0.12, streaks.r)) * smoothstep(0.15, 0.8, v)
    * (0.25 + 0.5 * streaks.a) * (0.3 + 0.9 * bands.b) * thrown;

  // As it lands it whitens from the tip up, and falls apart in blotches.
  let climb = (0.55 * streaks.a + 0.2 * streaks.b)
    * (0.2 + 0.8 * smoothstep(0.25, 0.75, 0.6 * bands.a + 0.4 * bands.b)) * 0.34;
  let start = 0.9 + 0.18 * (1.0 - v) - climb;
  let white = smoothstep(start, start + 0.1, b);
  let clumps = lipLace(vec2f(0.83 * aw + 1.9, along - 1.3 * t) / (0.8 * BRK_LACE_TILE));
  let blot = 0.7 * clumps.b + 0.3 * clumps.g;
  let gone = smoothstep(1.0, 1.25, b);
  let left = smoothstep(gone - 0.12, gone + 0.12, blot);
  let thick = sat(2.5 * (blot - gone));

  let foam = 0.92 * mix(max(rim, strands), 0.95, white);
  let foamLight = 0.9 * (sun * (0.5 * max(dot(N, L), 0.0) + 0.5 + 1.2 * behind) * INV_PI + frame.skyIrradiance);
  let color = foamLight * mix(1.0, 0.75 + 0.4 * thick, white) * foam + clear * (1.0 - foam);
  let alpha = in.vs.vLipFade * (1.0 - smoothstep(0.93, 1.0, edge)) * breakersP.sheet * mix(1.0, left, white);
  return vec4f(color, foam + clearAlpha * (1.0 - foam)) * alpha;
}
