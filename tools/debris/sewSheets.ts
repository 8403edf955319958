/*
 * Turns the sheets of a model into one indexed mesh with normals and texture coordinates. The
 * points are moved and scaled in place first, since normals, measures and rays all depend on the
 * final shape. Rays are cast only when every net is in place, because they run against the
 * triangles of all nets together. The nets are handed on with the mesh, for painting the maps.
 */
import { Vector3 } from 'three';
import type { Triple } from '../props/PropModel.ts';
import { bounds } from '../props/PropModel.ts';
import { Rays } from '../props/Rays.ts';
import { Net } from './Net.ts';
import type { Sheet } from './Sheet.ts';

/** Texels a side of a model's maps. */
export const MAP_SIDE = 1024;

export interface Skin {
  nets: Net[];
  positions: Float32Array;
  normals: Float32Array;
  uvs: Float32Array;
  indices: Uint32Array;
}

/** Bends all sheets of a model, brings it to its size, and joins them to one skin. */
export function sewSheets(sheets: readonly Sheet[], size: Triple): Skin {
  const nets = sheets.map(sheet => new Net(sheet));
  const triangles = nets.map(net => net.triangles());
  // Only knots that a triangle uses count for the bounds; the others are moved along but cannot
  // make the model smaller.
  const shown = nets.flatMap((net, i) => [...new Set(triangles[i])].map(knot => net.points[knot]));
  const [min, max] = bounds(shown);
  const middle = min.clone().add(max).multiplyScalar(0.5);
  // Each axis has its own factor: an extent of 2 brought to a size of 1 gives 0.5. `max` is
  // overwritten here, so `middle` has to be taken before.
  const scale = new Vector3(...size).divide(max.sub(min));
  for (const point of nets.flatMap(net => net.points)) point.sub(middle).multiply(scale);

  nets.forEach((net, i) => {
    smooth(net, triangles[i]);
    net.measure();
  });
  const corners = nets.flatMap((net, i) => triangles[i].flatMap(knot => net.points[knot].toArray()));
  const rays = new Rays(Float64Array.from(corners));
  for (const net of nets) net.look(rays, size[0]);

  // Knots count from 0 in each net. After a net of 100 points, knot 3 of the next becomes 103.
  let first = 0;
  const indices = nets.flatMap((net, i) => {
    const own = triangles[i].map(knot => first + knot);
    first += net.points.length;
    return own;
  });
  return {
    nets,
    positions: Float32Array.from(nets.flatMap(net => net.points.flatMap(point => point.toArray()))),
    normals: Float32Array.from(nets.flatMap(net => net.normals.flatMap(normal => normal.toArray()))),
    uvs: Float32Array.from(nets.flatMap(uvOf)),
    indices: Uint32Array.from(indices),
  };
}

/** Normals, alike for knots in one place: where a tube closes, and where it ends in a point. */
function smooth(net: Net, triangles: readonly number[]) {
  // Six decimals make places equal that differ only by rounding.
  const keys = net.points.map(point =>
    point
      .toArray()
      .map(value => value.toFixed(6))
      .join(),
  );
  const sums = new Map<string, Vector3>();
  for (const key of keys) sums.set(key, new Vector3());
  for (let i = 0; i < triangles.length; i += 3) {
    const [a, b, c] = triangles.slice(i, i + 3).map(knot => net.points[knot]);
    // Left at its full length, which is twice the triangle's area, so that large triangles weigh
    // more in the sum.
    const normal = b.clone().sub(a).cross(c.clone().sub(a));
    for (let k = i; k < i + 3; k++) sums.get(keys[triangles[k]])?.add(normal);
  }
  keys.forEach((key, knot) => {
    const sum = sums.get(key);
    if (sum) net.normals[knot].copy(sum).normalize();
  });
}

/**
 * Knots lie row by row. The last column falls on the area's far border: with left 8 and width 1008
 * it lands at 1016 / 1024. Both counts must be at least 2, or the division is by 0.
 */
function uvOf({ columns, rows, points, sheet }: Net): number[] {
  const [left, top, width, height] = sheet.area;
  return points.flatMap((_, knot) => [
    (left + (width * (knot % columns)) / (columns - 1)) / MAP_SIDE,
    (top + (height * Math.floor(knot / columns)) / (rows - 1)) / MAP_SIDE,
  ]);
}
