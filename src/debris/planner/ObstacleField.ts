import { clamp } from '../../math/numbers.ts';
import { CellMap } from '../../terrain/CellMap.ts';

interface Shape {
  /** Metres from its edge, negative inside. */
  distance(x: number, z: number): number;
  /** Metres that are kept free around it. */
  pad: number;
  tag: string;
}

/** Farther than this nothing is seen. */
export const HORIZON = 2.5;

/** What clutter keeps away from: how far is it to the nearest of walls, walks and trunks? */
export class ObstacleField {
  private readonly _shapes = new CellMap<Shape>(4);

  /** A turned rectangle with the given half sides. */
  box(x: number, z: number, hx: number, hz: number, yaw: number, pad = 0, tag = '') {
    const cos = Math.cos(yaw);
    const sin = Math.sin(yaw);
    const distance = (px: number, pz: number) => {
      const dx = px - x;
      const dz = pz - z;
      const a = Math.abs(dx * cos - dz * sin) - hx;
      const b = Math.abs(dx * sin + dz * cos) - hz;
      return Math.hypot(Math.max(a, 0), Math.max(b, 0)) + Math.min(Math.max(a, b), 0);
    };
    const reach = Math.hypot(hx, hz);
    this._add({ distance, pad, tag }, x - reach, z - reach, x + reach, z + reach);
  }

  circle(x: number, z: number, r: number, pad = 0, tag = '') {
    this.capsule(x, z, x, z, r, pad, tag);
  }

  /** Everything within `r` of the way from a to b. */
  capsule(ax: number, az: number, bx: number, bz: number, r: number, pad = 0, tag = '') {
    const dx = bx - ax;
    const dz = bz - az;
    const length2 = dx * dx + dz * dz || 1;
    const distance = (x: number, z: number) => {
      const t = clamp(((x - ax) * dx + (z - az) * dz) / length2, 0, 1);
      return Math.hypot(x - ax - t * dx, z - az - t * dz) - r;
    };
    this._add(
      { distance, pad, tag },
      Math.min(ax, bx) - r,
      Math.min(az, bz) - r,
      Math.max(ax, bx) + r,
      Math.max(az, bz) + r,
    );
  }

  /** Metres to the nearest obstacle, negative in it, and never more than the horizon. */
  dist(x: number, z: number, ignore?: (tag: string) => boolean): number {
    let nearest = HORIZON;
    for (const shape of this._shapes.near(x, z)) {
      if (!ignore?.(shape.tag)) nearest = Math.min(nearest, shape.distance(x, z) - shape.pad);
    }
    return nearest;
  }

  /** Lists the shape wherever it could be nearest. */
  private _add(shape: Shape, minX: number, minZ: number, maxX: number, maxZ: number) {
    const reach = shape.pad + HORIZON;
    this._shapes.add(shape, minX - reach, minZ - reach, maxX + reach, maxZ + reach);
  }
}
