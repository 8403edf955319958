/**
 * What crosses an edge of pixels at one of its ends, as the shader's lookup reads it: nothing, another edge
 * above it, one below it, or both.
 */
export const CROSSINGS = { none: 0, above: 1, below: 3, both: 4 } as const;
export type Crossing = (typeof CROSSINGS)[keyof typeof CROSSINGS];

/** Shares of the pixels below and above the edge that the smoothed outline takes from them. */
export type Areas = readonly [below: number, above: number];

const NOTHING: Areas = [0, 0];
/** Short edges on one side round off more than long ones, up to this length. */
const SMOOTHED_LENGTH = 32;

/**
 * The outline that a stair of pixels stands for runs from half a pixel off the edge, at an end that is
 * crossed, back to the edge. The areas are those of the pixel that has `left` and `right` others of the same
 * edge beside it.
 */
export function outlineAreas(atLeft: Crossing, atRight: Crossing, left: number, right: number): Areas {
  const from = heightAt(atLeft, atRight);
  const to = heightAt(atRight, atLeft);
  const length = left + right + 1;
  const half = length / 2;
  const falling = (x: number) => from * (1 - x / half);
  if (from === -to) return areasUnder(falling, left, left + 1);
  const rising = (x: number) => to * (x / half - 1);
  const start = areasUnder(falling, left, Math.min(left + 1, half));
  const end = areasUnder(rising, Math.max(left, half), left + 1);
  if (from !== to) return [start[0] + end[0], start[1] + end[1]];
  return [
    smoothed(start[0], length) + smoothed(end[0], length),
    smoothed(start[1], length) + smoothed(end[1], length),
  ];
}

/** How far above the edge the outline begins. Where both sides cross, it goes against the other end. */
function heightAt(here: Crossing, other: Crossing): number {
  if (here === CROSSINGS.above) return 0.5;
  if (here === CROSSINGS.below) return -0.5;
  return here === CROSSINGS.both && other !== CROSSINGS.both ? -heightAt(other, CROSSINGS.none) : 0;
}

function areasUnder(line: (x: number) => number, from: number, to: number): Areas {
  if (to <= from) return NOTHING;
  const [a, b] = [line(from), line(to)];
  const width = to - from;
  if (a * b >= 0) {
    const area = ((a + b) / 2) * width;
    return [Math.max(0, -area), Math.max(0, area)];
  }
  const first = ((a * a) / Math.abs(a - b) / 2) * width;
  const second = ((b * b) / Math.abs(a - b) / 2) * width;
  return a > 0 ? [second, first] : [first, second];
}

function smoothed(area: number, length: number): number {
  const t = Math.min(1, length / SMOOTHED_LENGTH);
  return (1 - t) * 0.5 * Math.sqrt(2 * area) + t * area;
}
