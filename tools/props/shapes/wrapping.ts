import type { Vector3 } from 'three';
import type { Chart, Corner, Shape } from '../Shape.ts';
import { runningSums } from './runningSums.ts';

export interface WrappingOptions {
  /** How many pieces it is cut into, from ring to ring. */
  strips: number;
  places?: Vector3[][];
  /** A band, not a skirt: its rings are about equally long, and lie straight in the texture. */
  straight?: boolean;
}

/** A skin over closed rings that are wide for their height, such as a hat. */
export function wrapping(rings: Vector3[][], { strips, places, straight = false }: WrappingOptions): Shape {
  const around = rings[0].length;
  const length = (ring: Vector3[], i: number) => ring[i % around].distanceTo(ring[(i + 1) % around]);
  const side = (ring: number, i: number) =>
    straight ? rings.reduce((sum, own) => sum + length(own, i), 0) / rings.length : length(rings[ring], i);
  const heights = runningSums(
    rings
      .slice(1)
      .map((ring, r) => ring.reduce((sum, point, i) => sum + point.distanceTo(rings[r][i]), 0) / around),
  );
  const charts: Chart[] = [];
  for (let strip = 0; strip < strips; strip++) {
    const [from, to] = [strip, strip + 1].map(end => Math.round((end * around) / strips));
    // Rings keep their lengths and fan out from the middle of the strip.
    const reach = rings.map((_, ring) => {
      const sums = runningSums(Array.from({ length: to - from }, (_, i) => side(ring, from + i)));
      return sums.map(sum => sum - sums[sums.length - 1] / 2);
    });
    const corner = (ring: number, i: number): Corner => ({
      point: ring * around + (i % around),
      u: reach[ring][i - from],
      v: heights[ring],
    });
    const faces: Corner[][] = [];
    for (let ring = 0; ring + 1 < rings.length; ring++) {
      for (let i = from; i < to; i++) {
        faces.push([corner(ring, i), corner(ring + 1, i), corner(ring + 1, i + 1), corner(ring, i + 1)]);
      }
    }
    charts.push({ faces });
  }
  return { points: rings.flat(), places: places?.flat(), charts };
}
