/*
 * Keeps a grid of the highest solid surface stamped into each cell and lays it over the terrain's
 * own height. `stamp` moves a mesh's vertices into world space in shared scratch arrays, from
 * which `_raise` fills the grid triangle by triangle. Heights only rise, so the order of stamps
 * does not change the final grid, but a query sees only what was stamped before it.
 */
import type { BufferGeometry, Vector3 } from 'three';
import type { ReefItem } from './ReefItem.ts';
import { BAY_ZONE, REEF_ZONE } from './reefZones.ts';

/** Metres of a cell. */
const CELL = 0.25;
const X0 = REEF_ZONE.x0;
const Z0 = Math.min(REEF_ZONE.z0, BAY_ZONE.z0);
const WIDTH = Math.ceil((Math.max(REEF_ZONE.x1, BAY_ZONE.x1) - X0) / CELL);
const HEIGHT = Math.ceil((REEF_ZONE.z1 - Z0) / CELL);
/** Vertices that a stamped mesh may have. */
const ROOM = 8192;

/** The sea floor with the solid reef on it. */
export class ReefFloor {
  /**
   * −Infinity loses every `Math.max`, so an empty cell leaves the terrain height as it is.
   */
  private readonly _heights = new Float32Array(WIDTH * HEIGHT).fill(-Infinity);
  /**
   * World positions of the mesh being stamped, overwritten by the next stamp.
   */
  private readonly _x = new Float32Array(ROOM);
  private readonly _y = new Float32Array(ROOM);
  private readonly _z = new Float32Array(ROOM);

  constructor(private readonly _heightAt: (x: number, z: number) => number) {}

  /** Top of the solid reef, −Infinity where there is none. */
  structureAt(x: number, z: number): number {
    const column = Math.floor((x - X0) / CELL);
    const row = Math.floor((z - Z0) / CELL);
    if (column < 0 || row < 0 || column >= WIDTH || row >= HEIGHT) return -Infinity;
    return this._heights[row * WIDTH + column];
  }

  heightAt(x: number, z: number): number {
    return Math.max(this._heightAt(x, z), this.structureAt(x, z));
  }

  groundNormal(x: number, z: number, out: Vector3): Vector3 {
    const dx = this.heightAt(x + 0.35, z) - this.heightAt(x - 0.35, z);
    const dz = this.heightAt(x, z + 0.35) - this.heightAt(x, z - 0.35);
    // The samples lie 0.7 apart, which is why 0.7 stands for the upward part: a rise of 0.7
    // between them tilts the normal by 45 degrees.
    return out.set(-dx, 0.7, -dz).normalize();
  }

  /** Raises the floor to an item's surface, warped as the shader will warp it. */
  stamp(geometry: BufferGeometry, item: ReefItem) {
    const positions = geometry.attributes.position.array;
    const data = geometry.attributes.aData.array;
    const { s, sx, sy, sz, q, seed, flex } = item;
    // Only a negative `flex` warps; a positive one means sway, which the floor ignores.
    const warp = flex < 0 ? -flex * s : 0;
    for (let k = 0; k < positions.length / 3; k++) {
      const px = positions[3 * k];
      const py = positions[3 * k + 1];
      const pz = positions[3 * k + 2];
      let x = px * s * sx;
      let y = py * s * sy;
      let z = pz * s * sz;
      if (warp > 0) {
        // Uses the unscaled position, so the pattern of the warp grows with the item, while `seed`
        // shifts it from one item to the next.
        const kx = px * 3.1 + seed * 17;
        const ky = py * 3.1 + seed * 17;
        const kz = pz * 3.1 + seed * 17;
        const w = warp * (0.8 * data[4 * k] + 0.2);
        x += Math.sin(1.7 * ky + kz) * w;
        y += 0.6 * Math.sin(1.3 * kz + 1.1 * kx) * w;
        z += Math.sin(1.9 * kx + 0.7 * ky) * w;
      }
      // Rotates by the quaternion, which must have unit length: t = 2 q × v, then v + w t + q × t,
      // and last the item's place is added.
      const tx = 2 * (q.y * z - q.z * y);
      const ty = 2 * (q.z * x - q.x * z);
      const tz = 2 * (q.x * y - q.y * x);
      this._x[k] = x + q.w * tx + q.y * tz - q.z * ty + item.x;
      this._y[k] = y + q.w * ty + q.z * tx - q.x * tz + item.y;
      this._z[k] = z + q.w * tz + q.x * ty - q.y * tx + item.z;
    }
    const indices = geometry.index?.array ?? [];
    for (let k = 0; k < indices.length; k += 3) this._raise(indices[k], indices[k + 1], indices[k + 2]);
  }

  /** Raises the cells whose middle lies under a triangle of the stamped mesh. */
  private _raise(a: number, b: number, c: number) {
    const { _x, _y, _z, _heights } = this;
    const ax = _x[a];
    const az = _z[a];
    const bx = _x[b] - ax;
    const bz = _z[b] - az;
    const cx = _x[c] - ax;
    const cz = _z[c] - az;
    // Twice the signed area seen from above. Triangles on edge cover no cell and would divide by
    // nearly zero; the sign cancels below, so either winding works.
    const area = bx * cz - cx * bz;
    if (Math.abs(area) < 1e-9) return;
    // Cell i has its middle at (i + 0.5) * `CELL`. A triangle from 0.3 to 0.9 past `X0` thus gets
    // cells 1 to 3, with middles at 0.375, 0.625 and 0.875.
    const i0 = Math.max(0, Math.ceil((ax + Math.min(0, bx, cx) - X0) / CELL - 0.5));
    const i1 = Math.min(WIDTH - 1, Math.floor((ax + Math.max(0, bx, cx) - X0) / CELL - 0.5));
    const j0 = Math.max(0, Math.ceil((az + Math.min(0, bz, cz) - Z0) / CELL - 0.5));
    const j1 = Math.min(HEIGHT - 1, Math.floor((az + Math.max(0, bz, cz) - Z0) / CELL - 0.5));
    for (let j = j0; j <= j1; j++) {
      const dz = Z0 + (j + 0.5) * CELL - az;
      for (let i = i0; i <= i1; i++) {
        const dx = X0 + (i + 0.5) * CELL - ax;
        const wb = (dx * cz - cx * dz) / area;
        const wc = (bx * dz - dx * bz) / area;
        const wa = 1 - wb - wc;
        // The slack keeps rounding from leaving a gap where a middle falls on the edge between two
        // triangles.
        if (wa < -1e-4 || wb < -1e-4 || wc < -1e-4) continue;
        const height = wa * _y[a] + wb * _y[b] + wc * _y[c];
        const at = j * WIDTH + i;
        if (height > _heights[at]) _heights[at] = height;
      }
    }
  }
}
