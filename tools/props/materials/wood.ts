import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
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
  /** How pale its edges are rubbed, 0 to 1. */
  rubbed?: number;
  /** A small thing is of finer wood: its fibres are this many times as thin. */
  fine?: number;
}

/** A board cut from a log: the years show as lines on its faces, as loops round knots, as arcs on its ends. */
export function wood({
  young = colour('bc9563'),
  dark = colour('4a3829'),
  grey = colour('c1baac'),
  weathered = 0.75,
  year = 0.012,
  knots = 1.5,
  depth = 0.0008,
  spread = 0.28,
  rubbed = 0.5,
  fine = 1,
}: WoodOptions = {}): Material {
  return (spot, finish) => {
    const { seed, seed2 } = spot;
    const [along, across, deep] = [fine * spot.along, fine * spot.across, fine * spot.deep];
    const shift = 40 * seed + 7 * seed2;
    const grain = grainAt(spot, shift, year, knots);
    const fibre = layers(2, 6 * along + shift, 230 * across, 230 * deep + shift);
    const strand = layers(2, 2 * along + shift, 105 * across, 105 * deep + shift);
    // Where the soft wood has gone it leaves dark slits, each as long as a hand.
    const slit =
      weathered *
      smoothstep(0.3, 0.5, noise(5 * along + shift, 150 * across, 150 * deep + shift) + 0.25 * seed2 - 0.1);
    const patch = layers(3, 3.5 * along + shift, 11 * across + shift, 11 * deep);

    // Sun and salt turn it grey from outside, each board by its own age.
    const age = clamp(
      weathered * (0.55 + 0.9 * seed2) * (0.6 + 0.6 * spot.open) + 0.35 * weathered * patch,
      0,
      1,
    );
    const tone = blend(young, grey, age);
    const line = clamp(
      0.6 * Math.max(grain.late, grain.resin) + 0.5 * fibre + 0.45 * strand + 0.6 * slit,
      0,
      1,
    );
    const ground = blend(tone, dark, 0.9 * line);
    const bright = (1 + 2 * spread * (seed - 0.5)) * (1 + 0.2 * patch + 0.25 * strand);
    const warmth = 0.16 * (((seed + seed2) * 5) % 1) - 0.08;

    const end = spot.halfLength - Math.abs(spot.along);
    const split = weathered * crack(spot, shift, end);
    const cut = 1 - smoothstep(0.0008, 0.003, end);
    const shade = bright * (1 - 0.88 * split) * (1 - 0.4 * cut);

    // Knocks and hands keep the edges bare, here and there.
    const wander = layers(2, 45 * spot.x, 45 * spot.y + shift, 45 * spot.z);
    const bare =
      rubbed * (1 - smoothstep(0.0008, 0.0035, spot.edge + 0.003 * wander)) * smoothstep(0.3, 0.7, spot.open);
    const heart = 0.9 * grain.knot;
    const paint = (channel: 0 | 1 | 2, tinge: number, core: number) => {
      const board = lerp(ground[channel] * tinge, dark[channel] * core * grain.loops, heart);
      return lerp(board * shade, young[channel] * 1.35, 0.6 * bare);
    };
    finish.r = paint(0, 1 + warmth, 1.5);
    finish.g = paint(1, 1, 1.15);
    finish.b = paint(2, 1 - 1.4 * warmth, 0.95);
    finish.roughness = clamp(0.82 + 0.1 * fibre - 0.08 * grain.late - 0.1 * bare, 0.3, 1);
    finish.metalness = 0;
    finish.height = depth * (0.6 * grain.late - 0.55 * fibre - 0.6 * strand - 0.8 * slit - 2.5 * split);
  };
}

/** The years of a log whose axis lies outside the board, and the knots that they flow round. */
function grainAt(spot: Spot, shift: number, year: number, knots: number) {
  const { along, across, deep, seed, seed2 } = spot;
  const knot = nearestKnot(spot, knots);
  const radius =
    Math.hypot(across + (seed2 - 0.5) * 0.14, deep + 0.045 + 0.07 * seed) +
    along * (seed - 0.5) * 0.03 +
    0.011 * layers(3, 2.2 * along + shift, 6 * across, 6 * deep + shift) +
    0.018 * Math.exp(-((knot.distance / (2.3 * knot.size)) ** 2));
  const phase = radius / year + 0.9 * noise((0.45 * radius) / year + shift, shift, 0.5);
  const t = phase - Math.floor(phase);
  return {
    /** The dark wood of late summer. */
    late: smoothstep(0.2, 0.82, t) * (1 - smoothstep(0.88, 1, t)),
    /** It darkens the wood round a knot. */
    resin: Math.exp(-((knot.distance / (2.2 * knot.size)) ** 2)),
    knot: 1 - smoothstep(0.8 * knot.size, 1.1 * knot.size, knot.distance),
    loops: 0.85 + 0.3 * Math.sin((13 * knot.distance) / knot.size + 9 * seed),
  };
}

/** Long thin cracks that start at the ends of a board and follow its grain. */
function crack({ along, across, deep }: Spot, shift: number, end: number): number {
  const line = Math.abs(noise(0.9 * along + shift, 42 * across, 42 * deep + shift));
  const reach = 0.03 + 0.35 * Math.max(0, noise(shift, 21 * across, 21 * deep + shift));
  return (1 - smoothstep(0.03, 0.1, line)) * (1 - smoothstep(0.3 * reach, reach, end));
}

/** Knots stand at random along the board, and go right through it. */
function nearestKnot({ along, across, halfLength, halfWidth, seed, seed2 }: Spot, density: number) {
  const count = Math.round(2 * halfLength * density * (0.3 + 1.4 * seed2));
  let distance = 1;
  let size = 0.01;
  for (let i = 0; i < count; i++) {
    const [a, b, c] = [11, 17, 23].map(step => (seed * step * 7 + seed2 * 31 + i * 0.618 * step) % 1);
    const own = Math.min(0.006 + 0.007 * a * a, 0.5 * halfWidth);
    const away = Math.hypot((along - halfLength * (2 * b - 1)) / 1.5, across - halfWidth * (1.7 * c - 0.85));
    if (away / own >= distance / size) continue;
    distance = away;
    size = own;
  }
  return { distance, size };
}
