/*
 * Measures how far a point lies from a line of capitals that are kept as polylines, with 1 as the
 * height of a letter. The walk over the text shifts x into each letter's own box and keeps the
 * nearest segment. Measuring and drawing take widths and gaps from the same place, so that they
 * agree. Only characters in the stroke table work; others throw.
 */
import { lerp } from '../../src/math/numbers.ts';

/** Strokes of a sign painter's capitals, in a box 1 high and about 0.7 wide. */
const STROKES: Record<string, readonly (readonly number[])[]> = {
  A: [
    [0, 0, 0.35, 1, 0.7, 0],
    [0.13, 0.35, 0.57, 0.35],
  ],
  B: [
    [0, 0, 0, 1, 0.4, 1, 0.58, 0.88, 0.58, 0.64, 0.4, 0.53, 0, 0.53],
    [0.4, 0.53, 0.64, 0.4, 0.64, 0.13, 0.42, 0, 0, 0],
  ],
  D: [[0, 0, 0, 1, 0.36, 1, 0.6, 0.8, 0.66, 0.5, 0.6, 0.2, 0.36, 0, 0, 0]],
  E: [
    [0.6, 1, 0, 1, 0, 0, 0.6, 0],
    [0, 0.52, 0.48, 0.52],
  ],
  F: [
    [0.6, 1, 0, 1, 0, 0],
    [0, 0.52, 0.46, 0.52],
  ],
  H: [
    [0, 0, 0, 1],
    [0.62, 0, 0.62, 1],
    [0, 0.52, 0.62, 0.52],
  ],
  I: [[0.1, 0, 0.1, 1]],
  L: [[0, 1, 0, 0, 0.55, 0]],
  M: [[0, 0, 0.04, 1, 0.4, 0.3, 0.76, 1, 0.8, 0]],
  O: [[0.34, 1, 0.1, 0.86, 0, 0.5, 0.1, 0.14, 0.34, 0, 0.58, 0.14, 0.68, 0.5, 0.58, 0.86, 0.34, 1]],
  R: [
    [0, 0, 0, 1, 0.4, 1, 0.6, 0.88, 0.6, 0.62, 0.4, 0.5, 0, 0.5],
    [0.34, 0.5, 0.64, 0],
  ],
  S: [
    [
      0.6, 0.84, 0.46, 1, 0.18, 1, 0.02, 0.86, 0.04, 0.64, 0.2, 0.54, 0.44, 0.47, 0.6, 0.34, 0.6, 0.13, 0.42,
      0, 0.16, 0, 0, 0.16,
    ],
  ],
  T: [
    [0, 1, 0.64, 1],
    [0.32, 1, 0.32, 0],
  ],
  U: [[0, 1, 0, 0.24, 0.14, 0.04, 0.34, 0, 0.54, 0.04, 0.66, 0.24, 0.66, 1]],
  2: [[0.02, 0.8, 0.14, 0.97, 0.4, 1, 0.58, 0.86, 0.56, 0.62, 0, 0, 0.62, 0]],
  0: [[0.3, 1, 0.08, 0.86, 0, 0.5, 0.08, 0.14, 0.3, 0, 0.52, 0.14, 0.6, 0.5, 0.52, 0.86, 0.3, 1]],
  ' ': [],
};
const GAP = 0.27;

/** How wide a line of letters is, for letters 1 high. */
export function lineWidth(text: string): number {
  // Starts at -GAP because the last letter has no gap after it: two I's give -0.27 + 2 × (0.1 +
  // 0.27) = 0.47.
  return [...text].reduce((sum, letter) => sum + width(letter) + GAP, -GAP);
}

/** The distance to the middle of the nearest stroke of a line that starts at 0 and is 1 high. */
export function toLetters(text: string, x: number, y: number): number {
  let nearest = 1;
  for (const letter of text) {
    // Here x counts from the left of the current letter, and later ones lie further right. With a
    // margin of 0.3 on both sides, distances below 0.3 are exact; larger ones may come out too
    // large, up to 1.
    if (x < -0.3) break;
    if (x < width(letter) + 0.3) {
      for (const stroke of STROKES[letter]) nearest = Math.min(nearest, toStroke(stroke, x, y));
    }
    x -= width(letter) + GAP;
  }
  return nearest;
}

function width(letter: string): number {
  const strokes = STROKES[letter];
  // The largest x of its points; a space has none, so it needs a width of its own.
  return letter === ' ' ? 0.35 : Math.max(...strokes.flatMap(stroke => stroke.filter((_, i) => i % 2 === 0)));
}

function toStroke(stroke: readonly number[], x: number, y: number): number {
  let nearest = 1;
  for (let i = 0; i + 3 < stroke.length; i += 2) {
    const [ax, ay, bx, by] = stroke.slice(i, i + 4);
    const [ux, uy] = [bx - ax, by - ay];
    // Held to 0 to 1, so that beyond an end the end itself counts. Successive points must differ,
    // or this divides by zero.
    const t = Math.min(1, Math.max(0, ((x - ax) * ux + (y - ay) * uy) / (ux * ux + uy * uy)));
    nearest = Math.min(nearest, Math.hypot(x - lerp(ax, bx, t), y - lerp(ay, by, t)));
  }
  return nearest;
}
