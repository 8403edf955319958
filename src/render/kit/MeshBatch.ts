import { Matrix3, type Matrix4 } from 'three';
import { MeshWriter } from '../shapes/MeshWriter.ts';
import type { Rgb } from './propColors.ts';
import type { MeshData } from './shapes/MeshData.ts';
import type { VertexData } from './vertexData.ts';

/** A value for all vertices, or one for each: from its position in the shape's own frame and its index there. */
export type PerVertex<T> = T | ((x: number, y: number, z: number, index: number) => T);

const CHANNELS = { position: 3, normal: 3, uv: 2, tint: 3, vdata: 4 } as const;

const normalMatrix = new Matrix3();

/** All parts of one material, in the order in which they were added. */
export class MeshBatch extends MeshWriter<typeof CHANNELS> {
  constructor() {
    super(CHANNELS);
  }

  add({ p, n, uv, idx }: MeshData, matrix: Matrix4, tint: PerVertex<Rgb>, data: PerVertex<VertexData>) {
    this._place(p, n, idx, matrix);
    const { channels } = this;
    channels.uv.pushAll(uv);
    for (let k = 0, index = 0; k < p.length; k += 3, index++) {
      channels.tint.pushAll(typeof tint === 'function' ? tint(p[k], p[k + 1], p[k + 2], index) : tint);
      channels.vdata.pushAll(typeof data === 'function' ? data(p[k], p[k + 1], p[k + 2], index) : data);
    }
  }

  /** A copy of a whole batch; `seedAdd` makes its materials draw other wear. */
  addBatch(batch: MeshBatch, matrix: Matrix4, tintMul?: Rgb, seedAdd = 0) {
    const { position, normal, uv, tint, vdata } = batch.channels;
    this._place(position.view, normal.view, batch.indices.view, matrix);
    const { channels } = this;
    channels.uv.pushAll(uv.view);
    const firstTint = channels.tint.length;
    channels.tint.pushAll(tint.view);
    if (tintMul) {
      for (let k = firstTint; k < channels.tint.length; k++) {
        channels.tint.set(k, channels.tint.at(k) * tintMul[(k - firstTint) % 3]);
      }
    }
    const firstData = channels.vdata.length;
    channels.vdata.pushAll(vdata.view);
    for (let k = firstData; k < channels.vdata.length; k += 4) {
      channels.vdata.set(k, channels.vdata.at(k) + seedAdd);
    }
  }

  /** Takes in another batch as it stands; `mapData` lets the vertices speak the language of this one's material. */
  append(batch: MeshBatch, mapData?: (data: VertexData) => VertexData) {
    const first = this.vertexCount;
    const { position, normal, uv, tint, vdata } = batch.channels;
    this.channels.position.pushAll(position.view);
    this.channels.normal.pushAll(normal.view);
    this.channels.uv.pushAll(uv.view);
    this.channels.tint.pushAll(tint.view);
    if (mapData) {
      const { view } = vdata;
      for (let k = 0; k < view.length; k += 4) {
        this.channels.vdata.pushAll(mapData([view[k], view[k + 1], view[k + 2], view[k + 3]]));
      }
    } else this.channels.vdata.pushAll(vdata.view);
    for (const index of batch.indices.view) this.indices.push(first + index);
  }

  private _place(p: Float32Array, n: Float32Array, idx: ArrayLike<number>, matrix: Matrix4) {
    const first = this.vertexCount;
    const m = matrix.elements;
    const q = normalMatrix.getNormalMatrix(matrix).elements;
    const { position, normal } = this.channels;
    for (let k = 0; k < p.length; k += 3) {
      const x = p[k];
      const y = p[k + 1];
      const z = p[k + 2];
      position.push3(
        m[0] * x + m[4] * y + m[8] * z + m[12],
        m[1] * x + m[5] * y + m[9] * z + m[13],
        m[2] * x + m[6] * y + m[10] * z + m[14],
      );
      const nx = q[0] * n[k] + q[3] * n[k + 1] + q[6] * n[k + 2];
      const ny = q[1] * n[k] + q[4] * n[k + 1] + q[7] * n[k + 2];
      const nz = q[2] * n[k] + q[5] * n[k + 1] + q[8] * n[k + 2];
      const length = Math.hypot(nx, ny, nz) || 1;
      normal.push3(nx / length, ny / length, nz / length);
    }
    // A mirror turns triangles inside out; the second and third corner change places to turn them back.
    const mirrored = matrix.determinant() < 0;
    for (let k = 0; k < idx.length; k += 3) {
      const b = first + idx[k + 1];
      const c = first + idx[k + 2];
      this.triangle(first + idx[k], mirrored ? c : b, mirrored ? b : c);
    }
  }
}
