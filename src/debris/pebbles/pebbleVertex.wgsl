// Close to the eye a cell is drawn several times, its slots shifted round: only small stones fill these layers.
let isFilling = any(v.iCell.zw > vec2f(0.0));
let slot = v.iCell.xy + PEBBLE_CELL * fract((v.aSlot.xy + v.iCell.zw) / PEBBLE_CELL);
// Waves sort the stones: they leave some places and gather in drifts at others.
let drift = pebbleDrift(slot);
let xz = slot + drift.xy;
let kind = v.aSlot.w;
let isCobble = kind == PEBBLE_COBBLE;
let isChip = kind == PEBBLE_CHIP;
let mask = textureSampleLevel(debrisPebbleMask, smpLinearClamp, terrainUvOf(xz), 0.0);
var density = select(select(mask.r, mask.g, isCobble), mask.b, isChip);
if (isFilling) {
  density *= select(drift.z, 0.0, isCobble);
}

// The place alone decides what lies there.
let h1 = cellHash(1.37 * xz + 0.51);
let h2 = cellHash(2.11 * xz + 7.3);
let h3 = cellHash(3.7 * xz + 1.1);
let h4 = cellHash(5.3 * xz + 2.9);
let h5 = cellHash(8.9 * xz + 4.7);
let ground = terrainHeightAt(xz);
let far = distance(frame.cameraPos.xz, xz) + 2.5 * h4;
let fillingFar = max(far, frame.cameraPos.y - ground);
let fade = (1.0 - select(
  smoothstep(PEBBLE_FADE_START, PEBBLE_FADE_END, far),
  smoothstep(COBBLE_FADE_START, COBBLE_FADE_END, far),
  isCobble,
)) * select(1.0, 1.0 - smoothstep(FILLING_FADE_START, FILLING_FADE_END, fillingFar), isFilling);
let grown = select(0.0, fade, h1 <= density);
v.useWorld = true;
if (grown <= 0.0) {
  // What is absent shrinks to a point.
  v.worldPos = vec3f(xz.x, ground, xz.y);
  v.worldNormal = vec3f(0.0, 1.0, 0.0);
  return;
}

var radius = select(mix(0.007, 0.024, h2 * h2), mix(0.03, 0.09, h2 * h2), isCobble);
radius = select(radius, mix(0.008, 0.022, h2), isChip) * (1.15 - 0.3 * density);
let scale = radius * vec3f(mix(1.0, 1.55, h3), select(mix(0.42, 0.8, h4), 0.28, isChip), 1.0);

let tilt = (h5 - 0.5) * select(0.9, 0.5, isChip);
let ct = cos(tilt);
let st = sin(tilt);
let cy = cos(TWO_PI * h3);
let sy = sin(TWO_PI * h3);
var q = v.position * scale * grown;
q = vec3f(q.x, ct * q.y - st * q.z, st * q.y + ct * q.z);
var n = v.normal / scale;
n = vec3f(n.x, ct * n.y - st * n.z, st * n.y + ct * n.z);
let lift = scale.y * select(0.15, 0.35, isChip) * grown;
v.worldPos = vec3f(
  xz.x + q.x * cy + q.z * sy,
  ground + lift + q.y,
  xz.y + q.z * cy - q.x * sy,
);
v.worldNormal = normalize(vec3f(n.x * cy + n.z * sy, n.y, n.z * cy - n.x * sy));

// Rocky shores are dark, coral beaches pale.
let dark = mix(0.72, 0.24, mask.a);
let grey = mix(0.26, 0.3, mask.a);
var palette = mix(0.6, 0.97, h2);
if (h4 < dark) {
  palette = mix(0.02, 0.3, h2);
} else if (h4 < dark + grey) {
  palette = mix(0.32, 0.56, h2);
}
o.vPebble = vec4f(kind, palette, h2 + h3, radius);
