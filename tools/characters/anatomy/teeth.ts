import type { Point } from '../Figure.ts';
import type { Frame } from '../kit/Frame.ts';
import { type Color, type Part, shade } from '../kit/Part.ts';
import { tube, union } from '../kit/solids.ts';
import { type Features, mouthHeight } from './head.ts';

/** Below the line of the lips the dark of the mouth begins, and hangs behind the teeth. */
const DARK_BELOW = -0.52;
const DARK: Color = [0.13, 0.035, 0.012];

/**
 * The upper row, close behind the lips: farther back the skin between these would hide it. What hangs behind it keeps
 * one from looking through an open mouth into the collar.
 */
export function teeth(features: Features, frame: Frame): Part {
  const row = (lift: number, radius: number, back = 0) => {
    const points = Array.from({ length: 13 }, (_, i): Point => {
      const x = 0.8 * (features.mouthWidth - 0.4) * (i / 6 - 1);
      return [x, mouthHeight(features, x) + lift, 9.12 - back - 0.23 * x * x];
    });
    return { shape: tube(points, radius), width: 0.2 };
  };
  return {
    name: 'teeth',
    frame,
    shape: union([
      row(0.25, 0.36),
      row(0.12, 0.34),
      row(-0.2, 0.3),
      ...[-0.4, -0.8, -1.2, -1.6].map(lift => row(lift, 0.25, 0.9)),
    ]),
    cell: 0.1,
    triangles: 320,
    detail: 1,
    side: (_, [, , z]) => (z > 0 ? 0 : 1),
    paint({ at: [x, y] }) {
      if (y < mouthHeight(features, x) + DARK_BELOW) return { color: DARK, roughness: 0.6 };
      const gap = Math.exp(-((((x / 0.62) % 1) / 0.08) ** 2));
      return { color: shade([0.86, 0.81, 0.7], 1 - 0.4 * gap), roughness: 0.3 };
    },
  };
}
