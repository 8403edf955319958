/*
 * Collects vertices in parallel plain arrays and packs them into one indexed geometry at the end.
 * Vertices enter through `_add`, which transforms them, or `_push`, which takes them as they are;
 * `_triangles` and `_grid` then refer to them by index. `build` comes last, since vertices added
 * later don't reach a geometry already built.
 */
import {
  BufferGeometry,
  Float32BufferAttribute,
  Matrix3,
  type Matrix4,
  Uint32BufferAttribute,
  type Vector3,
} from 'three';
import { StallRandom } from './StallRandom.ts';

export type Triple = readonly [number, number, number];
export type Pair = readonly [number, number];

/** What a vertex has beside its place. */
interface VertexLook {
  layer: number;
  color: Triple;
  u?: number;
  v?: number;
  u2?: number;
  v2?: number;
}

/** The vertices of a stall, in the one format that its material reads. */
export class StallVertices extends StallRandom {
  readonly pos: number[] = [];
  readonly nrm: number[] = [];
  readonly uv: number[] = [];
  readonly col: number[] = [];
  readonly layer: number[] = [];
  readonly uv2: number[] = [];
  readonly idx: number[] = [];
  /**
   * Set by the caller to the normal matrix of whatever it passes to `_add`; a stale one would tilt
   * the normals of the next shape.
   */
  protected readonly _turn = new Matrix3();

  /** `roofed` says how much of the sky a roof hides from a place. */
  build(roofed: (x: number, y: number, z: number) => number = () => 0): BufferGeometry {
    // `layer` has one entry per vertex, so its index i finds the place at 3 * i.
    const hidden = this.layer.map((_, i) =>
      roofed(this.pos[3 * i], this.pos[3 * i + 1], this.pos[3 * i + 2]),
    );
    const geometry = new BufferGeometry()
      .setAttribute('position', new Float32BufferAttribute(this.pos, 3))
      .setAttribute('normal', new Float32BufferAttribute(this.nrm, 3))
      .setAttribute('uv', new Float32BufferAttribute(this.uv, 2))
      .setAttribute('color', new Float32BufferAttribute(this.col, 4))
      .setAttribute('aLayer', new Float32BufferAttribute(this.layer, 1))
      .setAttribute('aUV2', new Float32BufferAttribute(this.uv2, 2))
      .setAttribute('aRoofed', new Float32BufferAttribute(hidden, 1))
      .setIndex(new Uint32BufferAttribute(this.idx, 1));
    geometry.computeBoundingBox();
    geometry.computeBoundingSphere();
    return geometry;
  }

  protected get _count(): number {
    // Also the index that the next vertex will get.
    return this.layer.length;
  }

  /** In the matrix's frame; `_turn` must be its normal matrix. */
  protected _add(matrix: Matrix4, position: Vector3, normal: Vector3, look: VertexLook): void {
    // Changes `position` and `normal` themselves. A matrix that scales changes the normal's
    // length, hence the normalizing.
    this._push(position.applyMatrix4(matrix), normal.applyMatrix3(this._turn).normalize(), look);
  }

  protected _push(position: Vector3, normal: Vector3, look: VertexLook): void {
    const { layer, color, u = 0, v = 0, u2 = 0, v2 = 0 } = look;
    // Every array must grow here together, or the attributes would no longer describe the same
    // vertex.
    this.pos.push(position.x, position.y, position.z);
    this.nrm.push(normal.x, normal.y, normal.z);
    this.uv.push(u, v);
    this.col.push(color[0], color[1], color[2], 1);
    this.layer.push(layer);
    this.uv2.push(u2, v2);
  }

  protected _triangles(first: number, corners: ArrayLike<number>): void {
    for (let i = 0; i < corners.length; i++) this.idx.push(first + corners[i]);
  }

  protected _grid(first: number, rows: number, columns: number, isUnderside = false): void {
    for (let row = 0; row < rows - 1; row++) {
      for (let column = 0; column < columns - 1; column++) {
        // n and m face each other in neighbouring rows. With columns along +x and rows along +z
        // the default order faces +y; with 37 columns, row 1 starts at first + 37.
        const n = first + row * columns + column;
        const m = n + columns;
        if (isUnderside) this.idx.push(n, n + 1, m, n + 1, m + 1, m);
        else this.idx.push(n, m, n + 1, n + 1, m, m + 1);
      }
    }
  }
}
