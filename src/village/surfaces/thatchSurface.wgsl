// The texture's x runs along the eave. Straw is laid in bundles side by side: each takes its own piece of the
// texture, moved by whole rows, so that no pattern repeats along the roof.
let bundle = floor((in.uv.y + 0.2 * sin(2.7 * in.uv.y + 9.0 * seed)) / 0.6);
let rows = floor(5.0 * cellHash(vec2f(bundle, seed + 4.7))) / 5.0;
let at = vec2f(in.uv.y + 7.0 * cellHash(vec2f(seed, 1.3 + bundle)), in.uv.x + rows);
let straw = vlmTapAcross(vlgThatchA, at, vec2f(1.0));
let relief = vlmTapAcross(vlgThatchN, at, vec2f(1.0));
let wide = vec2f(0.23, 0.19);
let broad = vlmTapAcross(vlgGrime, wide * in.uv.yx + seed, wide);
let stretched = vec2f(0.5, 0.25);
let runs = vlmTapAcross(vlgGrime, stretched * in.uv.yx + 1.7 * seed, stretched);

let grey = dot(straw.rgb, vec3f(0.3, 0.59, 0.11)) * vec3f(0.95, 0.9, 0.8);
let age = sat(data.y + 0.9 * (broad.a - 0.5));
s.albedo = mix(straw.rgb, grey, 0.8 * age) * (0.35 * broad.a + 0.82) * (1.0 - 0.2 * age)
  * (1.0 - 0.25 * runs.r) * (1.0 - 0.35 * runs.b) * mix(1.0, relief.a, 0.55);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, vlmSlopeOf(relief.rg).yx);
s.roughness = relief.b;
s.ao = relief.a;
