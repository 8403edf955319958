import { lerp } from '../../../math/numbers.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';

type Point = readonly [x: number, y: number, z: number];

export interface FinRay {
  base: Point;
  tip: Point;
  /** Ways behind the snout of its base and its tip. */
  from: number;
  to: number;
  id: number;
}

export interface MembraneOptions {
  /** Parts of a ray's length. */
  steps: number;
  /** How deep the edge dips between the rays. */
  notch?: number;
}

/** A skin over rays, with two faces that look opposite ways. */
export function addFinMembrane(
  builder: FishMeshBuilder,
  part: number,
  rays: readonly FinRay[],
  { steps, notch = 0 }: MembraneOptions,
) {
  // Every other column lies between two rays.
  const columns = rays.flatMap((ray, k) => (k ? [between(rays[k - 1], ray), ray] : [ray]));
  for (const face of [0, 1]) {
    const grid = columns.map(({ base, tip, from, to, id }, column) => {
      const reach = column % 2 ? 1 - notch : 1;
      return Array.from({ length: steps + 1 }, (_, k) => {
        const s = (k / steps) * reach;
        const [x, y, z] = base.map((b, axis) => lerp(b, tip[axis], s));
        return builder.v(x, y, z, lerp(from, to, s), part, s, id);
      });
    });
    builder.rows(face ? grid.reverse() : grid);
  }
}

/** Which of `count` rays a level of detail keeps: evenly spread, with the first and the last. */
export function pickRays(count: number, most: number): number[] {
  if (count <= most) return Array.from({ length: count }, (_, k) => k);
  return Array.from({ length: most }, (_, k) => Math.round((k * (count - 1)) / (most - 1)));
}

function between(a: FinRay, b: FinRay): FinRay {
  const mean = (p: Point, q: Point): Point => [(p[0] + q[0]) / 2, (p[1] + q[1]) / 2, (p[2] + q[2]) / 2];
  return {
    base: mean(a.base, b.base),
    tip: mean(a.tip, b.tip),
    from: (a.from + b.from) / 2,
    to: (a.to + b.to) / 2,
    id: (a.id + b.id) / 2,
  };
}
