import type { BufferGeometry } from 'three';
import { MeshWriter } from '../../../render/shapes/MeshWriter.ts';
import { writeNormals } from '../../../render/shapes/surfaceMath.ts';

/**
 * Collects the vertices of all that swims or lies on display. `aData` tells the shaders how far behind the snout
 * a vertex rests, its `FishPart`, and two places on that part. On bodies these are the way down from the back
 * around the side, and the height from −1 at the belly to 1 at the back; on fins the way along the ray, and the
 * ray's number. The part of a lower jaw carries 0.9 of the jaw's weight as its fraction.
 */
export class FishMeshBuilder {
  private readonly _mesh = new MeshWriter({ position: 3, normal: 3, aData: 4 });
  private readonly _seams: (readonly [number, number])[] = [];

  get count(): number {
    return this._mesh.vertexCount;
  }

  /** x, y and z of all vertices so far, to move them. */
  get positions(): Float32Array {
    return this._mesh.channels.position.view;
  }

  /** Returns the new vertex's index. */
  v(x: number, y: number, z: number, along: number, part: number, s: number, t: number): number {
    const { channels, vertexCount } = this._mesh;
    channels.position.push3(x, y, z);
    channels.aData.push3(along, part, s);
    channels.aData.push(t);
    return vertexCount;
  }

  /** The first corner's part holds for the whole triangle. */
  tri(a: number, b: number, c: number) {
    this._mesh.triangle(a, b, c);
  }

  quad(a: number, b: number, c: number, d: number) {
    this.tri(a, b, d);
    this.tri(b, c, d);
  }

  /** Joins strips of equally many vertices, row after row. */
  rows(rows: readonly (readonly number[])[]) {
    for (let k = 1; k < rows.length; k++) {
      for (let j = 1; j < rows[k].length; j++) {
        this.quad(rows[k - 1][j - 1], rows[k - 1][j], rows[k][j], rows[k][j - 1]);
      }
    }
  }

  fan(center: number, rim: readonly number[]) {
    for (let j = 1; j < rim.length; j++) this.tri(center, rim[j - 1], rim[j]);
  }

  /** Closed rings around a centre, from the smallest, each anticlockwise as seen from outside. */
  dome(center: number, rings: readonly (readonly number[])[]) {
    const closed = rings.map(ring => [...ring, ring[0]]);
    this.fan(center, closed[0]);
    this.rows(closed.reverse());
  }

  /** Two vertices at one place, between which the surface shall not crease. */
  seam(a: number, b: number) {
    this._seams.push([a, b]);
  }

  build(): BufferGeometry {
    const { channels, indices, vertexCount } = this._mesh;
    const normals = new Float32Array(3 * vertexCount);
    writeNormals(channels.position.view, indices.view, normals);
    for (const [a, b] of this._seams) smoothSeam(normals, 3 * a, 3 * b);
    channels.normal.pushAll(normals);
    return this._mesh.build();
  }
}

function smoothSeam(normals: Float32Array, a: number, b: number) {
  const sum = [0, 1, 2].map(k => normals[a + k] + normals[b + k]);
  const length = Math.hypot(...sum) || 1;
  for (let k = 0; k < 3; k++) normals[a + k] = normals[b + k] = sum[k] / length;
}
