/*
 * Works on plain indexed triangles: picks some out, finds which hang together, and derives smooth
 * normals. Triangles are joined by shared vertex numbers, not by equal positions, so a doubled
 * vertex splits a surface into pieces and leaves a crease in its normals.
 */
import type { Point } from '../Figure.ts';

/** Triangles, counter-clockwise from outside. */
export interface Mesh {
  /** Three floats a vertex. */
  positions: Float32Array;
  indices: Uint32Array;
}

/** Only the given triangles, with the vertices that they use. */
export function pickTriangles({ positions, indices }: Mesh, triangles: Iterable<number>): Mesh {
  // Old vertex number to new one, in the order of first use: a first triangle of 9, 4, 6 becomes
  // 0, 1, 2.
  const renamed = new Map<number, number>();
  const kept: number[] = [];
  for (const t of triangles) {
    for (let c = 0; c < 3; c++) {
      const vertex = indices[3 * t + c];
      let name = renamed.get(vertex);
      // The size is read before the entry goes in, so names run from 0 without gaps.
      if (name === undefined) renamed.set(vertex, (name = renamed.size));
      kept.push(name);
    }
  }
  const used = new Float32Array(3 * renamed.size);
  for (const [vertex, name] of renamed) used.set(positions.subarray(3 * vertex, 3 * vertex + 3), 3 * name);
  return { positions: used, indices: Uint32Array.from(kept) };
}

export function pointAt(floats: Float32Array, vertex: number): Point {
  return [floats[3 * vertex], floats[3 * vertex + 1], floats[3 * vertex + 2]];
}

/** Numbers each triangle by the connected piece that it belongs to, the first piece being 0. */
export function connectedPieces(indices: Uint32Array, vertices: number): Uint32Array {
  // Each vertex starts as its own root; triangles then merge the trees of their corners.
  const parent = Uint32Array.from({ length: vertices }, (_, i) => i);
  const root = (vertex: number) => {
    // Each step also hangs the vertex on its grandparent, which keeps later searches short.
    while (parent[vertex] !== vertex) vertex = parent[vertex] = parent[parent[vertex]];
    return vertex;
  };
  for (let i = 0; i < indices.length; i += 3) {
    parent[root(indices[i + 1])] = root(indices[i]);
    parent[root(indices[i + 2])] = root(indices[i]);
  }
  const names = new Map<number, number>();
  return Uint32Array.from({ length: indices.length / 3 }, (_, t) => {
    const top = root(indices[3 * t]);
    // A root met for the first time gets the next number, so pieces are numbered by their first
    // triangle.
    const name = names.get(top) ?? names.size;
    names.set(top, name);
    return name;
  });
}

/** Smooth normals: larger triangles count for more. */
export function vertexNormals({ positions: p, indices }: Mesh): Float32Array {
  const normals = new Float32Array(p.length);
  for (let i = 0; i < indices.length; i += 3) {
    const [a, b, c] = [3 * indices[i], 3 * indices[i + 1], 3 * indices[i + 2]];
    const [ux, uy, uz] = [p[b] - p[a], p[b + 1] - p[a + 1], p[b + 2] - p[a + 2]];
    const [vx, vy, vz] = [p[c] - p[a], p[c + 1] - p[a + 1], p[c + 2] - p[a + 2]];
    // The cross product is twice as long as the triangle's area, so adding it up unscaled does the
    // weighting.
    const [nx, ny, nz] = [uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx];
    for (const vertex of [a, b, c]) {
      normals[vertex] += nx;
      normals[vertex + 1] += ny;
      normals[vertex + 2] += nz;
    }
  }
  for (let i = 0; i < normals.length; i += 3) {
    // A vertex without triangles, or with normals that cancel out, keeps a zero normal instead of
    // becoming NaN.
    const length = Math.hypot(normals[i], normals[i + 1], normals[i + 2]) || 1;
    for (let c = 0; c < 3; c++) normals[i + c] /= length;
  }
  return normals;
}
