/*
 * Skins a row of rings with quads and closes the ends with flat lids. Point `k` of ring `i` gets
 * index `i * around + k` in the flattened list, and faces and lids both rely on that order.
 * Running sums of the distances between points supply the strip's texture coordinates.
 */
import { Vector3 } from 'three';
import type { Chart, Corner, Shape } from '../Shape.ts';
import { runningSums } from './runningSums.ts';

export interface LoftOptions {
  places?: Vector3[][];
  /** The last ring joins the first one. */
  closed?: boolean;
  /** No lids on its ends. */
  open?: boolean;
}

/** A skin over rings of equally many points, one strip and two lids. */
export function loft(rings: Vector3[][], options: LoftOptions = {}): Shape {
  const around = rings[0].length;
  const { closed = false, open = closed } = options;
  // Each band is as wide as its widest place on any ring, so its `v` stays the same along the
  // whole strip.
  const bands = runningSums(
    rings[0].map((_, k) => Math.max(...rings.map(ring => ring[k].distanceTo(ring[(k + 1) % around])))),
  );
  // Four rings give three gaps and four sums; closed, the gap back to the first ring is added,
  // which makes five sums and four rows of faces.
  const along = runningSums(
    rings.slice(0, closed ? undefined : -1).map((ring, i) => {
      const next = rings[(i + 1) % rings.length];
      return ring.reduce((sum, point, k) => sum + point.distanceTo(next[k]), 0) / around;
    }),
  );
  const faces: Corner[][] = [];
  const corner = (ring: number, k: number) => ({
    point: (ring % rings.length) * around + (k % around),
    u: along[ring],
    v: bands[k],
  });
  for (let i = 0; i + 1 < along.length; i++) {
    for (let k = 0; k < around; k++) {
      faces.push([corner(i, k), corner(i, k + 1), corner(i + 1, k + 1), corner(i + 1, k)]);
    }
  }
  const charts: Chart[] = [{ faces, bands }];
  if (!open) {
    const last = (rings.length - 1) * around;
    // Reversed, since this end faces the other way; the indices are attached before that and so
    // still name the right points.
    charts.push(lid(rings[0].map((point, k) => ({ point, index: k })).reverse()));
    charts.push(lid(rings[rings.length - 1].map((point, k) => ({ point, index: last + k }))));
  }
  return { points: rings.flat(), places: options.places?.flat(), charts };
}

/** A flat face over a closed outline, counterclockwise from outside. */
export function lid(outline: { point: Vector3; index: number }[]): Chart {
  // The cross products add up to a vector along the face's normal, whose direction follows the
  // order of the outline.
  const normal = new Vector3();
  outline.forEach(({ point }, k) => {
    normal.add(new Vector3().crossVectors(point, outline[(k + 1) % outline.length].point));
  });
  normal.normalize();
  const right = new Vector3();
  outline.forEach(({ point }, k) => {
    const side = new Vector3().subVectors(outline[(k + 1) % outline.length].point, point);
    if (side.lengthSq() > right.lengthSq()) right.copy(side);
  });
  right.addScaledVector(normal, -right.dot(normal)).normalize();
  const up = new Vector3().crossVectors(normal, right);
  return {
    faces: [outline.map(({ point, index }) => ({ point: index, u: point.dot(right), v: point.dot(up) }))],
  };
}
