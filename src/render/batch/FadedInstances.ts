import { type BufferGeometry, DynamicDrawUsage, InstancedBufferAttribute, type Matrix4 } from 'three';
import type { SceneMaterial } from '../materials/SceneMaterial.ts';
import { SceneInstancedMesh } from '../SceneMesh.ts';
import { uploadPrefix } from '../shapes/uploadPrefix.ts';

/** One level of detail of things that stand still: its list is written anew whenever the view changes. */
export class FadedInstances {
  readonly mesh: SceneInstancedMesh;
  /** What the shader's dither needs to know of each instance. */
  readonly fades: InstancedBufferAttribute;
  count = 0;

  /** `fades` holds so many numbers an instance, which the material reads as the attribute `name`. */
  constructor(
    geometry: BufferGeometry,
    material: SceneMaterial,
    most: number,
    name: string,
    numbers: number,
  ) {
    const capacity = Math.max(1, most);
    this.fades = new InstancedBufferAttribute(new Float32Array(numbers * capacity), numbers);
    this.fades.setUsage(DynamicDrawUsage);
    geometry.setAttribute(name, this.fades);
    this.mesh = new SceneInstancedMesh(geometry, material, capacity);
    this.mesh.count = 0;
    this.mesh.frustumCulled = false;
    this.mesh.staticVelocity = true;
    this.mesh.instanceMatrix.setUsage(DynamicDrawUsage);
  }

  /** Returns the instance's place in `fades`. */
  add(matrix: Matrix4): number {
    matrix.toArray(this.mesh.instanceMatrix.array, 16 * this.count);
    return this.count++;
  }

  /** Uploads what is in use. */
  commit() {
    this.mesh.count = this.count;
    if (this.count === 0) return;
    uploadPrefix(this.fades, this.fades.itemSize * this.count);
    uploadPrefix(this.mesh.instanceMatrix, 16 * this.count);
  }
}
