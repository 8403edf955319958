import { clamp, lerp } from '../../../math/numbers.ts';
import type { BirdBody } from '../BirdBody.ts';
import type { BirdShape, Point } from '../BirdShape.ts';

interface WingPoint {
  side: 1 | -1;
  /** The way from shoulder to wingtip. */
  u: number;
  /** The way from the leading to the trailing edge. */
  behind: number;
  isUpper: boolean;
}

/** Where a point of the spread wing lies when the bird has folded it: along the flank, with its tip behind. */
export function foldedWingPoint(
  { fold, length }: BirdShape,
  body: BirdBody,
  { side, u, behind, isUpper }: WingPoint,
): Point {
  const along = u ** 0.85;
  const front = lerp(fold.front, fold.tip, along);
  const height = fold.h * ((1 - along) ** 0.55 * (1 - 0.25 * along) + 0.08);
  const [, middle] = body.sectionAt(clamp(front, body.rear, body.front));
  const y = middle + fold.top * (1 - 0.55 * along) - 0.004 * along - behind * height;
  const z = front - 0.35 * behind * height;
  const flank = Math.max(1.06 * body.halfWidthAt(y, z), fold.minX * (1 - 0.3 * behind));
  const skin = (isUpper ? 0.0035 : -0.001) * (length / 0.4);
  return [side * (flank + skin + 0.0015 * (1 - u)), y, z];
}
