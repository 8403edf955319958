import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { MeshWriter } from '../../../render/shapes/MeshWriter.ts';
import { writeNormals } from '../../../render/shapes/surfaceMath.ts';
import { type BakeOptions, bakeVertexAO } from './bakeVertexAO.ts';

/** What a generator says of a vertex: way grown (0 at the base, 1 at tips), code of the part, random value of the piece. */
export type PieceData = readonly [t: number, part: number, rnd: number];

export const NO_DATA: PieceData = [0, 0, 0];

/** Where a surface begins in a mesh, for what is done to it afterwards. */
export interface MeshMark {
  vertex: number;
  index: number;
}

const START: MeshMark = { vertex: 0, index: 0 };
const moved = new Vector3();

/**
 * Collects the one vertex format of the reef: `aData` holds way grown, openness to the light, part and random value.
 * Organisms stand on y = 0 at the origin, and vertices are never welded.
 */
export class ReefMeshBuilder {
  private readonly _mesh = new MeshWriter({ position: 3, normal: 3, aData: 4 });

  get vertexCount(): number {
    return this._mesh.vertexCount;
  }

  get mark(): MeshMark {
    return { vertex: this._mesh.vertexCount, index: this._mesh.indices.length };
  }

  /** Returns the new vertex's index. */
  vertex(position: Vector3, normal: Vector3, t = 0, ao = 1, part = 0, rnd = 0): number {
    const { channels, vertexCount } = this._mesh;
    channels.position.push3(position.x, position.y, position.z);
    channels.normal.push3(normal.x, normal.y, normal.z);
    channels.aData.push3(t, ao, part);
    channels.aData.push(rnd);
    return vertexCount;
  }

  tri(a: number, b: number, c: number) {
    this._mesh.triangle(a, b, c);
  }

  quad(a: number, b: number, c: number, d: number) {
    this._mesh.quad(a, b, c, d);
  }

  /** Gives what was added since the mark a second side, which looks the other way. */
  backfaces({ vertex, index }: MeshMark) {
    const { channels, indices, vertexCount } = this._mesh;
    const indexCount = indices.length;
    const { position, normal, aData } = channels;
    position.pushAll(position.view.slice(3 * vertex));
    normal.pushAll(normal.view.slice(3 * vertex).map(n => -n));
    aData.pushAll(aData.view.slice(4 * vertex));
    const copy = vertexCount - vertex;
    for (let k = index; k < indexCount; k += 3) {
      this.tri(indices.at(k) + copy, indices.at(k + 2) + copy, indices.at(k + 1) + copy);
    }
  }

  /** Smooth normals for what was added since the mark. */
  recomputeNormals({ vertex, index }: MeshMark = START) {
    const { channels, indices } = this._mesh;
    writeNormals(channels.position.view, indices.view, channels.normal.view, {
      firstVertex: vertex,
      firstIndex: index,
    });
  }

  /** Moves the vertices since the mark; `move` changes the position that it gets. */
  reshape(move: (position: Vector3) => void, { vertex }: MeshMark = START) {
    const { view } = this._mesh.channels.position;
    for (let k = 3 * vertex; k < view.length; k += 3) {
      move(moved.fromArray(view, k));
      moved.toArray(view, k);
    }
  }

  /** Lets the whole organism grow from the floor to `top`. */
  growByHeight(top: number) {
    const { position, aData } = this._mesh.channels;
    for (let k = 0; k < this.vertexCount; k++) aData.set(4 * k, clamp(position.at(3 * k + 1) / top, 0, 1));
  }

  /** With `ao`, hollows are darkened. */
  build(ao?: BakeOptions): BufferGeometry {
    const geometry = this._mesh.build();
    if (ao) bakeVertexAO(geometry, ao);
    return geometry;
  }
}
