import { clamp } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import { add, dot } from './Frame.ts';
import { boxAround, growBox, type Shape } from './Shape.ts';

/** A point of a curve, and how thick the tube is there. */
export interface Bead {
  at: Point;
  radius: number;
}

/** A tube along a parabola from `from` to `to`, which leaves towards `by` and comes in from there. */
export function bow(from: Bead, by: Bead, to: Bead): Shape {
  const start = add(by.at, from.at, -1);
  const bend = add(add(from.at, to.at), by.at, -2);
  const bendSquared = Math.max(dot(bend, bend), 1e-9);
  const lean = dot(start, bend) / bendSquared;
  const startSquared = dot(start, start);
  const swell = [by.radius - from.radius, from.radius - 2 * by.radius + to.radius] as const;
  const [ox, oy, oz] = from.at;
  /** Distance to the tube at a share of the way. */
  const beside = (share: number, dx: number, dy: number, dz: number) => {
    const t = clamp(share, 0, 1);
    const x = dx + (2 * start[0] + bend[0] * t) * t;
    const y = dy + (2 * start[1] + bend[1] * t) * t;
    const z = dz + (2 * start[2] + bend[2] * t) * t;
    return Math.sqrt(x * x + y * y + z * z) - from.radius - (2 * swell[0] + swell[1] * t) * t;
  };
  const ends = [from, by, to].map(({ at }) => ({ low: at, high: at }));
  return {
    ...growBox(boxAround(ends), Math.max(from.radius, by.radius, to.radius)),
    distance(x, y, z) {
      // Where the way to the point stands upright on the curve: the roots of a cubic.
      const [dx, dy, dz] = [ox - x, oy - y, oz - z];
      const ky = (2 * startSquared + dx * bend[0] + dy * bend[1] + dz * bend[2]) / (3 * bendSquared);
      const kz = (dx * start[0] + dy * start[1] + dz * start[2]) / bendSquared;
      const p = ky - lean * lean;
      const q = lean * (2 * lean * lean - 3 * ky) + kz;
      const h = q * q + 4 * p * p * p;
      if (h >= 0) {
        const root = Math.sqrt(h);
        return beside(Math.cbrt((root - q) / 2) + Math.cbrt((-root - q) / 2) - lean, dx, dy, dz);
      }
      const reach = Math.sqrt(-p);
      const angle = Math.acos(q / (2 * p * reach)) / 3;
      const [m, n] = [Math.cos(angle), Math.sin(angle) * Math.sqrt(3)];
      return Math.min(beside(2 * m * reach - lean, dx, dy, dz), beside((-n - m) * reach - lean, dx, dy, dz));
    },
  };
}
