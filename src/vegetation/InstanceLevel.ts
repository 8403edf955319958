import {
  type BufferGeometry,
  DynamicDrawUsage,
  InstancedBufferAttribute,
  InstancedInterleavedBuffer,
  InterleavedBufferAttribute,
} from 'three';
import type { Material } from '../render/materials/Material.ts';
import { SceneInstancedMesh } from '../render/SceneMesh.ts';
import { uploadPrefix } from '../render/shapes/uploadPrefix.ts';
import type { InstanceSet } from './InstanceSet.ts';

export interface PlantMesh {
  name: string;
  geometry: BufferGeometry;
  material: Material;
  castShadow?: boolean;
}

/**
 * Shown from the first distance on, gone between the second and the third. Where those two meet, another level
 * takes over there.
 */
export type LodRange = readonly [from: number, fadeStart: number, fadeEnd: number];

/** Fewest instances that a level has room for. */
export const VEG_INSTANCE_CAPACITY = 1100;

/** The listed plants of a type in one level of detail. */
export class InstanceLevel {
  readonly capacity: number;
  readonly meshes: readonly SceneInstancedMesh[];
  /** Plants listed now. */
  count = 0;
  private readonly _matrices: InstancedBufferAttribute;
  private readonly _data: InstancedInterleavedBuffer;

  constructor(parts: readonly PlantMesh[], capacity: number, lodRange: LodRange) {
    this.capacity = Math.max(capacity, VEG_INSTANCE_CAPACITY);
    this._matrices = new InstancedBufferAttribute(new Float32Array(16 * this.capacity), 16);
    this._data = new InstancedInterleavedBuffer(new Float32Array(8 * this.capacity), 8);
    this.meshes = parts.map(({ name, geometry, material, castShadow = false }) => {
      geometry.setAttribute('iPos', new InterleavedBufferAttribute(this._data, 4, 0));
      geometry.setAttribute('iDat', new InterleavedBufferAttribute(this._data, 4, 4));
      // Made with room for none, as the buffer comes from here.
      const mesh = new SceneInstancedMesh(geometry, material, 0);
      mesh.name = name;
      mesh.instanceMatrix = this._matrices;
      mesh.castShadow = castShadow;
      // One mesh spans the island.
      mesh.frustumCulled = false;
      mesh.matrixAutoUpdate = false;
      mesh.staticVelocity = true;
      mesh.drawParams = lodRange;
      return mesh;
    });
  }

  setDynamic() {
    this._matrices.setUsage(DynamicDrawUsage);
    this._data.setUsage(DynamicDrawUsage);
  }

  /** Lists the first `n` of the given plants, or of all. Materials that don't read the matrices can do without. */
  fill(set: InstanceSet, ids?: Int32Array, n = set.count, withMatrices = true) {
    const count = Math.min(n, this.capacity);
    copyRows(set.data, this._data.array, 8, count, ids);
    uploadPrefix(this._data, 8 * count);
    if (withMatrices) {
      copyRows(set.matrices, this._matrices.array, 16, count, ids);
      uploadPrefix(this._matrices, 16 * count);
    }
    this.count = count;
    for (const mesh of this.meshes) mesh.count = count;
  }
}

type Floats = { [index: number]: number };

function copyRows(source: Float32Array, out: Floats, width: number, count: number, ids?: Int32Array) {
  for (let i = 0; i < count; i++) {
    const at = width * (ids ? ids[i] : i);
    for (let k = 0; k < width; k++) out[width * i + k] = source[at + k];
  }
}
