import type { SkinMesh } from './SkinMesh.ts';

/** How far apart vertices may lie and still be felt as one smooth surface (m). */
const SPACING = 0.05;

export interface Touch {
  /** Metres above the surface, negative within it. */
  over: number;
  /** Which way the surface faces there. */
  normal: [x: number, y: number, z: number];
}

/** Tells how far points lie from a mesh, up to a reach. */
export class FeltSurface {
  private readonly cells = new Map<number, number[]>();

  constructor(
    private readonly mesh: SkinMesh,
    private readonly reach: number,
  ) {
    const { positions: p } = mesh;
    for (let vertex = 0; 3 * vertex < p.length; vertex++) {
      const key = this.cellAt(p[3 * vertex], p[3 * vertex + 1], p[3 * vertex + 2]);
      const cell = this.cells.get(key);
      if (cell) cell.push(vertex);
      else this.cells.set(key, [vertex]);
    }
  }

  /** The surface's vertices count by how near they are, so that it feels smooth between them. */
  touch(x: number, y: number, z: number): Touch | undefined {
    const near = this.verticesNear(x, y, z);
    const { positions: p, normals: n } = this.mesh;
    const distances = near.map(
      vertex => (x - p[3 * vertex]) ** 2 + (y - p[3 * vertex + 1]) ** 2 + (z - p[3 * vertex + 2]) ** 2,
    );
    const nearest = distances.reduce((least, distance) => Math.min(least, distance), Infinity);
    if (nearest > this.reach ** 2) return undefined;
    let [total, px, py, pz, nx, ny, nz] = [0, 0, 0, 0, 0, 0, 0];
    for (let i = 0; i < near.length; i++) {
      const farther = (distances[i] - nearest) / (2 * SPACING ** 2);
      if (farther > 7) continue;
      const weight = Math.exp(-farther);
      const vertex = 3 * near[i];
      total += weight;
      px += weight * p[vertex];
      py += weight * p[vertex + 1];
      pz += weight * p[vertex + 2];
      nx += weight * n[vertex];
      ny += weight * n[vertex + 1];
      nz += weight * n[vertex + 2];
    }
    const length = Math.hypot(nx, ny, nz) || 1;
    [nx, ny, nz] = [nx / length, ny / length, nz / length];
    const [dx, dy, dz] = [x - px / total, y - py / total, z - pz / total];
    const rise = dx * nx + dy * ny + dz * nz;
    const aside = Math.sqrt(Math.max(0, dx * dx + dy * dy + dz * dz - rise * rise));
    const over = Math.sign(rise) * Math.hypot(rise, Math.max(0, aside - SPACING));
    return { over, normal: [nx, ny, nz] };
  }

  private verticesNear(x: number, y: number, z: number): number[] {
    const near: number[] = [];
    for (const dx of [-this.reach, 0, this.reach]) {
      for (const dy of [-this.reach, 0, this.reach]) {
        for (const dz of [-this.reach, 0, this.reach]) {
          for (const vertex of this.cells.get(this.cellAt(x + dx, y + dy, z + dz)) ?? []) near.push(vertex);
        }
      }
    }
    return near;
  }

  private cellAt(x: number, y: number, z: number): number {
    const [i, j, k] = [x, y, z].map(value => 500 + Math.floor(value / this.reach));
    return i + 1000 * (j + 1000 * k);
  }
}
