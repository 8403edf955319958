/*
 * Darkens the vertices of a mesh where its own surfaces or the sea floor crowd them.
 * `sortTriangles` first puts the triangles into a grid whose cell edge is the shading radius.
 * `bakeVertexAO` then asks `hiddenBy` about each vertex, which needs to visit only the cells next
 * to it, and scales the openness stored in `aData`. Positions, normals and `aData` must therefore
 * be complete beforehand. Baking twice would darken twice, because the result is multiplied in.
 */
import type { BufferGeometry } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { writeFaceNormal } from '../../../render/shapes/surfaceMath.ts';

export interface BakeOptions {
  /** How far the mesh shades itself (m). */
  radius: number;
  /**
   * Factor on the hidden share: 0.3 hidden at a strength of 1.2 leaves 0.64 open.
   */
  strength: number;
}

/** Floats of a triangle: centroid, unit normal, area. */
const STRIDE = 7;

/** The triangles of a mesh, sorted into cubes of one edge length. */
interface TriangleGrid {
  /** Grouped by cell; within a row of cells along x they lie side by side. */
  triangles: Float64Array;
  /** First triangle of each cell, and the end of the last. */
  starts: Uint32Array;
  /**
   * Cell coordinates of the lowest occupied cell, which may be negative; they are subtracted to
   * get places in the grid.
   */
  origin: readonly [number, number, number];
  /**
   * Number of cells along each axis.
   */
  size: readonly [number, number, number];
}

/** Multiplies the openness of every vertex by what the surfaces around it and the sea floor leave open. */
export function bakeVertexAO(geometry: BufferGeometry, { radius, strength }: BakeOptions) {
  const positions = geometry.attributes.position.array;
  const normals = geometry.attributes.normal.array;
  const data = geometry.attributes.aData.array;
  const grid = sortTriangles(positions, geometry.index?.array ?? [], radius);
  for (let vertex = 0; vertex < positions.length / 3; vertex++) {
    const at = 3 * vertex;
    const nx = normals[at];
    const ny = normals[at + 1];
    const nz = normals[at + 2];
    const y = positions[at + 1];
    // Raises the sample point off its surface, so that flat neighbours in the same plane fall
    // behind it and do not count.
    const lift = 0.02 * radius;
    let hidden = hiddenBy(
      grid,
      radius,
      positions[at] + nx * lift,
      y + ny * lift,
      positions[at + 2] + nz * lift,
      nx,
      ny,
      nz,
    );
    // The floor hides more of what faces down and lies low, and fades with height. Near y = 0 a
    // vertical wall gets about 0.21 and an underside up to 0.69; from `ny` = 0.4375 up the term is
    // zero.
    if (ny < 0.9) {
      hidden += Math.max(0, 0.35 - 0.8 * ny) * Math.exp(-Math.max(y, 0.002) / (0.6 * radius)) * 0.6;
    }
    // Openness is the second of the four floats. The lower bound keeps deep hollows from going
    // fully black.
    data[4 * vertex + 1] *= clamp(1 - hidden * strength, 0.05, 1);
  }
}

/** How much of the hemisphere over a point the triangles near it cover. */
function hiddenBy(
  { triangles, starts, origin, size }: TriangleGrid,
  radius: number,
  x: number,
  y: number,
  z: number,
  nx: number,
  ny: number,
  nz: number,
): number {
  const reach = radius * radius;
  const cellX = Math.floor(x / radius) - origin[0];
  const cellY = Math.floor(y / radius) - origin[1];
  const cellZ = Math.floor(z / radius) - origin[2];
  // One cell to each side is enough, because a cell is as long as the radius. The bounds are cut
  // to the grid, as a raised point may lie outside it.
  const firstX = Math.max(0, cellX - 1);
  const lastX = Math.min(size[0] - 1, cellX + 1);
  if (firstX > lastX) return 0;
  let hidden = 0;
  for (let cz = Math.max(0, cellZ - 1); cz <= Math.min(size[2] - 1, cellZ + 1); cz++) {
    for (let cy = Math.max(0, cellY - 1); cy <= Math.min(size[1] - 1, cellY + 1); cy++) {
      const row = (cz * size[1] + cy) * size[0];
      // Cells along x are neighbours in `starts`, so up to three of them are read as one run; the
      // start of the next cell is its end.
      const end = starts[row + lastX + 1] * STRIDE;
      for (let k = starts[row + firstX] * STRIDE; k < end; k += STRIDE) {
        const dx = triangles[k] - x;
        const dy = triangles[k + 1] - y;
        const dz = triangles[k + 2] - z;
        const squared = dx * dx + dy * dy + dz * dz;
        // Skips what is out of reach, and centroids so close that the distance could not be
        // divided by.
        if (squared > reach || squared < 1e-10) continue;
        const facing = dx * nx + dy * ny + dz * nz;
        if (facing <= 0) continue;
        const distance = Math.sqrt(squared);
        const cosV = facing / distance;
        if (cosV <= 0.05) continue;
        // Cosine between the triangle's normal and the line of sight. Either side of a triangle
        // hides, hence the absolute value.
        const turned =
          Math.abs(dx * triangles[k + 3] + dy * triangles[k + 4] + dz * triangles[k + 5]) / distance;
        const area = triangles[k + 6];
        // Approximates the share covered and stays below 1 however near the triangle is; an area
        // of π · distance² gives one half.
        const solidAngle = area / (Math.PI * squared + area);
        // An edge-on triangle still counts a quarter, and the full weight is reached at `turned` =
        // 0.1875. The last factor falls to zero at the radius, so that triangles do not drop out
        // abruptly.
        hidden += cosV * Math.min(1, 4 * turned + 0.25) * solidAngle * (1 - squared / reach);
      }
    }
  }
  return hidden;
}

/**
 * A counting sort in two passes: the first finds cells and bounds, the second places each triangle
 * in its cell's run. A triangle belongs to the cell of its centroid alone, whatever its size.
 */
function sortTriangles(positions: ArrayLike<number>, indices: ArrayLike<number>, edge: number): TriangleGrid {
  const count = indices.length / 3;
  const centroids = new Float64Array(3 * count);
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  for (let k = 0; k < count; k++) {
    for (let axis = 0; axis < 3; axis++) {
      const middle =
        (positions[3 * indices[3 * k] + axis] +
          positions[3 * indices[3 * k + 1] + axis] +
          positions[3 * indices[3 * k + 2] + axis]) /
        3;
      centroids[3 * k + axis] = middle;
      const cell = Math.floor(middle / edge);
      low[axis] = Math.min(low[axis], cell);
      high[axis] = Math.max(high[axis], cell);
    }
  }
  const size = [high[0] - low[0] + 1, high[1] - low[1] + 1, high[2] - low[2] + 1] as const;
  const cells = new Uint32Array(count);
  const starts = new Uint32Array(size[0] * size[1] * size[2] + 1);
  for (let k = 0; k < count; k++) {
    const cx = Math.floor(centroids[3 * k] / edge) - low[0];
    const cy = Math.floor(centroids[3 * k + 1] / edge) - low[1];
    const cz = Math.floor(centroids[3 * k + 2] / edge) - low[2];
    cells[k] = (cz * size[1] + cy) * size[0] + cx;
    // Counted one place further on, so that the running sum turns counts into starts: 2, 0 and 3
    // triangles become 0, 2, 2, 5.
    starts[cells[k] + 1]++;
  }
  for (let cell = 1; cell < starts.length; cell++) starts[cell] += starts[cell - 1];
  // A copy serves as write positions, which move on with each triangle, while `starts` must stay
  // as it is for the lookups.
  const next = starts.slice();
  const triangles = new Float64Array(STRIDE * count);
  for (let k = 0; k < count; k++) {
    const at = STRIDE * next[cells[k]]++;
    triangles[at] = centroids[3 * k];
    triangles[at + 1] = centroids[3 * k + 1];
    triangles[at + 2] = centroids[3 * k + 2];
    writeFacing(
      positions,
      3 * indices[3 * k],
      3 * indices[3 * k + 1],
      3 * indices[3 * k + 2],
      triangles,
      at + 3,
    );
  }
  return { triangles, starts, origin: [low[0], low[1], low[2]], size };
}

/** Unit normal and area of a triangle, whose corners are given by their first coordinate's place. */
function writeFacing(
  positions: ArrayLike<number>,
  a: number,
  b: number,
  c: number,
  out: Float64Array,
  at: number,
) {
  writeFaceNormal(positions, a, b, c, out, at);
  // The length of the face normal is twice the area. A triangle without area gets a tiny length
  // instead of zero, which avoids NaN in the division.
  const length = Math.sqrt(out[at] ** 2 + out[at + 1] ** 2 + out[at + 2] ** 2) || 1e-9;
  for (let axis = 0; axis < 3; axis++) out[at + axis] /= length;
  out[at + 3] = length / 2;
}
