import { Box3, type Camera, Frustum, Vector3 } from 'three';
import { compare, sortInPlace } from '../drawing/sortInPlace.ts';
import { setViewFrustum } from '../drawing/viewFrustum.ts';

/** Lowest and highest point of the surface over a rectangle. */
export type HeightBounds = (x0: number, z0: number, x1: number, z1: number) => readonly [number, number];

export interface CdlodQuadtreeOptions {
  /** Side of a level-0 node in metres. */
  leafSize: number;
  levels: number;
  /** How far each level reaches, in metres. */
  ranges: readonly number[];
  maxInstances: number;
  minY: number;
  maxY: number;
  heightBounds?: HeightBounds;
  /** A fixed square with its minimum corner; without it the roots follow the camera. */
  center?: { x: number; z: number; size: number };
}

const frustum = new Frustum();
const eye = new Vector3();

/** Picks the quadtree nodes that cover what a camera sees, finer where it is near. */
export class CdlodQuadtree {
  /** Per node: x and z of its minimum corner, side, level; nearest first. */
  readonly nodes: Float32Array;
  readonly lodCounts: number[];
  count = 0;
  private readonly _options: CdlodQuadtreeOptions;
  /** The box of the node being visited at each level. */
  private readonly _boxes: readonly Box3[];
  private readonly _found: Float32Array;
  private readonly _distances: Float64Array;
  private readonly _order: Uint32Array;
  private readonly _nearer = (a: number, b: number) =>
    compare(this._distances[a], this._distances[b]) || a - b;

  constructor(options: CdlodQuadtreeOptions) {
    const { levels, maxInstances } = options;
    this._options = options;
    this.nodes = new Float32Array(4 * maxInstances);
    this.lodCounts = new Array(levels).fill(0);
    this._boxes = Array.from({ length: levels }, () => new Box3());
    this._found = new Float32Array(4 * maxInstances);
    this._distances = new Float64Array(maxInstances);
    this._order = new Uint32Array(maxInstances);
  }

  select(camera: Camera) {
    const { leafSize, levels, center } = this._options;
    setViewFrustum(frustum, camera);
    eye.setFromMatrixPosition(camera.matrixWorld);
    this.count = 0;
    this.lodCounts.fill(0);

    const top = levels - 1;
    const size = leafSize * 2 ** top;
    const across = center ? Math.ceil(center.size / size) : 3;
    const x0 = center ? center.x : (Math.floor(eye.x / size) - 1) * size;
    const z0 = center ? center.z : (Math.floor(eye.z / size) - 1) * size;
    for (let j = 0; j < across; j++) {
      for (let i = 0; i < across; i++) this._visit(x0 + i * size, z0 + j * size, size, top);
    }
    this._sort();
  }

  /** False when the node lies beyond its level's range, so that a coarser one has to cover it. */
  private _visit(x: number, z: number, size: number, level: number): boolean {
    const { ranges, heightBounds, minY, maxY } = this._options;
    const box = this._boxes[level];
    const bounds = heightBounds?.(x, z, x + size, z + size);
    box.min.set(x, bounds ? bounds[0] : minY, z);
    box.max.set(x + size, bounds ? bounds[1] : maxY, z + size);

    const distance = box.distanceToPoint(eye);
    if (distance > ranges[level]) return false;
    if (!frustum.intersectsBox(box)) return true;
    if (level === 0 || distance > ranges[level - 1]) {
      this._add(x, z, size, level);
      return true;
    }
    const half = size / 2;
    for (let quarter = 0; quarter < 4; quarter++) {
      const qx = x + (quarter & 1) * half;
      const qz = z + (quarter >> 1) * half;
      if (this._visit(qx, qz, half, level - 1)) continue;
      if (frustum.intersectsBox(this._boxes[level - 1])) this._add(qx, qz, half, level);
    }
    return true;
  }

  private _add(x: number, z: number, size: number, level: number) {
    const index = this.count;
    if (index === this._options.maxInstances) return;
    this.count++;
    this.lodCounts[level]++;
    const at = 4 * index;
    this._found[at] = x;
    this._found[at + 1] = z;
    this._found[at + 2] = size;
    this._found[at + 3] = level;
    const dx = Math.max(x - eye.x, 0, eye.x - x - size);
    const dz = Math.max(z - eye.z, 0, eye.z - z - size);
    this._distances[index] = dx * dx + dz * dz;
  }

  /** Near nodes first: they hide the far ones before those are shaded. */
  private _sort() {
    const order = this._order;
    for (let i = 0; i < this.count; i++) order[i] = i;
    sortInPlace(order, this._nearer, this.count);
    for (let i = 0; i < this.count; i++) {
      const from = 4 * order[i];
      for (let c = 0; c < 4; c++) this.nodes[4 * i + c] = this._found[from + c];
    }
  }
}
