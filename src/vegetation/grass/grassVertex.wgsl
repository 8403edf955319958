let xz = v.iCell.xy + v.aSlot.xy;
let kind = v.aBlade.y;
let bladeRandom = v.aBlade.z;
let isGrass = kind == KIND_GRASS;
let isFlat = kind >= KIND_CREEPER;

// Every vertex of a clump comes to the same answer whether it grows here.
let mask = grassMaskAt(xz);
let dune = mask.r / (mask.r + mask.g + 0.001);
let turf = mix(mask.g, min(1.1 * mask.r, 1.0), dune);
let density = select(select(mask.b, mask.a, isFlat), turf, isGrass);
let r = vegHash12(1.37 * xz + 0.51);
let r2 = vegHash12(2.11 * xz + 7.3);
let grows = r < density && (kind != KIND_FLOWER || r2 < 0.35);

let d = distance(vegParams.camPos.xz, xz);
let tier = max(select(v.aBlade.w, 0.0, isFlat), v.aSlot.w);
let cut = mix(GRASS_FADE_START + 5.0, GRASS_FADE_END, fract(7.13 * bladeRandom + r2));
let fade = vegGrassTierFade(tier, d, cut);
v.useWorld = true;
if (!grows || fade <= 0.0) {
  // All its triangles shrink to this point.
  v.worldPos = vec3f(xz.x, 0.0, xz.y);
  v.worldNormal = VEG_UP;
  return;
}

let tone = grassToneAt(xz);
let patches = 0.7 * vegNoise(xz / 6.5 + 17.3) + 0.3 * vegNoise(xz / 2.3);
let lushHeight = mix(0.7, 1.3, patches) * (1.0 + 0.25 * tone.lush) * (1.0 - 0.25 * tone.dry);
var size = select(1.0 + 0.55 * r2, 0.8 + 0.4 * r2, isFlat) * fade;
var spread = 1.0;
var widening = 1.0;
if (isGrass) {
  size = mix(lushHeight, 0.62, dune) *
    mix(0.83 + 0.35 * r2, 0.5 + 0.9 * r2 * r2, dune) *
    (0.65 + 0.35 * density);
  spread = mix(1.35, 1.3, dune);
  widening = mix(1.5, 1.55, dune) * vegGrassWidening(d) * fade;
  if (v.aBlade.x == 0.0) {
    // On bare sand the blades of a clump come slender out of one root: from above one looked into a ring of stumps.
    let root = dune * (1.0 - smoothstep(8.0, 17.0, d));
    spread *= 1.0 - 0.9 * root;
    widening *= 1.0 - 0.45 * root;
  }
}

let yaw = vegHash12(0.73 * xz + 3.3) * TWO_PI;
let turn = vec2f(cos(yaw), sin(yaw));
let upright = grassTurn(v.position * vec3f(spread, 1.0, spread), turn) * size;
let reach = length(upright);

// Gusts bend a blade downwind, and it flutters; it never grows longer.
let wind = vegWindStrength();
let gust = vegGustAt(xz);
let phase = TWO_PI * r;
let bend = wind * (0.55 * gust + 0.22) + 0.1 * wind * sin(1.9 * frame.time + phase + 0.2 * xz.x);
let flutter = (0.06 * wind + 0.015) * sin(7.3 * frame.time + 3.0 * phase + 20.0 * bladeRandom);
let pliant = select(select(0.8, 0.08, isFlat), 1.0, isGrass);
let push = vegWindDir3() * bend + vegWindPerp3() * flutter;
let bent = upright + push * (v.aBlade.x * v.aBlade.x * pliant * (reach + 0.0001));
let blade = normalize(bent + vec3f(0.0, 0.00001, 0.0)) * reach;

let side = grassTurn(v.aSide.xyz, turn);
let width = widening * min(2.0 * size, max(size, 0.5));
// Blades are rooted in the ground; creepers follow it.
let ground = grassGroundAt(select(xz, xz + blade.xz, isFlat)) - select(0.03, 0.0, isFlat);
v.worldPos = vec3f(xz.x, ground, xz.y) + blade + side * width;
// Rounded across the blade, and mostly that of the meadow as a whole.
let rounding = side * (0.35 * v.aSide.w / max(length(side), 1e-6));
v.worldNormal = normalize(0.5 * grassTurn(v.normal, turn) + VEG_UP + rounding);

let isDry = fract(13.7 * bladeRandom + 3.1 * r) < 0.3 * tone.dry + 0.07;
o.vVegGrass = vec4f(v.aBlade.x, kind, dune, bladeRandom);
o.vVegGrassTone = vec4f(tone.tone, tone.dry);
o.vVegGrass2 = vec4f(density, select(0.0, v.aBlade.w, isFlat), v.aSide.w, f32(isDry));
o.vVegGust = sat(0.6 * gust * wind) * pliant;
