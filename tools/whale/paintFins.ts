/*
 * Paints the fins: each gives the hide a whiteness per texel, then lays scars and, but for the
 * dorsal fin, barnacles over it. The hide goes first because the marks blend into the colour
 * already there.
 */
import { lerp, smoothstep } from '../../src/math/numbers.ts';
import type { Canvas } from './Canvas.ts';
import { paintHide } from './hide.ts';
import { paintScars, settleBarnacles } from './scars.ts';
import { wingSection } from './wing.ts';

/** How far the underside shows: 0 on top and at both edges, 1 below. */
function below(around: number): number {
  // The edges run downwards because the underside has negative heights: halfway round it, at 0.75,
  // `up` is about -0.37, well past -0.14.
  return smoothstep(0, -0.14, wingSection(around).up);
}

/** White below, dark above but for the end. */
export function paintFlipper(canvas: Canvas) {
  paintHide(canvas, (_, along, around) => {
    // Rises to 0.52 at the tip, the middle of the hide's border from 0.46 to 0.58, so the clouds
    // decide there between dark and white.
    const top = 0.12 + 0.4 * smoothstep(0.45, 0.95, along);
    const under = 0.95 * smoothstep(0.13, 0.3, along);
    return lerp(top, under, below(around));
  });
  paintScars(canvas, { seed: 7, scratches: 160, rakes: 4, rings: 50 });
  for (const { at, count } of [
    { at: 0.97, count: 16 },
    { at: 0.87, count: 8 },
    { at: 0.52, count: 12 },
    { at: 0.27, count: 12 },
  ]) {
    settleBarnacles(canvas, { along: at, around: 0.5, spread: [0.018, 0.05], count, seed: count + 100 * at });
  }
}

/** White below, with a dark border and a dark middle. */
export function paintFlukes(canvas: Canvas) {
  paintHide(canvas, (_, along, around) => {
    const out = Math.abs(2 * along - 1);
    const { back } = wingSection(around);
    // Edge and tip add up to 2 where they meet, which drives the whiteness below zero and simply
    // stays dark.
    const border = smoothstep(0.75, 0.97, back) + smoothstep(0.14, 0, back) + smoothstep(0.8, 1, out);
    const under = 0.95 * smoothstep(0.03, 0.2, out) - 0.8 * border;
    return lerp(0.05, under, below(around));
  });
  paintScars(canvas, { seed: 11, scratches: 260, rakes: 12, rings: 70 });
  for (const along of [0.015, 0.985]) {
    settleBarnacles(canvas, { along, around: 0.5, spread: [0.014, 0.2], count: 14, seed: 10 + along });
  }
}

export function paintDorsalFin(canvas: Canvas) {
  paintHide(canvas, () => 0.05);
  paintScars(canvas, { seed: 17, scratches: 14, rakes: 1, rings: 6 });
}
