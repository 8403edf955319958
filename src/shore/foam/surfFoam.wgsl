// The foam of the surf: fresh white water as a boiling mass of lumps, and behind it the lace that the water carries
// away. Lookups take their pattern's screen derivatives from before all branches, so that no seams show.

// Height of the white water's lumps in metres.
const SURF_FOAM_LUMPS = 0.22;
// Metres toward the sun at which lumps may cast a shadow.
const SURF_FOAM_SHADOW_STEPS = array(0.14, 0.34, 0.7);

struct SurfFoamArgs {
  // All foam here, from whatever source.
  coverage: f32,
  // Opacity of the open sea's foam.
  foam: f32,
  // Metres of water under the pixel, across its short side.
  footprint: f32,
  depth: f32,
  bubbles: f32,
  lagXZ: vec2f,
  normal: vec3f,
  // Of the surf wave alone.
  baseNormal: vec3f,
  // White water that the wave makes right here.
  fresh: f32,
  // Foam that drifts here.
  sim: f32,
  simState: vec4f,
  roller: f32,
  P: vec3f,
}

struct SurfFoamInfo {
  foam: f32,
  // Optical thickness.
  density: f32,
  height: f32,
  // Weight of the surf's look.
  surf: f32,
  // Share of white water.
  ww: f32,
  relief: f32,
  // Visibility of the sun and of the sky among the lumps.
  selfShadow: f32,
  cavity: f32,
  // Patterns and their weights.
  reliefPat: f32,
  reliefK: f32,
  thinPat: f32,
  thinK: f32,
  bubPat: f32,
  bubK: f32,
  // Screen derivatives of the bumps' height and of the place.
  rise: vec2f,
  dPdx: vec3f,
  dPdy: vec3f,
}

fn surfFoamPhaseHG(cosT: f32, g: f32) -> f32 {
  return (1.0 - g * g) / (4.0 * PI) / pow(max(1.0 + g * g - 2.0 * g * cosT, 0.0001), 1.5);
}

// One way to lay the foam's patterns on the water, in metres of pattern.
struct SurfFoamPlane {
  q: vec2f,
  // Screen derivatives of q.
  dx: vec2f,
  dy: vec2f,
  flow: vec2f,
  // Direction to the sun.
  sun: vec2f,
}

// The lace, enlarged and carried along by the flow: two layers take turns, and each starts anew while the other one
// shows.
fn surfFoamFlowLace(plane: SurfFoamPlane, size: f32, salt: f32) -> vec4f {
  let t = frame.time / SURF_FOAM_PERIOD;
  let flow = clamp(plane.flow / size, vec2f(-SURF_FOAM_MAX_FLOW), vec2f(SURF_FOAM_MAX_FLOW));
  let tile = size * SURF_FOAM_LACE_TILE;
  var lace = vec4f(0.0);
  for (var k = 0.0; k < 2.0; k += 1.0) {
    let turn = t + 0.5 * k + 0.37 * salt;
    let phase = fract(turn);
    let cycle = floor(turn) + 13.1 * k + 5.7 * salt;
    let jump = 7.0 * vec2f(cellHash(vec2f(cycle, 0.0)), cellHash(vec2f(cycle + 0.5, 0.0)));
    let uv = plane.q / tile - flow * SURF_FOAM_PERIOD * (phase - 0.5) / SURF_FOAM_LACE_TILE + jump;
    let texel = textureSampleGrad(surfFoamLaceTex, smpAnisoRepeat, uv, plane.dx / tile, plane.dy / tile);
    lace += (1.0 - abs(2.0 * phase - 1.0)) * texel;
  }
  return lace;
}

// The water's surface: seen from above, and on steep faces from the side.
struct SurfFoamSheet {
  ground: SurfFoamPlane,
  face: SurfFoamPlane,
  steep: f32,
}

// Height of the white water's lumps, 0 to 1, so many metres toward the sun.
fn surfFoamLumps(sheet: SurfFoamSheet, size: f32, salt: f32, ahead: f32) -> f32 {
  var height = 0.0;
  if (sheet.steep < 0.99) {
    var plane = sheet.ground;
    plane.q += plane.sun * ahead;
    height += (1.0 - sheet.steep) * sqrt(surfFoamFlowLace(plane, size, salt).x);
  }
  if (sheet.steep > 0.01) {
    var plane = sheet.face;
    plane.q += plane.sun * ahead;
    height += sheet.steep * sqrt(surfFoamFlowLace(plane, size, salt).x);
  }
  return height;
}

fn surfFoamBigAt(sheet: SurfFoamSheet, ahead: f32) -> f32 {
  return surfFoamLumps(sheet, 6.0, 2.0, ahead);
}

// Call it in uniform control flow; the light may be asked for in a branch.
fn surfFoamShading(a: SurfFoamArgs) -> SurfFoamInfo {
  let P = select(a.P, vec3f(a.lagXZ.x, frame.seaLevel, a.lagXZ.y), all(a.P == vec3f(0.0)));
  let Pdx = dpdx(P);
  let Pdy = dpdy(P);
  var info = surfFoamPatterns(a, P, Pdx, Pdy);
  // Of the patterns alone, since the weights follow the mesh.
  let fine = 0.04 * SURF_FOAM_BUMP;
  let relief = vec2f(dpdxFine(info.reliefPat), dpdyFine(info.reliefPat));
  let thin = vec2f(dpdxFine(info.thinPat), dpdyFine(info.thinPat));
  let bubbles = vec2f(dpdxFine(info.bubPat), dpdyFine(info.bubPat));
  info.rise = relief * info.reliefK + (thin * info.thinK + bubbles * info.bubK) * fine;
  info.dPdx = Pdx;
  info.dPdy = Pdy;
  return info;
}

fn surfFoamPatterns(a: SurfFoamArgs, P: vec3f, Pdx: vec3f, Pdy: vec3f) -> SurfFoamInfo {
  var info: SurfFoamInfo;
  info.foam = a.foam;
  info.density = sat(a.coverage);
  info.selfShadow = 1.0;
  info.cavity = 1.0;

  info.surf = (1.0 - smoothstep(3.0, 7.0, a.depth)) * shoreSimInside(shoreSimUvOf(P.xz));
  if (info.surf <= 0.0 || a.coverage <= 0.04) {
    return info;
  }

  let dir = shoreDirAt(P.xz).xy;
  let steep = 1.0 - smoothstep(0.5, 0.82, a.baseNormal.y);
  let wwF = sat(1.4 * a.fresh);
  let isNear = a.footprint < 0.12;

  // On steep faces the pattern hangs on the face and rolls down, with a warp against its repetition.
  let L = frame.sunDir;
  let tangent = vec2f(-dir.y, dir.x);
  let al = dot(P.xz, tangent);
  let warp = 2.1 * sin(0.19 * al + 0.8) + 0.6 * sin(0.47 * al + 2.9) + 0.5 * sin(1.7 * P.y + 0.11 * al);
  let sunOnFace = vec2f(dot(L.xz, tangent), 1.1 * L.y);
  let sheet = SurfFoamSheet(
    SurfFoamPlane(P.xz, Pdx.xz, Pdy.xz, dir * a.simState.w, L.xz / max(length(L.xz), 0.001)),
    SurfFoamPlane(
      vec2f(al + warp, 1.1 * P.y),
      vec2f(dot(Pdx.xz, tangent), 1.1 * Pdx.y),
      vec2f(dot(Pdy.xz, tangent), 1.1 * Pdy.y),
      vec2f(0.0, -0.9),
      sunOnFace / max(length(sunOnFace), 0.001),
    ),
    steep,
  );

  var lace = vec4f(0.5);
  if (isNear) {
    lace = surfFoamFlowLace(sheet.ground, 1.0, 0.0);
    if (steep > 0.01) {
      lace = mix(lace, surfFoamFlowLace(sheet.face, 1.0, 1.0), steep);
    }
  }

  var lumps = 0.5;
  if (isNear && wwF > 0.02) {
    let big = surfFoamBigAt(sheet, 0.0);
    let mid = surfFoamLumps(sheet, 2.2, 3.0, 0.0);
    lumps = 0.6 * big + 0.4 * mid;
    // The thin sheet on the sand has no room for tall ones.
    let tallest = SURF_FOAM_LUMPS * mix(0.25, 1.0, smoothstep(-0.1, 0.5, a.depth));
    info.reliefPat = tallest * (big + 0.45 * mid + 0.12 * (1.0 - lace.x));
    info.relief = info.reliefPat * wwF;

    // A short march toward the sun, over the lumps.
    let NdL = dot(a.normal, L);
    let rise = NdL / max(length(L - a.normal * NdL), 0.05);
    var hidden = 0.0;
    for (var i = 0; i < 3; i++) {
      let s = SURF_FOAM_SHADOW_STEPS[i];
      let higher = tallest * (surfFoamBigAt(sheet, s) - big);
      hidden = max(hidden, smoothstep(0.0, 0.05, higher - rise * s));
    }
    info.selfShadow = 1.0 - hidden * mix(0.85, 0.7, steep);
    info.cavity = mix(0.5, 1.0, smoothstep(0.05, 0.75, lumps));
  }

  // White water tears at its edges.
  let boil = 0.7 * lace.x + 0.3 * lace.z;
  let torn = smoothstep(0.25, 0.75, 1.35 * wwF - 0.3 * boil - 0.5 * (1.0 - lumps));
  let whitewater = (0.25 * wwF + 0.75 * torn) * (0.12 * (1.0 - boil) + 0.88);

  // Drifting foam: its strands widen with its amount.
  let c = sat((a.sim + 0.5 * max(a.coverage - a.sim - a.fresh, 0.0) - 0.05) / 0.95);
  let w = max(0.9 * pow(c, 1.4) * (0.5 * lace.z + 0.75) + 0.06 * (lace.y - 0.5), 0.0);
  let soft = 0.05 + 4.5 * a.footprint;
  let web = (1.0 - smoothstep(w - soft, w + soft, lace.x)) * smoothstep(0.0, 0.05, c);
  let bubbles = 0.5 * lace.y * (1.0 - smoothstep(w, w + 0.25, lace.x)) * smoothstep(0.02, 0.2, c);
  let inner = sat((w - lace.x) / 0.25);
  let laceFoam = max(web * sat(0.35 * inner + 0.45 + 0.3 * lace.z), bubbles);

  let far = smoothstep(0.03, 0.12, a.footprint);
  let close = 1.0 - far;
  let average = max(0.8 * sat(1.9 * pow(w, 1.45)), 0.25 * wwF + 0.7 * smoothstep(0.25, 0.8, wwF));
  info.foam = mix(a.foam, mix(max(laceFoam, whitewater), average, far), info.surf);
  info.density = max(sat(1.3 * c) * (0.5 * inner + 0.5), wwF);
  info.ww = wwF * (1.0 - 0.6 * far);
  info.selfShadow = mix(info.selfShadow, 0.82, far);
  info.cavity = mix(info.cavity, 0.8, far);
  info.relief *= close;
  info.reliefK = wwF * close;
  info.thinPat = inner * sat(1.5 * c);
  info.thinK = (1.0 - wwF) * info.surf * close;
  info.bubPat = 0.15 * a.bubbles;
  info.bubK = info.surf * close;
  info.height = info.thinPat * info.thinK + info.bubPat * info.bubK;
  return info;
}

// Light that the foam sends to the viewer: N normal, L to the sun, V to the viewer.
fn surfFoamLight(info: SurfFoamInfo, N: vec3f, L: vec3f, V: vec3f, sun: vec3f) -> vec3f {
  let r1 = cross(info.dPdy, N);
  let r2 = cross(N, info.dPdx);
  let det = dot(info.dPdx, r1);
  let slope = (r1 * info.rise.x + r2 * info.rise.y) * sign(det) / (abs(det) + 0.000001);
  // The creases between lumps are as deep as one likes; up close they would look like cracks in a stone.
  let Nf = normalize(N - slope * inverseSqrt(1.0 + dot(slope, slope)));

  // Light spreads inside thin foam, and much less in churning white water.
  let wrap = mix(0.45, 0.12, info.ww);
  let diffuse = sat(dot(Nf, L) * (1.0 - wrap) + wrap) * mix(1.0, info.selfShadow, info.ww);
  let open = mix(mix(1.0, 0.3 * info.height + 0.76, info.surf), info.cavity, info.ww);

  let thin = 0.8 * (1.0 - info.density) + 0.3 * info.ww * (1.0 - info.cavity);
  let through = 1.3 * thin * surfFoamPhaseHG(dot(-V, L), 0.55);
  let tint = mix(vec3f(1.0), vec3f(0.6, 0.92, 0.82), 0.7 * info.ww + 0.3);

  let sky = frame.skyIrradiance;
  // Bright sand and water light what faces down from below.
  let below = 0.25 * (1.0 - Nf.y) * (sun * max(L.y, 0.0) * INV_PI + sky) * info.surf;

  // The lumps light each other, and what faces up sees more of the sky: so they show in the shade as well.
  let upward = 1.0 + 0.6 * info.ww * (Nf.y - N.y);
  let ambient = (mix(sky, vec3f(luminance(sky)), 0.35 * info.ww) + 0.05 * info.ww * sun) * open * upward;
  let direct = diffuse * mix(1.0, sqrt(info.cavity), info.ww) * INV_PI;
  return 0.86 * (sun * (direct + tint * through) + ambient + below);
}
