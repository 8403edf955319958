let isFlag = data.z >= 0.5 * FLAG_OFFSET;
let sunned = vlmTap(vlgGrime, 0.8 * in.uv + seed, vec2f(0.8)).a;
if (isFlag) {
  s.albedo = tint * (0.15 * sunned + 0.88);
} else {
  let px = abs(vlmDUVdx.x) + abs(vlmDUVdy.x);
  let threads = vlmN01(sin(900.0 * in.uv.x)) * vlmN01(sin(900.0 * in.uv.y));
  let weave = threads * (1.0 - smoothstep(0.0005, 0.002, px));
  s.albedo = mix(tint, 0.6 * tint + 0.3, 0.5 * sunned) * (0.12 * weave + 0.94);
}

// Washing hangs in folds.
let fold = 17.0 * in.uv.x + 0.8 * sin(2.0 * in.uv.y + 40.0 * seed);
let slope = vec2f(0.17 * sin(fold + 9.0 * seed) + 0.08 * sin(2.7 * fold + 5.0 * in.uv.y), 0.0);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
if (isFlag) {
  s.normal = flagNormal(data, seed, frame.time) * select(-1.0, 1.0, in.front);
}
// Thin cloth glows with the sun behind it.
s.translucency = s.albedo * (0.35 * INV_PI * sat(-dot(s.normal, frame.sunDir)));
