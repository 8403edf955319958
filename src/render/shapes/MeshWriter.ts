import {
  BufferAttribute,
  BufferGeometry,
  InterleavedBuffer,
  InterleavedBufferAttribute,
  type TypedArray,
} from 'three';
import { GrowingArray } from './GrowingArray.ts';

/** Floats that each vertex has in a channel, by the attribute's name and in the order of the buffer. */
type ChannelSizes = { position: 3 } & Readonly<Record<string, number>>;

/**
 * The core of the mesh kits: vertices whose channels a table declares, and triangles. What a kit adds is its own
 * shapes, texture coordinates and data. Fill all channels equally before building.
 */
export class MeshWriter<Sizes extends ChannelSizes> {
  readonly channels: Readonly<Record<keyof Sizes, GrowingArray<Float32Array>>>;
  readonly indices = new GrowingArray(Uint32Array);

  constructor(readonly sizes: Sizes) {
    const channels = Object.keys(sizes).map(name => [name, new GrowingArray(Float32Array)]);
    this.channels = Object.fromEntries(channels);
  }

  get vertexCount(): number {
    return this.channels.position.length / 3;
  }

  get triangleCount(): number {
    return this.indices.length / 3;
  }

  triangle(a: number, b: number, c: number) {
    this.indices.push3(a, b, c);
  }

  /** Two triangles that share the diagonal from `a` to `c`. */
  quad(a: number, b: number, c: number, d: number) {
    this.indices.push3(a, b, c);
    this.indices.push3(a, c, d);
  }

  /** An indexed geometry with its bounds; `interleaved` keeps each vertex's channels side by side. */
  build({ interleaved = false } = {}): BufferGeometry {
    const geometry = new BufferGeometry();
    if (interleaved) this._setInterleaved(geometry);
    else this._setSeparate(geometry);
    geometry.setIndex(indexAttribute(this.indices.view, this.vertexCount));
    geometry.computeBoundingBox();
    geometry.computeBoundingSphere();
    return geometry;
  }

  private _setSeparate(geometry: BufferGeometry) {
    for (const [name, size] of Object.entries(this.sizes)) {
      geometry.setAttribute(name, new BufferAttribute(this.channels[name].view.slice(), size));
    }
  }

  private _setInterleaved(geometry: BufferGeometry) {
    const stride = Object.values(this.sizes).reduce((sum, size) => sum + size, 0);
    const all = new Float32Array(stride * this.vertexCount);
    const buffer = new InterleavedBuffer(all, stride);
    let offset = 0;
    for (const [name, size] of Object.entries(this.sizes)) {
      const { view } = this.channels[name];
      for (let from = 0, to = offset; from < view.length; from += size, to += stride) {
        for (let k = 0; k < size; k++) all[to + k] = view[from + k];
      }
      geometry.setAttribute(name, new InterleavedBufferAttribute(buffer, size, offset));
      offset += size;
    }
  }
}

/** The last vertex of 65,536 would be 0xffff, which some strips take for a restart: 16 bits serve one fewer. */
export function indexAttribute(indices: TypedArray, vertexCount: number): BufferAttribute {
  const Indices = vertexCount <= 65_535 ? Uint16Array : Uint32Array;
  return new BufferAttribute(Indices.from(indices), 1);
}
