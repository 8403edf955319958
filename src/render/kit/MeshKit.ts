import { Color, Matrix4, Quaternion, Vector3 } from 'three';
import { MeshBatch, type PerVertex } from './MeshBatch.ts';
import { type Placement, partMatrix, poseMatrix } from './poseMatrix.ts';
import type { Rgb } from './propColors.ts';
import { boxShape } from './shapes/boxShape.ts';
import { frustumShape } from './shapes/frustumShape.ts';
import { latheShape, type Profile } from './shapes/latheShape.ts';
import type { MeshData, Point } from './shapes/MeshData.ts';
import { slabShape } from './shapes/slabShape.ts';
import { torusShape } from './shapes/torusShape.ts';
import { tubeShape } from './shapes/tubeShape.ts';
import { ropeData, type VertexData } from './vertexData.ts';

export type BatchName =
  | 'wood'
  | 'hard'
  | 'roofMetal'
  | 'thatch'
  | 'stone'
  | 'fabric'
  | 'cloth'
  | 'flag'
  | 'glass'
  | 'rope'
  | 'net'
  | 'nature';

/** Metres after which a material's texture starts again. Around posts and lathes a whole number of them fits. */
const uvRepeat: { readonly [name: string]: number | undefined } = {
  wood: 1,
  hard: 1,
  stone: 2,
  thatch: 1,
  roofMetal: 0.84,
  roofMetalSwap: 1.68,
};

export interface PartLook {
  tint?: PerVertex<Rgb> | Color;
  data?: PerVertex<VertexData>;
}

type PartOptions = PartLook & Placement;

const UP = new Vector3(0, 1, 0);
const IDENTITY = new Matrix4();

/** Builds furniture, boats and houses out of simple shapes: one batch per material, parts in nested frames. */
export class MeshKit {
  readonly batches = new Map<BatchName, MeshBatch>();
  /** From the coordinates that builders use now to those of the kit. */
  frame = new Matrix4();
  readonly stack: Matrix4[] = [];

  get triangles(): number {
    let sum = 0;
    for (const batch of this.batches.values()) sum += batch.triangleCount;
    return sum;
  }

  batch(name: BatchName): MeshBatch {
    let batch = this.batches.get(name);
    if (!batch) this.batches.set(name, (batch = new MeshBatch()));
    return batch;
  }

  push(matrix: Matrix4): this {
    this.stack.push(this.frame);
    this.frame = new Matrix4().multiplyMatrices(this.frame, matrix);
    return this;
  }

  pushAt(x: number, y: number, z: number, ry = 0, rx = 0, rz = 0): this {
    return this.push(poseMatrix(x, y, z, ry, rx, rz));
  }

  pop(): this {
    const frame = this.stack.pop();
    if (!frame) throw new Error('MeshKit: pop without a push');
    this.frame = frame;
    return this;
  }

  toWorld(x: number, y: number, z: number, out = new Vector3()): Vector3 {
    return out.set(x, y, z).applyMatrix4(this.frame);
  }

  add(
    name: BatchName,
    mesh: MeshData,
    matrix: Matrix4,
    tint?: PartLook['tint'],
    data: PerVertex<VertexData> = [0, 0, 0, 0],
  ) {
    this.batch(name).add(mesh, new Matrix4().multiplyMatrices(this.frame, matrix), tintOf(tint), data);
  }

  /** Any shape, turned and stretched about its origin, which lands at (x, y, z). */
  part(name: BatchName, mesh: MeshData, x: number, y: number, z: number, options: PartOptions = {}) {
    this.add(name, mesh, partMatrix(x, y, z, options), options.tint, options.data);
  }

  /** A box about (x, y, z); see `boxShape` for `grain` and `skip`. */
  box(
    name: BatchName,
    x: number,
    y: number,
    z: number,
    w: number,
    h: number,
    d: number,
    options: PartOptions & { grain?: number; skip?: number } = {},
  ) {
    this.part(name, boxShape(w, h, d, options.grain, options.skip), x, y, z, options);
  }

  /** A round post or cone that stands on (x, y, z). */
  cyl(
    name: BatchName,
    x: number,
    y: number,
    z: number,
    rTop: number,
    rBot: number,
    h: number,
    options: PartOptions & { segs?: number; capTop?: boolean; capBot?: boolean; swapUV?: boolean } = {},
  ) {
    const { segs, capTop, capBot, swapUV } = options;
    const repeat = uvRepeat[name === 'roofMetal' && swapUV ? 'roofMetalSwap' : name];
    this.part(name, frustumShape(rTop, rBot, h, segs, capTop, capBot, swapUV, repeat), x, y, z, options);
  }

  lathe(
    name: BatchName,
    x: number,
    y: number,
    z: number,
    profile: Profile,
    options: PartOptions & { segs?: number; rRef?: number } = {},
  ) {
    this.part(name, latheShape(profile, options.segs, options.rRef, uvRepeat[name]), x, y, z, options);
  }

  /** A ring that lies flat unless it is turned. */
  torus(
    name: BatchName,
    x: number,
    y: number,
    z: number,
    R: number,
    r: number,
    options: PartOptions & { radial?: number; tubular?: number; arc?: number } = {},
  ) {
    const { radial, tubular, arc, tint } = options;
    const matrix = partMatrix(x, y, z, options);
    this.add(name, torusShape(R, r, radial, tubular, arc), matrix, tint, dataOf(name, options.data, r));
  }

  /** A squared timber from `a` to `b`, `w` wide and `h` high; `extend` lengthens it by half at each end. */
  beam(
    name: BatchName,
    a: Point,
    b: Point,
    w: number,
    h: number,
    {
      extend = 0,
      skip,
      roll = 0,
      tint,
      data,
    }: PartLook & { extend?: number; skip?: number; roll?: number } = {},
  ) {
    const along = new Vector3(b[0] - a[0], b[1] - a[1], b[2] - a[2]);
    const length = along.length();
    if (length < 1e-5) return;
    along.divideScalar(length);
    const reference = Math.abs(along.y) > 0.98 ? new Vector3(1, 0, 0) : UP;
    const side = new Vector3().crossVectors(along, reference).normalize();
    const up = new Vector3().crossVectors(side, along);
    const matrix = new Matrix4()
      .makeBasis(along, up, side)
      .multiply(new Matrix4().makeRotationX(roll))
      .setPosition((a[0] + b[0]) / 2, (a[1] + b[1]) / 2, (a[2] + b[2]) / 2);
    this.add(name, boxShape(length + extend, h, w, 0, skip), matrix, tint, data);
  }

  /** A round bar from `a` to `b`, with the radii there. */
  rod(
    name: BatchName,
    a: Point,
    b: Point,
    r0: number,
    r1 = r0,
    {
      segs = 6,
      capTop = true,
      capBot = false,
      tint,
      data,
    }: PartLook & { segs?: number; capTop?: boolean; capBot?: boolean } = {},
  ) {
    const along = new Vector3(b[0] - a[0], b[1] - a[1], b[2] - a[2]);
    const length = along.length();
    if (length < 1e-5) return;
    const matrix = new Matrix4()
      .makeRotationFromQuaternion(new Quaternion().setFromUnitVectors(UP, along.divideScalar(length)))
      .setPosition(a[0], a[1], a[2]);
    const shape = frustumShape(r1, r0, length, segs, capTop, capBot, false, uvRepeat[name]);
    this.add(name, shape, matrix, tint, data);
  }

  /** A rope, pipe or pole along a smooth path through all points. */
  tube(
    name: BatchName,
    points: readonly Vector3[],
    r: number,
    { radial, tint, data }: PartLook & { radial?: number } = {},
  ) {
    this.add(name, tubeShape(points, r, radial), IDENTITY, tint, dataOf(name, data, r));
  }

  /** A board cut to an outline. */
  slab(
    name: BatchName,
    points: readonly Vector3[],
    thickness: number,
    { uDir, up, tint, data }: PartLook & { uDir?: Vector3; up?: Vector3 } = {},
  ) {
    this.add(name, slabShape(points, thickness, uDir, up), IDENTITY, tint, data);
  }
}

function tintOf(tint: PartLook['tint'] = [1, 1, 1]): PerVertex<Rgb> {
  return tint instanceof Color ? [tint.r, tint.g, tint.b] : tint;
}

function dataOf(name: BatchName, data: PartLook['data'], radius: number): PartLook['data'] {
  return name === 'rope' ? ropeData(data, radius) : data;
}
