import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { type Colour, colour, tint } from '../colour.ts';
import type { Material, Spot } from '../Material.ts';
import { layers, noise } from '../noise.ts';

export interface WoodOptions {
  /** Of young wood, of the dark lines between its years, and of what weather made of it. */
  young?: Colour;
  dark?: Colour;
  grey?: Colour;
  /** How far the weather got, 0 to 1. */
  weathered?: number;
  /** Metres from one year to the next. */
  year?: number;
  /** How many knots a metre of board has. */
  knots?: number;
  /** How deep the grain stands out, in metres. */
  depth?: number;
  /** How much boards differ in brightness. */
  spread?: number;
  /** Rubbed edges show wood as pale as this, 0 to 1. */
  rubbed?: number;
}

/** A board cut from a log: the years show as lines on its faces, as loops round knots, as arcs on its ends. */
export function wood({
  young = colour('a08258'),
  dark = colour('4a3624'),
  grey = colour('958c7e'),
  weathered = 0.6,
  year = 0.013,
  knots = 1.6,
  depth = 0.0006,
  spread = 0.25,
  rubbed = 0.6,
}: WoodOptions = {}): Material {
  return (spot, finish) => {
    const { along, across, deep, seed, seed2 } = spot;
    const shift = 40 * seed + 7 * seed2;
    // The log's axis lies outside the board, so that the years run flat over its face and curl at its ends.
    const awayY = across + (seed2 - 0.5) * 0.14;
    const awayZ = deep + 0.045 + 0.07 * seed;
    let radius = Math.hypot(awayY, awayZ) + along * (seed - 0.5) * 0.035;
    radius += 0.011 * layers(3, 2.2 * along + shift, 6 * across, 6 * deep + shift);

    const knot = nearestKnot(spot, knots);
    radius += 0.02 * Math.exp(-((knot.distance / (2.4 * knot.size)) ** 2));
    const phase = radius / year + 0.9 * noise(0.45 * (radius / year) + shift, shift, 0.5);
    const t = phase - Math.floor(phase);
    const late = smoothstep(0.15, 0.8, t) * (1 - smoothstep(0.86, 1, t));

    const fibre = layers(2, 7 * along + shift, 210 * across, 210 * deep + shift);
    const strand = layers(2, 2.5 * along + shift, 75 * across, 75 * deep + shift);
    const patch = layers(3, 3 * along + shift, 9 * across + shift, 9 * deep);

    // Sun and salt take the soft wood first, and the years stand out as ridges.
    const exposed = weathered * clamp(0.45 + 0.75 * spot.open + 0.5 * patch - 0.25 * (1 - seed), 0, 1);
    const tone = tint(young, grey, exposed);
    const line = clamp(0.75 * late + 0.32 * fibre + 0.3 * strand, 0, 1);
    const ground = tint(tone, dark, line * lerp(0.85, 0.7, exposed));
    const bright = (1 + 2 * spread * (seed - 0.5)) * (1 + 0.16 * patch + 0.12 * strand);
    let [r, g, b] = ground.map(value => value * bright);
    r *= 1 + 0.14 * (seed2 - 0.5);
    b *= 1 - 0.2 * (seed2 - 0.5);
    let height = depth * (0.8 * late + 0.45 * fibre + 0.5 * strand);

    const heart = 1 - smoothstep(0.75 * knot.size, 1.05 * knot.size, knot.distance);
    const loops = 0.75 + 0.25 * Math.sin((knot.distance / knot.size) * 14 + 6 * patch);
    const heartColour = dark.map((value, i) => value * [1.15, 0.9, 0.75][i] * loops);
    r = lerp(r, heartColour[0], 0.85 * heart);
    g = lerp(g, heartColour[1], 0.85 * heart);
    b = lerp(b, heartColour[2], 0.85 * heart);

    const end = spot.halfLength - Math.abs(along);
    const split = crack(spot, shift, end) * weathered;
    height -= 3 * depth * split;
    const cut = 1 - smoothstep(0.0008, 0.003, end);
    const shade = (1 - 0.82 * split) * (1 - 0.4 * cut);

    // Knocks and hands keep the edges bare, here and there.
    const rub =
      rubbed *
      (1 -
        smoothstep(
          0.0012,
          0.0045,
          spot.edge + 0.003 * layers(2, 38 * spot.x, 38 * spot.y, 38 * spot.z + shift),
        ));
    const bare = rub * smoothstep(0.3, 0.7, spot.open);
    finish.r = lerp(r * shade, young[0] * 1.25, 0.55 * bare);
    finish.g = lerp(g * shade, young[1] * 1.25, 0.55 * bare);
    finish.b = lerp(b * shade, young[2] * 1.25, 0.55 * bare);
    finish.roughness = clamp(0.8 + 0.08 * fibre - 0.1 * late - 0.1 * bare, 0.3, 1);
    finish.metalness = 0;
    finish.height = height;
  };
}

/** Long thin cracks that start at the ends of a board and follow its grain. */
function crack({ along, across, deep }: Spot, shift: number, end: number): number {
  const line = Math.abs(layers(2, 1.3 * along + shift, 34 * across, 34 * deep + shift));
  const reach = 0.05 + 0.3 * Math.max(0, noise(shift, 14 * across, 14 * deep + shift));
  return (1 - smoothstep(0.015, 0.06, line)) * (1 - smoothstep(0.3 * reach, reach, end));
}

/** Knots stand at random along the board, and go right through it. */
function nearestKnot({ along, across, halfLength, halfWidth, seed, seed2 }: Spot, density: number) {
  const count = Math.round(2 * halfLength * density * (0.4 + 1.2 * seed2));
  let distance = 1;
  let size = 0.01;
  for (let i = 0; i < count; i++) {
    const [a, b, c] = [11, 17, 23].map(step => (seed * step * 7 + seed2 * 31 + i * 0.618 * step) % 1);
    const own = Math.min(0.004 + 0.009 * a, 0.5 * halfWidth);
    const away = Math.hypot((along - halfLength * (2 * b - 1)) / 1.5, across - halfWidth * (1.7 * c - 0.85));
    if (away / own >= distance / size) continue;
    distance = away;
    size = own;
  }
  return { distance, size };
}
