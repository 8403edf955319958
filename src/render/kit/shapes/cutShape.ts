import { lerp } from '../../../math/numbers.ts';
import { type MeshData, meshData } from './MeshData.ts';

/** One vertex: position, normal, texture coordinates. */
type Corner = readonly number[];

/**
 * Parts a shape at a height, for a clean edge between two paints. The lower piece comes first; nothing closes the
 * cut, as the two belong together.
 */
export function cutShape(mesh: MeshData, height: number): [below: MeshData, above: MeshData] {
  const corner = (index: number): Corner => [
    ...mesh.p.subarray(index * 3, index * 3 + 3),
    ...mesh.n.subarray(index * 3, index * 3 + 3),
    ...mesh.uv.subarray(index * 2, index * 2 + 2),
  ];
  const below: Corner[] = [];
  const above: Corner[] = [];
  for (let k = 0; k < mesh.idx.length; k += 3) {
    const triangle = [0, 1, 2].map(i => corner(mesh.idx[k + i]));
    below.push(...clip(triangle, height, -1));
    above.push(...clip(triangle, height, 1));
  }
  return [unindexed(below), unindexed(above)];
}

/** The triangles of what is left of one on a side of the cut. */
function clip(triangle: Corner[], height: number, side: 1 | -1): Corner[] {
  const kept: Corner[] = [];
  triangle.forEach((from, k) => {
    const to = triangle[(k + 1) % 3];
    const a = (from[1] - height) * side;
    const b = (to[1] - height) * side;
    if (a >= 0) kept.push(from);
    if (a * b < 0) kept.push(from.map((value, i) => lerp(value, to[i], a / (a - b))));
  });
  // A face that lies in the cut belongs to the upper piece alone.
  if (kept.length < 3 || (side < 0 && kept.every(point => point[1] === height))) return [];
  return kept.length === 3 ? kept : [kept[0], kept[1], kept[2], kept[0], kept[2], kept[3]];
}

function unindexed(corners: Corner[]): MeshData {
  return meshData(
    corners.flatMap(corner => corner.slice(0, 3)),
    corners.flatMap(corner => {
      const [x, y, z] = corner.slice(3, 6);
      const length = Math.hypot(x, y, z) || 1;
      return [x / length, y / length, z / length];
    }),
    corners.flatMap(corner => corner.slice(6)),
    corners.map((_, k) => k),
  );
}
