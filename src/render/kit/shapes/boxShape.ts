import { cachedShape, END_FACE_U, type MeshData, meshData } from './MeshData.ts';

/** Signs of the four corners of a face over its two axes. */
const CORNERS = [
  [-1, -1],
  [1, -1],
  [1, 1],
  [-1, 1],
] as const;

/**
 * A box about the origin. u runs along `grain` (0 x, 1 y, 2 z; −1 takes the longest side). The bits of `skip` leave
 * faces out: 1 +x, 2 −x, 4 +y, 8 −y, 16 +z, 32 −z.
 */
export function boxShape(w: number, h: number, d: number, grain = -1, skip = 0): MeshData {
  const key = `b${w.toFixed(4)},${h.toFixed(4)},${d.toFixed(4)},${grain},${skip}`;
  return cachedShape(key, () => buildBox([w, h, d], grain < 0 ? longestAxis(w, h, d) : grain, skip));
}

function longestAxis(w: number, h: number, d: number): number {
  if (w >= h && w >= d) return 0;
  return h >= d ? 1 : 2;
}

function buildBox(size: readonly number[], grain: number, skip: number): MeshData {
  const p: number[] = [];
  const n: number[] = [];
  const uv: number[] = [];
  const idx: number[] = [];
  for (let face = 0; face < 6; face++) {
    if (skip & (1 << face)) continue;
    const axis = face >> 1;
    const sign = face & 1 ? -1 : 1;
    const first = (axis + 1) % 3;
    const second = (axis + 2) % 3;
    const [along, across] = second === grain ? [second, first] : [first, second];
    const start = p.length / 3;
    for (const [a, b] of CORNERS) {
      const corner = [0, 0, 0];
      corner[axis] = (sign * size[axis]) / 2;
      corner[first] = (a * size[first]) / 2;
      corner[second] = (b * size[second]) / 2;
      p.push(...corner);
      const normal = [0, 0, 0];
      normal[axis] = sign;
      n.push(...normal);
      const u = corner[along] + size[along] / 2;
      uv.push(axis === grain ? u + END_FACE_U : u, corner[across] + size[across] / 2);
    }
    const order = sign > 0 ? [0, 1, 2, 0, 2, 3] : [0, 2, 1, 0, 3, 2];
    idx.push(...order.map(corner => start + corner));
  }
  return meshData(p, n, uv, idx);
}
