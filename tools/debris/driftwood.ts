import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { blend, colour } from '../picture/colour.ts';
import { layers, noise } from '../props/noise.ts';
import type { Sheet } from './Sheet.ts';

/** What all limbs of one tree have in common. */
export interface Timber {
  /** Metres round which its forms are sized. */
  girth: number;
  /** How uneven it is, in its radius. */
  lumps: number;
  flutes: number;
  /** Metres over which one limb flows into another. */
  fillet: number;
  /** Radians by which the grain winds in a metre. */
  twist: number;
}

/** Where a branch grows, or once grew: share of the length, turn round it from 0 to 1, size in metres. */
export type Knot = readonly [share: number, turn: number, size: number, isAlive?: boolean];

interface DriftwoodOptions {
  seed: number;
  timber: Timber;
  knots?: readonly Knot[];
  length: number;
  /** Metres of the sheet before the limb begins. */
  head: number;
  /** Metres of the whole sheet. */
  whole: number;
  radius(share: number): number;
}

const PALE = colour('c9bda9');
const GREY = colour('aaa193');
const WARM = colour('b08f6c');
const DARK = colour('3b2c20');

/** Wood that sun and salt have worked on for years: the soft part of the grain is gone, and long fissures follow it. */
export function driftwood(options: DriftwoodOptions): Sheet['paint'] {
  const { seed, timber, knots = [], length, head, whole, radius } = options;
  const fine = 0.11 / timber.girth;
  const thick = radius(0.5);
  return (s, t, finish) => {
    const along = s * whole - head;
    let turn = 2 * Math.PI * t + timber.twist * along;
    let bump = 0;
    let hole = 0;
    let ring = 0;
    for (const [share, place, size, isAlive] of knots) {
      const across = thick * 2 * Math.PI * (((((t - place + 0.5) % 1) + 1) % 1) - 0.5);
      const away = Math.hypot((along - share * length) / 1.5, across) / size;
      if (away > 5) continue;
      // The grain flows round it.
      const near = Math.exp(-away * away * 0.35);
      turn -= (across / thick) * near * 0.85;
      if (isAlive) continue;
      bump += size * 0.3 * Math.exp(-away * away * 0.7);
      hole = Math.max(hole, 1 - smoothstep(0.35, 0.75, away + 0.2 * noise(9 * t * 6, 60 * along, seed)));
      ring += Math.sin(11 * away) * smoothstep(1.6, 0.5, away);
    }
    const wander = 0.16 * noise(2.2 * along * fine + seed, 1.2 * Math.cos(turn), 1.2 * Math.sin(turn));
    const x = fine * along;
    const y = 0.11 * Math.cos(turn + wander);
    const z = 0.11 * Math.sin(turn + wander);

    const strand = layers(2, 3.5 * x + seed, 46 * y, 46 * z);
    const fibre = layers(3, 11 * x + seed, 160 * y, 160 * z);
    const worn = layers(3, 2.6 * x + seed, 9 * y, 9 * z + 4);
    // Long checks, wide in the middle and closing to their ends.
    const open = smoothstep(-0.35, 0.4, noise(2.3 * x + seed, 12 * y + 5, 12 * z));
    const split = Math.abs(noise(0.55 * x + seed, 19 * y, 19 * z));
    const check = open * (1 - smoothstep(0.2, 1, split / (0.085 * open + 0.012)));
    const crack = Math.abs(noise(1.9 * x - seed, 52 * y, 52 * z)) + 0.14 * smoothstep(0.2, -0.3, worn);
    const slit = 1 - smoothstep(0.01, 0.09, crack);

    const grit = noise(100 * x, 190 * y, 190 * z);
    const size = timber.girth / 0.11;
    finish.height =
      bump +
      size * (0.0024 * strand + 0.0013 * fibre + 0.003 * worn + 0.0004 * grit) -
      size * (0.009 * check + 0.003 * slit + 0.012 * hole - 0.0005 * ring);
    const grey = clamp(0.5 + 0.9 * worn + 0.3 * strand, 0, 1);
    const skin = blend(blend(WARM, GREY, grey), PALE, clamp(0.35 + 0.7 * strand + 0.6 * fibre, 0, 1));
    let dark = clamp(0.85 * check + 0.62 * slit + 0.9 * hole + 0.12 * ring - 0.25 * fibre, 0, 0.95);
    let light = 1 + 0.35 * layers(2, 3 * x - seed, 5 * y, 5 * z) + 0.3 * fibre + 0.12 * grit;

    const beyond = clamp(along < 0 ? -along / head : (along - length) / radius(1), 0, 1);
    if (beyond > 0) {
      const cut = brokenWood(1 - beyond, 2 * Math.PI * t, seed + Math.sign(along));
      const share = smoothstep(0, 0.15, beyond);
      finish.height = lerp(finish.height, size * cut.height, share);
      dark = lerp(dark, cut.dark, share);
      light = lerp(light, 0.85, share);
    }
    const [r, g, b] = blend(skin, DARK, dark);
    finish.r = r * light;
    finish.g = g * light;
    finish.b = b * light;
    finish.roughness = lerp(0.82 + 0.08 * fibre, 0.95, dark);
  };
}

/** Across the grain: years, splinters, and cracks that run from the rim toward the heart. */
function brokenWood(out: number, angle: number, seed: number) {
  const [x, y] = [out * Math.cos(angle), out * Math.sin(angle)];
  const rough = layers(3, 4 * x + seed, 4 * y, seed);
  const splinter = layers(2, 15 * x, 15 * y, seed);
  const year = Math.sin(2 * Math.PI * (8 * out + 0.9 * noise(2.5 * x, 2.5 * y, seed)));
  const ray = Math.abs(noise(2.4 * Math.cos(angle) + seed, 2.4 * Math.sin(angle), 0.6 * out + seed));
  const crack = (1 - smoothstep(0.3, 1, ray / (0.03 + 0.1 * out))) * smoothstep(0.1, 0.4, out);
  return {
    height: 0.005 * rough + 0.003 * splinter + 0.0006 * year - 0.01 * crack,
    dark: clamp(0.16 - 0.3 * rough - 0.3 * splinter + 0.1 * year + 0.6 * crack, 0, 0.95),
  };
}
