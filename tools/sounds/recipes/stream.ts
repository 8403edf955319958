import { bubbles } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { boil, slopes } from '../kit/noise.ts';
import { type Curve, even, mix, RATE, shape } from '../kit/samples.ts';

export interface Water {
  /** Hertz around which it rushes, and how steeply it falls off above. */
  tone: number;
  fall?: number;
  depth?: number;
  /** Bubbles a second at full flow, up to a radius in millimetres. */
  drops: number;
  small?: number;
  large?: number;
  /** Strength of the bubbles beside the rush. */
  air?: number;
}

/** Water in motion, a boiling rush with bubbles in it; `flow` from 0 to 1 drives both. Mean power one. */
export function stream(
  time: number,
  flow: Curve,
  dice: Chance,
  { tone, fall = 6, depth = 3, drops, small = 0.4, large = 7, air = 1 }: Water,
): Float32Array {
  const length = Math.round(time * RATE);
  const rush = shape(boil(length, slopes(tone, 7, fall), dice, { depth, low: 1, high: 16 }), flow);
  const singing = bubbles(length, dice, { rate: t => drops * flow(t) + 3, small, large });
  return even(mix([1, even(rush)], [air, even(shape(singing, t => flow(t) ** 0.5))]));
}

/** Two takes of a sound, each ear hearing some of the other's. */
export function bothEars(take: () => Float32Array): Float32Array[] {
  const [left, right] = [take(), take()];
  return [mix([1, left], [0.4, right]), mix([1, right], [0.4, left])];
}
