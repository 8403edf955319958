import type { Vector3 } from 'three';
import { clamp } from '../math/numbers.ts';
import { CellMap } from './CellMap.ts';

/** An oriented box: wall, deck, step or prop. */
export interface ColliderBox {
  center: Vector3;
  /** Half extents along the box's own axes. */
  half: Vector3;
  rotY: number;
  cos: number;
  sin: number;
  /** The top can be stood on. */
  walkable: boolean;
  /** Blocks movement sideways. */
  solid: boolean;
  tag: string;
  top: number;
  bottom: number;
  /** Horizontal bounding radius. */
  radius: number;
}

/** An upright pile, post, barrel or boulder. */
export interface ColliderCylinder {
  x: number;
  z: number;
  radius: number;
  yMin: number;
  yMax: number;
  tag: string;
}

interface BoxOptions {
  walkable?: boolean;
  solid?: boolean;
  tag?: string;
}

/** Side of the squares in which the shapes near a capsule are looked up (m). */
const MAP_CELL = 8;

/** The world's static shapes. Filled while the game starts, only read afterwards. */
export class Colliders {
  readonly boxes: ColliderBox[] = [];
  readonly cylinders: ColliderCylinder[] = [];
  /** Where capsules touch the solid shapes; mapped anew when there are others, or a wider capsule comes. */
  private readonly _touchedBoxes = new CellMap<ColliderBox>(MAP_CELL);
  private readonly _touchedCylinders = new CellMap<ColliderCylinder>(MAP_CELL);
  private _mapped = 0;
  private _widest = 0;

  addBox(
    center: Vector3,
    half: Vector3,
    rotY = 0,
    { walkable = false, solid = true, tag = '' }: BoxOptions = {},
  ): ColliderBox {
    const box: ColliderBox = {
      center: center.clone(),
      half: half.clone(),
      rotY,
      cos: Math.cos(rotY),
      sin: Math.sin(rotY),
      walkable,
      solid,
      tag,
      top: center.y + half.y,
      bottom: center.y - half.y,
      radius: Math.sqrt(half.x * half.x + half.z * half.z),
    };
    this.boxes.push(box);
    return box;
  }

  removeBoxes(tag: string) {
    for (let i = this.boxes.length - 1; i >= 0; i--) if (this.boxes[i].tag === tag) this.boxes.splice(i, 1);
    this._mapped = -1;
  }

  addCylinder(
    x: number,
    z: number,
    radius: number,
    yMin: number,
    yMax: number,
    { tag = '' }: { tag?: string } = {},
  ): ColliderCylinder {
    const cylinder = { x, z, radius, yMin, yMax, tag };
    this.cylinders.push(cylinder);
    return cylinder;
  }

  /** Top of the highest walkable box under a point that is no higher than `maxY`, or −∞. */
  groundHeightAt(x: number, z: number, maxY: number, pad = 0): number {
    let best = Number.NEGATIVE_INFINITY;
    for (const box of this.boxes) {
      if (!box.walkable || box.top > maxY) continue;
      const dx = x - box.center.x;
      const dz = z - box.center.z;
      const reach = box.radius + pad + 0.01;
      if (Math.abs(dx) > reach || Math.abs(dz) > reach) continue;
      const lx = dx * box.cos - dz * box.sin;
      const lz = dx * box.sin + dz * box.cos;
      if (Math.abs(lx) <= box.half.x + pad && Math.abs(lz) <= box.half.z + pad) {
        best = Math.max(best, box.top);
      }
    }
    return best;
  }

  /**
   * Pushes an upright capsule, its feet at `position`, out of every shape that it cannot step onto. Only x and z
   * move. One pass: where shapes overlap, the next frame's call finishes the way out.
   */
  resolveCapsule(position: Vector3, radius: number, height: number, stepHeight = 0.35): boolean {
    if (this._mapped !== this.boxes.length + this.cylinders.length || radius > this._widest)
      this._map(radius);
    const { x, z } = position;
    const head = position.y + height;
    const step = position.y + stepHeight;
    let pushed = false;
    for (const box of this._touchedBoxes.near(x, z)) {
      if (head < box.bottom || step > box.top) continue;
      if (pushOutOfBox(position, radius, box)) pushed = true;
    }
    for (const cylinder of this._touchedCylinders.near(x, z)) {
      if (head < cylinder.yMin || step > cylinder.yMax) continue;
      const dx = position.x - cylinder.x;
      const dz = position.z - cylinder.z;
      const reach = cylinder.radius + radius;
      const d2 = dx * dx + dz * dz;
      if (d2 >= reach * reach) continue;
      const scale = reach / (Math.sqrt(d2) || 1e-4);
      position.x = cylinder.x + dx * scale;
      position.z = cylinder.z + dz * scale;
      pushed = true;
    }
    return pushed;
  }

  private _map(radius: number) {
    const { boxes, cylinders, _touchedBoxes: touchedBoxes, _touchedCylinders: touchedCylinders } = this;
    this._mapped = boxes.length + cylinders.length;
    this._widest = Math.max(this._widest, radius);
    touchedBoxes.clear();
    touchedCylinders.clear();
    for (const box of boxes) {
      const { x, z } = box.center;
      const reach = box.radius + this._widest;
      if (box.solid) touchedBoxes.add(box, x - reach, z - reach, x + reach, z + reach);
    }
    for (const cylinder of cylinders) {
      const { x, z } = cylinder;
      const reach = cylinder.radius + this._widest;
      touchedCylinders.add(cylinder, x - reach, z - reach, x + reach, z + reach);
    }
  }
}

function pushOutOfBox(position: Vector3, radius: number, box: ColliderBox): boolean {
  const dx = position.x - box.center.x;
  const dz = position.z - box.center.z;
  const reach = box.radius + radius;
  if (Math.abs(dx) > reach || Math.abs(dz) > reach) return false;
  const lx = dx * box.cos - dz * box.sin;
  const lz = dx * box.sin + dz * box.cos;
  const ox = lx - clamp(lx, -box.half.x, box.half.x);
  const oz = lz - clamp(lz, -box.half.z, box.half.z);
  const d2 = ox * ox + oz * oz;
  if (d2 >= radius * radius) return false;

  let pushX = 0;
  let pushZ = 0;
  if (d2 > 1e-8) {
    const d = Math.sqrt(d2);
    pushX = (ox / d) * (radius - d);
    pushZ = (oz / d) * (radius - d);
  } else {
    // The centre is inside: leave through the nearer side.
    const ex = box.half.x - Math.abs(lx);
    const ez = box.half.z - Math.abs(lz);
    if (ex < ez) pushX = (lx < 0 ? -1 : 1) * (ex + radius);
    else pushZ = (lz < 0 ? -1 : 1) * (ez + radius);
  }
  position.x += pushX * box.cos + pushZ * box.sin;
  position.z += pushZ * box.cos - pushX * box.sin;
  return true;
}
