// The detail texture's channels: r rock relief, g soil, b sand grain, a broad noise.

// Screen derivatives of a position, taken before all branches.
struct RockGrad {
  dpdx: vec3f,
  dpdy: vec3f,
  // Size of the pixel in metres.
  pixel: f32,
}

// Relief and blocks of the rock, with the height among its layers.
struct RockPattern {
  big: vec4f,
  mid: vec4f,
  layer: f32,
}

struct RockSurface {
  albedo: vec3f,
  rough: f32,
  // Bump height in metres.
  hd: f32,
  moss: f32,
  wet: f32,
  // Relief tone of the blocks, 0..1.
  height: f32,
}

struct MeadowTone {
  tone: vec3f,
  dry: f32,
  lush: f32,
}

// The island's basalt is darker and browner than its palette; cliffs and the boulders below them share it.
const BASALT = vec3f(0.74, 0.705, 0.66);

// The sky's light has dark earth below the horizon, but a cliff looks down on sand, sea and crowns: how much more it
// gets from around than level ground does.
fn terrainSideLight(N: vec3f) -> f32 {
  return 1.0 + min(2.4 * (1.0 - N.y), 1.4);
}

// Tilts N by the relief hd · scale. Call it in uniform control flow.
fn terrainPerturbNormal(p: vec3f, N: vec3f, hd: f32, scale: f32) -> vec3f {
  let dpx = dpdx(p);
  let dpy = dpdy(p);
  let r1 = cross(dpy, N);
  let r2 = cross(N, dpx);
  let det = dot(dpx, r1);
  var G = (r1 * dpdx(hd) + r2 * dpdy(hd)) * scale * sign(det);
  // Slivers left by morphing and facets that disagree with N would sparkle: no relief there.
  let area = length(cross(dpx, dpy));
  let sliver = area / max(length(dpx) * length(dpy), 1e-20);
  let facet = abs(det) / max(area, 1e-20);
  let k = smoothstep(0.12, 0.35, sliver) * smoothstep(0.3, 0.6, facet);
  // Never leans farther than atan 1.4.
  G *= min(1.0, 1.4 * abs(det) / max(length(G), 1e-20)) * k;
  return normalize(N * max(abs(det), 1e-20) - G);
}

fn terrainTriWeights(N: vec3f) -> vec3f {
  let w = N * N * N * N;
  return w / (w.x + w.y + w.z);
}

fn terrainDetailGrad(uv: vec2f, gx: vec2f, gy: vec2f) -> vec4f {
  return textureSampleGrad(terrainDetailTex, smpAniso4Repeat, uv, gx, gy);
}

// A side that adds less than half a step of the texture's eight bits.
const TRI_INVISIBLE = 0.002;

fn terrainTriplanar(p: vec3f, w: vec3f, tile: f32, g: RockGrad) -> vec4f {
  let s = 1.0 / tile;
  var detail = vec4f(0.0);
  if (w.x > TRI_INVISIBLE) {
    detail += w.x * terrainDetailGrad(p.zy * s, g.dpdx.zy * s, g.dpdy.zy * s);
  }
  if (w.y > TRI_INVISIBLE) {
    detail += w.y * terrainDetailGrad(p.xz * s + 0.37, g.dpdx.xz * s, g.dpdy.xz * s);
  }
  if (w.z > TRI_INVISIBLE) {
    detail += w.z * terrainDetailGrad(p.xy * s + 0.71, g.dpdx.xy * s, g.dpdy.xy * s);
  }
  return detail;
}

fn terrainSaturation(c: vec3f, s: f32) -> vec3f {
  return mix(vec3f(luminance(c)), c, s);
}

// Weathered basalt at height h above the sea: mcr varies it over the island, seed from stone to stone.
// Call it in uniform control flow; in a branch, call the two functions below with derivatives from before it.
fn terrainRockSurface(p: vec3f, N: vec3f, h: f32, mcr: f32, seed: f32, mossAmount: f32) -> RockSurface {
  let g = RockGrad(dpdx(p), dpdy(p), length(fwidth(p)));
  let pattern = terrainRockPattern(p, N, mcr, g);
  let layerStep = vec2f(dpdx(pattern.layer), dpdy(pattern.layer));
  return terrainRockLook(pattern, p, N, h, mcr, seed, mossAmount, g, layerStep);
}

fn terrainRockPattern(p: vec3f, N: vec3f, mcr: f32, g: RockGrad) -> RockPattern {
  let w = terrainTriWeights(N);
  let big = terrainTriplanar(p, w, 27.0, g);
  let mid = terrainTriplanar(p, w, 6.1, g);
  return RockPattern(big, mid, p.y + 2.5 * mid.a + 6.0 * mcr);
}

// layerStep holds the screen derivatives of the pattern's layer.
fn terrainRockLook(
  pattern: RockPattern,
  p: vec3f,
  N: vec3f,
  h: f32,
  mcr: f32,
  seed: f32,
  mossAmount: f32,
  g: RockGrad,
  layerStep: vec2f,
) -> RockSurface {
  let big = pattern.big;
  let mid = pattern.mid;

  // Detail of a few pixels fades to its mean instead of sparkling.
  let fineK = 1.0 - smoothstep(0.006, 0.02, g.pixel);
  let midK = 1.0 - smoothstep(0.03, 0.1, g.pixel);
  var fine = vec4f(0.5);
  if (fineK > 0.0) {
    fine = terrainTriplanar(p, terrainTriWeights(N), 1.3, g);
  }
  let relief = 0.45 * big.r + 0.35 * mid.r + 0.2 * (0.5 + (fine.r - 0.5) * fineK);
  let steep = 1.0 - smoothstep(0.55, 0.85, N.y);

  // Layered lava flows on steep faces.
  let layerUv = vec2f(pattern.layer / 14.0, 0.37 * seed + 0.13);
  let strata =
    terrainDetailGrad(layerUv, vec2f(layerStep.x / 14.0, 0.0), vec2f(layerStep.y / 14.0, 0.0)).a;
  let strataAA = 1.0 - smoothstep(0.15, 0.6, abs(layerStep.x) + abs(layerStep.y));

  let tone = 0.9 * relief + 0.7 * (mcr - 0.5) + 0.8 * (strata - 0.5) * steep * strataAA + 0.3 * (seed - 0.5);
  var color = mix(PAL_rockDark, PAL_rockMid, smoothstep(0.1, 0.5, tone));
  color = mix(color, PAL_rockLight, smoothstep(0.5, 0.85, tone));
  color = mix(color, PAL_rockWarm, 0.18 * smoothstep(0.62, 0.8, mid.a + 0.3 * mcr));
  // Dark joints between the blocks, fainter ones between the plates.
  color *= 0.65 + 0.35 * smoothstep(0.05, 0.25, big.r);
  color *= 0.85 + 0.15 * smoothstep(0.05, 0.25, mid.r);

  // Rain streaks down steep faces, with paler ribs between them.
  let across = vec2f(1.0 / 3.1, 1.0 / 41.0);
  if (steep > 0.0) {
    let streakX = terrainDetailGrad(p.zy * across, g.dpdx.zy * across, g.dpdy.zy * across).a;
    let streakZ =
      terrainDetailGrad(p.xy * across + vec2f(0.5, 0.3), g.dpdx.xy * across, g.dpdy.xy * across).a;
    let side = vec2f(pow4(N.x), pow4(N.z));
    let streak = (streakX * side.x + streakZ * side.y) / (side.x + side.y + 1e-5);
    color *= 1.0 - 0.4 * smoothstep(0.52, 0.72, streak) * steep;
    color *= 1.0 + 0.12 * steep * (1.0 - smoothstep(0.2, 0.35, streak));
  }

  // Lichens on dry upper faces, moss on ledges and tops.
  let dry = smoothstep(2.6, 4.0, h);
  let lichen = smoothstep(0.6, 0.78, mid.g) * smoothstep(0.2, 0.7, N.y) * dry * smoothstep(0.45, 0.65, mcr);
  color = mix(color, PAL_lichenPale, 0.45 * lichen);
  color = mix(color, PAL_lichenOrange, 0.3 * smoothstep(0.8, 0.88, mid.g) * dry * smoothstep(0.5, 0.8, N.y));
  let ledge =
    smoothstep(0.55, 0.7, strata) * steep * strataAA * smoothstep(0.4, 0.6, mid.a + 0.4 * (mcr - 0.5));
  let top = smoothstep(0.62, 0.9, N.y + 0.5 * (big.r - 0.5) + 0.3 * (mcr - 0.5));
  let moss = max(top, 0.8 * ledge) * smoothstep(2.5, 5.0, h) * mossAmount;
  color = mix(color, mix(PAL_moss, PAL_mossDry, mid.a), 0.9 * moss);

  // Black lichen where only spray reaches, sun-bleached tops above it.
  let splash =
    smoothstep(0.5, 1.0, h) *
    (1.0 - smoothstep(1.8, 2.8, h + 1.2 * mid.a)) *
    smoothstep(0.35, 0.6, mcr + 0.3 * mid.a);
  color = mix(color, PAL_blackZone, 0.55 * splash);
  color = mix(color, PAL_rockLight, 0.3 * smoothstep(0.35, 0.95, N.y) * smoothstep(1.5, 3.0, h));

  // Algae and barnacles between the tides, crusts below them.
  let tidal = smoothstep(-0.7, -0.2, h) * (1.0 - smoothstep(0.2, 0.7, h));
  let barnacles = smoothstep(0.62, 0.72, fine.b) * tidal * fineK;
  color = mix(color, PAL_algae, 0.6 * tidal * smoothstep(0.4, 0.6, mid.g));
  color = mix(color, PAL_barnacle, 0.8 * barnacles);
  let below = 1.0 - smoothstep(-1.2, -0.3, h);
  color = mix(color, mix(PAL_algae, PAL_coralline, smoothstep(0.45, 0.7, mid.a)), 0.55 * below);
  let wet = 1.0 - smoothstep(0.25, 1.0, h + 0.3 * mid.a);
  color *= mix(1.0, 0.55, wet);

  let rough = mix(mix(0.88, 0.8, steep), 0.45, wet) + 0.06 * moss;
  let hd =
    0.25 * big.r +
    0.07 * mid.r * (0.4 + 0.6 * midK) +
    0.012 * fine.r * fineK * (1.0 - 0.6 * wet) +
    0.005 * barnacles;
  return RockSurface(color, rough, hd, moss, wet, relief);
}

// Mostly fresh green, with olive, bleached and straw-dry patches on exposed slopes and lush ones in the damp.
// mA and mB are broad noises; detail, near 0.5, breaks the patches up.
fn terrainMeadowTone(mA: f32, mB: f32, slope: f32, south: f32, detail: f32, hasDetail: bool) -> MeadowTone {
  let broken = select(0.0, detail - 0.5, hasDetail);
  let m = 0.55 * mA + 0.45 * mB + 0.25 * slope + 0.04 * south + 0.28 * broken;
  let olive = smoothstep(0.52, 0.6, m);
  let yellow = smoothstep(0.6, 0.67, m);
  let straw = smoothstep(0.66, 0.73, m + 0.2 * (mB - 0.5));
  let lush = 1.0 - smoothstep(0.37, 0.46, 0.7 * mB + 0.3 * mA + 0.2 * slope + 0.2 * broken);
  var tone = mix(MEADOW_green, MEADOW_olive, olive);
  tone = mix(tone, MEADOW_yellow, 0.8 * yellow);
  tone = mix(tone, MEADOW_straw, 0.55 * straw);
  tone = mix(tone, MEADOW_lush, 0.75 * lush);
  return MeadowTone(tone, 0.4 * olive + 0.6 * yellow, lush);
}
