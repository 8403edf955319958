import type { Point } from '../Figure.ts';
import type { Frame } from '../kit/Frame.ts';
import { type Part, shade } from '../kit/Part.ts';
import { tube, union } from '../kit/solids.ts';
import { type Features, mouthHeight } from './head.ts';

/** The upper row, behind the lips. */
export function teeth(features: Features, frame: Frame): Part {
  const row = (lift: number, radius: number) => {
    const points = Array.from({ length: 13 }, (_, i): Point => {
      const x = (features.mouthWidth - 0.4) * (i / 6 - 1);
      return [x, mouthHeight(features, x) + lift, 8.5 - 0.23 * x * x];
    });
    return { shape: tube(points, radius), width: 0.2 };
  };
  return {
    name: 'teeth',
    frame,
    shape: union([row(0.45, 0.4), row(0.12, 0.34), row(-0.2, 0.3)]),
    cell: 0.1,
    triangles: 200,
    detail: 1,
    side: (_, [, , z]) => (z > 0 ? 0 : 1),
    paint({ at: [x] }) {
      const gap = Math.exp(-((((x / 0.62) % 1) / 0.08) ** 2));
      return { color: shade([0.86, 0.81, 0.7], 1 - 0.4 * gap), roughness: 0.3 };
    },
  };
}
