import { lerp, seededRandom, smoothstep } from '../../src/math/numbers.ts';
import { colour } from '../picture/colour.ts';
import { alongBody, MOUTH } from './body.ts';
import type { Canvas, Spot } from './Canvas.ts';
import { dim, tint } from './hide.ts';
import { tubercle } from './marks.ts';

const PUPIL = colour('08080a');
const IRIS = colour('17130f');
const SLIT = colour('0c0d0f');

/** Rows of knobs: from where to where, how far apart (m), and how far down from the crown, of which 1 is the belly. */
const ROWS: { from: number; to: number; gap: number; down: number; size?: number }[] = [
  { from: 5.6, to: 3.7, gap: 0.31, down: 0 },
  { from: 5.66, to: 3.15, gap: 0.27, down: 0.78 * MOUTH },
  { from: 5.45, to: 3.8, gap: 0.34, down: 0.42 * MOUTH },
  { from: 5.55, to: 3.3, gap: 0.3, down: MOUTH + 0.052 },
  { from: 5.5, to: 4.9, gap: 0.22, down: 0.62, size: 0.75 },
  { from: 5.42, to: 5, gap: 0.25, down: 0.82, size: 0.7 },
];

/** A place on her trunk: its station, and its share of the way from back to belly on her left (1) or right (−1). */
export function onBody(z: number, down: number, side: number): Spot {
  return { along: alongBody(z), around: (1 + side * down) / 2 };
}

export function paintHead(canvas: Canvas) {
  const random = seededRandom(21);
  const around = (value: number, spread: number) => value + lerp(-spread, spread, random());
  for (const { from, to, gap, down, size: usual = 1 } of ROWS) {
    for (const side of down === 0 ? [1] : [1, -1]) {
      for (let z = from; z > to; z -= around(gap, 0.4 * gap)) {
        const size = usual * around(1, 0.35);
        tubercle(canvas, onBody(z, around(down, 0.02), side), 0.052 * size, 0.05 * size);
      }
    }
  }
  for (const side of [1, -1]) {
    eye(canvas, side);
    blowhole(canvas, side);
  }
}

/** A dark ball between heavy lids, low on the head and behind the corner of the mouth. */
function eye(canvas: Canvas, side: number) {
  canvas.dab(onBody(2.86, MOUTH - 0.062, side), 0.32, (texel, x, y) => {
    const below = side * y;
    // An almond, with folds that follow it above and below but not at its corners.
    const away = Math.hypot(x / 0.058, (below + 0.15 * x) / 0.034);
    const ball = smoothstep(1.05, 0.85, away);
    const lid = Math.exp(-(((away - 1.55) / 0.4) ** 2));
    const folds = Math.sin(3.2 * away + 1) * smoothstep(1.8, 2.6, away) * smoothstep(6.5, 3, away);
    const crease = folds * (below / (Math.abs(x) + Math.abs(below) + 0.01)) ** 2;
    canvas.relief[texel] += 0.035 * Math.exp(-((x / 0.13) ** 2) - (below / 0.1) ** 2);
    canvas.relief[texel] += 0.008 * lid + 0.004 * crease + 0.004 * ball;
    dim(canvas, texel, 1 + 0.12 * crease - 0.5 * Math.exp(-(((away - 1.1) / 0.15) ** 2)));
    tint(canvas, texel, IRIS, ball);
    tint(canvas, texel, PUPIL, smoothstep(0.7, 0.45, away));
    canvas.roughness[texel] = lerp(canvas.roughness[texel], 0.25, ball);
  });
}

/** One of the two slits that part towards the tail. */
function blowhole(canvas: Canvas, side: number) {
  canvas.dab(onBody(2.98, 0.022, side), 0.35, (texel, x, y) => {
    const aside = side * y - 0.22 * x - 0.5 * x * x;
    const within = smoothstep(0.19, 0.13, Math.abs(x));
    const slit = within * smoothstep(0.03, 0.004, Math.abs(aside));
    const rim = smoothstep(0.26, 0.1, Math.abs(x)) * Math.exp(-(((Math.abs(aside) - 0.045) / 0.03) ** 2));
    canvas.relief[texel] += 0.02 * rim - 0.022 * slit;
    tint(canvas, texel, SLIT, 0.95 * slit);
  });
}
