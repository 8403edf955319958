import { writeNormals } from '../../../render/shapes/surfaceMath.ts';
import type { BirdPart } from '../BirdPart.ts';
import type { Point } from '../BirdShape.ts';

/** Every bird has the same vertices and triangles, in the same order; only their places differ. */
export interface BirdMeshData {
  count: number;
  /** Place with the wings spread, and `BirdPart`. */
  A: Float32Array;
  /** Normal there, and the weight of the bone before. */
  B: Float32Array;
  /** Place with the wings folded, and the way along the part. */
  C: Float32Array;
  /** Normal there, and the way round the part. */
  D: Float32Array;
  index: Uint16Array;
}

interface BirdVertex {
  at: Point;
  part: BirdPart;
  /** On the neck, how much it stays with the body; on a wing's joint, how much it moves with the inner bone. */
  weight?: number;
  folded?: Point;
  /** In place of the normal of the faces. */
  normal?: Point;
  u: number;
  v: number;
}

/** Collects the vertices and triangles of one bird. */
export class BirdMeshBuilder {
  private readonly _vertices: BirdVertex[] = [];
  private readonly _index: number[] = [];

  /** Returns the new vertex's index. */
  add(vertex: BirdVertex): number {
    return this._vertices.push(vertex) - 1;
  }

  /** Anticlockwise as seen from outside; clockwise with `flip`, for what is built as a mirror image. */
  triangle(a: number, b: number, c: number, flip = false) {
    if (flip) this._index.push(a, c, b);
    else this._index.push(a, b, c);
  }

  /** Between two strips of vertices that run the same way. */
  strip(from: readonly number[], to: readonly number[], flip = false) {
    for (let j = 1; j < from.length; j++) {
      this.triangle(from[j - 1], to[j - 1], from[j], flip);
      this.triangle(from[j], to[j - 1], to[j], flip);
    }
  }

  /** Between two closed rings. */
  tube(from: readonly number[], to: readonly number[], flip = false) {
    this.strip([...from, from[0]], [...to, to[0]], flip);
  }

  /** Closes a ring with a point. */
  cap(ring: readonly number[], tip: number, flip = false) {
    ring.forEach((a, j) => {
      this.triangle(a, tip, ring[(j + 1) % ring.length], flip);
    });
  }

  build(): BirdMeshData {
    const vertices = this._vertices;
    const spread = this._normals(vertices.map(({ at }) => at));
    const folded = this._normals(vertices.map(({ at, folded = at }) => folded));
    return {
      count: vertices.length,
      A: Float32Array.from(vertices.flatMap(({ at, part }) => [...at, part])),
      B: Float32Array.from(
        vertices.flatMap(({ normal, weight = 0 }, i) => [...(normal ?? spread[i]), weight]),
      ),
      C: Float32Array.from(vertices.flatMap(({ at, folded = at, u }) => [...folded, u])),
      D: Float32Array.from(vertices.flatMap(({ v }, i) => [...folded[i], v])),
      index: Uint16Array.from(this._index),
    };
  }

  private _normals(places: readonly Point[]): Point[] {
    const normals = new Float32Array(3 * places.length);
    writeNormals(places.flat(), this._index, normals);
    return places.map((_, i) => [normals[3 * i], normals[3 * i + 1], normals[3 * i + 2]]);
  }
}
