import { clamp, lerp, smoothstep } from '../../../math/numbers.ts';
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

/**
 * Where a point of the spread wing lies when the bird has folded it: along the flank, with its tip over the tail.
 * The trailing edge comes to lie on the back, as on every bird: so the upper face stays outside. The shoulder, the
 * edges and the lower face sink into the plumage.
 */
export function foldedWingPoint(
  { fold, length, tail }: BirdShape,
  body: BirdBody,
  { side, u, behind, isUpper }: WingPoint,
): Point {
  const size = length / 0.4;
  const along = u ** 0.85;
  const front = lerp(fold.front, fold.tip, along);
  const height = fold.h * ((1 - along) ** 0.55 * (1 - 0.25 * along) + 0.08);
  const down = 1 - behind;
  const [, middle, , up] = body.sectionAt(clamp(front, body.rear, body.front));
  const top = fold.top * (1 - 0.55 * along) - 0.004 * along;
  // The shoulders stay below the neck, and the tips above the tail.
  const edge = middle + (front > 0 ? Math.min(top, 0.85 * up) : top);
  const lowest = lerp(-1, tail.y + 0.004 * size, smoothstep(0.5 * tail.z, tail.z, front));
  const y = Math.max(edge - down * height, Math.min(edge, lowest) - 0.002 * down * size);
  const z = front - 0.35 * down * height;

  const flank = body.halfWidthAt(y, z);
  // Behind the body both wings lean together like a roof.
  const roof = fold.minX * lerp(0.05, 1.8, down) * (1 - 0.6 * along);
  if (u === 0) return [side * 0.9 * flank, y, z];
  if (behind === 0 || behind === 1) return [side * Math.max(flank - 0.002 * size, roof), y, z];
  const x = isUpper
    ? Math.max(1.06 * flank, roof) + 0.0035 * size + 0.0015 * (1 - u)
    : Math.max(0.8 * flank, roof) - 0.001 * size;
  return [side * x, y, z];
}
