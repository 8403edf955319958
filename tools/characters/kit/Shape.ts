import type { Point } from '../Figure.ts';

/** Distance to a surface, in centimetres: negative inside. It may be rough far away. */
export type Distance = (x: number, y: number, z: number) => number;

export interface Box {
  low: Point;
  high: Point;
}

/** A solid, and the box that holds it. */
export interface Shape extends Box {
  distance: Distance;
  /** The same solid as it is felt within a box, where it may leave out its far pieces. */
  within?(box: Box): Distance;
}

/** What distances become where nothing is near. */
export const FAR = 20;

/** Smooth minimum: equals `Math.min` where `a` and `b` differ by `width` or more, and for a width of 0. */
export function blendMin(a: number, b: number, width: number): number {
  const overlap = width - Math.abs(a - b);
  const least = Math.min(a, b);
  return overlap > 0 ? least - (overlap * overlap) / (4 * width) : least;
}

export function blendMax(a: number, b: number, width: number): number {
  return -blendMin(-a, -b, width);
}

export function boxAround(boxes: readonly Box[]): Box {
  const bound = (side: 'low' | 'high', pick: (...of: number[]) => number, axis: number) =>
    pick(...boxes.map(box => box[side][axis]));
  return {
    low: [bound('low', Math.min, 0), bound('low', Math.min, 1), bound('low', Math.min, 2)],
    high: [bound('high', Math.max, 0), bound('high', Math.max, 1), bound('high', Math.max, 2)],
  };
}

export function growBox({ low, high }: Box, by: number): Box {
  return {
    low: [low[0] - by, low[1] - by, low[2] - by],
    high: [high[0] + by, high[1] + by, high[2] + by],
  };
}

export function boxesMeet(a: Box, b: Box): boolean {
  return (
    a.low[0] <= b.high[0] &&
    a.high[0] >= b.low[0] &&
    a.low[1] <= b.high[1] &&
    a.high[1] >= b.low[1] &&
    a.low[2] <= b.high[2] &&
    a.high[2] >= b.low[2]
  );
}
