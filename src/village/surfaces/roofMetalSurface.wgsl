// The texture's x runs along the eave, one sheet for each repeat; each sheet is shifted up the slope.
let px = abs(vlmDUVdx) + abs(vlmDUVdy);
let near = 1.0 - smoothstep(0.0015, 0.006, max(px.x, px.y));
let across = in.uv.y / 0.84 + floor(13.0 * seed);
let sheet = cellHash(vec2f(floor(across), seed));
let at = vec2f(across, in.uv.x / 1.68 + 5.37 * sheet);
let scale = vec2f(1.0 / 0.84, 1.0 / 1.68);
let marks = vlmTapAcross(vlgRoofA, at, scale);
let relief = vlmTapAcross(vlgRoofN, at, scale);
let wide = vec2f(0.13, 0.09);
let broad = vlmTapAcross(vlgRoofA, at * wide + vec2f(1.0, 1.7) * seed, scale * wide);

// Rust starts at the eave, and about one sheet in seven is an odd one.
let isOdd = step(0.86, sheet);
let eave = 1.0 - smoothstep(0.0, 0.9, in.uv.x);
let age = sat(data.y + 0.15 + 0.2 * isOdd + 0.5 * (broad.r - 0.4));
let limit = mix(0.62, 0.23, age) - 0.2 * eave;
let rust = smoothstep(limit - 0.04, limit + 0.04, marks.r);

let fade = sat(0.7 * marks.b + 0.3 * broad.b);
let paint = mix(tint, 0.7 * tint + vec3f(0.12, 0.1, 0.085), 0.55 * fade) * (0.16 * sheet + 0.9);
let oddPaint = paint * vec3f(0.72, 0.68, 0.66) + vec3f(0.03, 0.025, 0.02);
let zinc = vec3f(0.34, 0.35, 0.35) * (0.35 * fade + 0.78);
let base = mix(mix(paint, oddPaint, isOdd), zinc, data.z);
let rustColor = mix(vec3f(0.12, 0.045, 0.02), vec3f(0.4, 0.17, 0.065), marks.g);
s.albedo = mix(base, rustColor, rust) * (1.0 - 0.45 * marks.a) * mix(1.0, relief.a, 0.55);

var slope = vlmSlopeOf(relief.rg).yx;
if (near > 0.0) {
  slope += vlmSlopeOf(vlmTap(vlgHardN, 1.7 * in.uv, vec2f(1.7)).rg) * (0.8 * rust + 0.2) * near;
}
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
s.metalness = mix(mix(0.04, 0.5, data.z), 0.0, rust);
let bare = mix(0.55, 0.42, data.z) + 0.4 * (relief.b - 0.5) + 0.15 * fade;
s.roughness = clamp(mix(bare, 0.9, rust) + 0.08 * marks.a, 0.05, 1.0);
s.ao = relief.a;
