let seed = in.vs.vData.x;
let kind = i32(in.vs.vData.y + 0.5);
let param = in.vs.vData.z;
let size = in.vs.vData.w;
let P = in.P;
let ground = terrainHeightAt(P.xz);

// Where the three samples lie on the detail texture, by kind.
let isTriplanar = kind == KIND_STONE || kind == KIND_CORAL;
let tile = select(clamp(1.1 * size, 0.07, 0.9), 0.07, kind == KIND_CORAL);
var uvA = vec2f(3.0, 26.0) * in.uv;
var uvB = 1.3 * in.uv;
var uvC = 8.0 * in.uv;
switch kind {
  case KIND_STONE, KIND_CORAL: {
    uvA = P.zy / tile;
    uvB = P.xz / tile + 0.37;
    uvC = P.xy / tile + 0.71;
  }
  case KIND_WEED: {
    // Two lots of strands that lie across each other.
    uvA = vec2f(1.7, 7.0) * (mat2x2f(0.94, 0.34, -0.34, 0.94) * in.uv);
    uvB = vec2f(1.9, 8.0) * (mat2x2f(0.82, -0.57, 0.57, 0.82) * in.uv);
    uvC = P.xz / 1.4;
  }
  case KIND_SHELL: {
    uvA = vec2f(0.5, 0.16) * in.uv;
  }
  case KIND_FROND, KIND_LEAF: {
    uvA = vec2f(1.1, 45.0) * in.uv;
    uvC = vec2f(5.0, 80.0) * in.uv;
  }
  case KIND_DRIFT, KIND_TWIG: {
    uvA = vec2f(0.3, 5.5) * in.uv;
    uvB = vec2f(0.4, mix(7.0, 21.0, smoothstep(0.05, 0.3, size))) * in.uv;
    uvC = vec2f(0.09, 0.9) * in.uv;
  }
  default: {}
}
let shift = select(vec2f(debrisHashS(seed, 3.1), debrisHashS(seed, 7.9)), vec2f(0.0), isTriplanar);
let d = NatureDetail(
  textureSample(terrainDetailTex, smpAniso4Repeat, uvA + shift),
  textureSample(terrainDetailTex, smpAniso4Repeat, uvB + shift.yx),
  textureSample(terrainDetailTex, smpAniso4Repeat, uvC + 2.0 * shift),
);
let w = terrainTriWeights(in.N);
let T = d.A * w.x + d.B * w.y + d.C * w.z;

var look = NatureLook(vec3f(0.5), 0.8, 0.0);
switch kind {
  case KIND_STONE: {
    let stone = debrisStoneSurface(T, in.N, fract(param), floor(param), seed, tile);
    look = NatureLook(stone.albedo, stone.rough, stone.hd);
  }
  case KIND_COCONUT: { look = natureCoconut(d, param); }
  case KIND_WEED: { look = natureWeed(d, param); }
  case KIND_SHELL: { look = natureShell(d, in.uv, seed, param); }
  case KIND_CORAL: { look = natureCoral(T, param); }
  case KIND_FROND, KIND_LEAF: { look = natureFrond(d, param); }
  default: { look = natureDriftwood(d); }
}

// Sand clings to what touches the ground, and the sea wets what it reaches.
let contact = 1.0 - smoothstep(0.0, max(0.32 * size, 0.012), P.y - ground);
let sandy = select(smoothstep(0.6, 1.6, ground), 0.0, kind == KIND_WEED || kind >= KIND_LEAF);
let dust = contact * sandy * smoothstep(0.4, 0.7, T.a + 0.3 * contact);
let wet = 1.0 - smoothstep(0.35, 0.9, P.y);
s.albedo = mix(look.albedo * in.vs.vTint, NATURE_sand, 0.55 * dust) * (1.0 - 0.4 * wet);
s.roughness = clamp(mix(look.rough, 0.28, 0.8 * wet) + 0.1 * dust, 0.05, 1.0);
s.ao = sat(1.0 - 0.45 * contact);
s.normal = terrainPerturbNormal(P, in.N, look.hd + 0.0015 * dust, 1.0);

// Small things dissolve with distance. All derivatives are behind us.
let fadeEnd = clamp(NATURE_REACH.x * size, NATURE_REACH.y, NATURE_REACH.z);
let fade = 1.0 - smoothstep(0.7 * fadeEnd, fadeEnd, distance(P, frame.cameraPos));
// Between the strands of a heap the sand shows, the more the thinner it lies. Loose blades (u above 50) are whole.
let thick = smoothstep(-0.1, 1.0, (P.y - ground) / min(0.05, 0.1 * size));
let isFrayed = kind == KIND_WEED && in.uv.x < 50.0 && natureStrand(d) > mix(0.012, 0.075, thick);
if (isFrayed || !lodFadeVisible(in.pixel, fade, false)) { discard; }
