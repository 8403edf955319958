/*
 * Turns planted items into two instance batches, hard and soft, and keeps them in step with the
 * camera. The constructor writes one set of records for each batch and hands the batches to a
 * `ReefCuller`, which fills their lists whenever the view has changed enough. `update` then passes
 * the culler's position and range to the materials through a shared uniform block and hides what
 * has nothing to draw. `dispose` ends the use of the object.
 */
import { type Camera, Group, Vector3 } from 'three';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { InstanceBatch } from '../../render/batch/InstanceBatch.ts';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import type { ReefVariants } from '../organisms/buildReefVariants.ts';
import type { ReefItem } from '../placement/ReefItem.ts';
import { buildReefNoise } from '../shading/buildReefNoise.ts';
import { createReefMaterials } from '../shading/createReefMaterials.ts';
import type { ReefBatchName } from './CullTable.ts';
import { ReefCuller } from './ReefCuller.ts';
import { writeRecords } from './writeRecords.ts';

/** From so far away, or so high up (m), nothing of the reef can be seen. */
const FARTHEST = 120;
const HIGHEST = 100;
const BATCHES = ['hard', 'soft'] as const;

/**
 * Shared by all reefs; it holds a value only for the length of one `update`.
 */
const eye = new Vector3();

/** Planted items as they are drawn: two batches, of which each frame lists what the camera sees. */
export class DrawnReef {
  readonly group = new Group();
  readonly batches: Record<ReefBatchName, InstanceBatch>;
  private readonly _culler: ReefCuller;
  private readonly _meshes: Record<ReefBatchName, SceneMesh>;
  private readonly _view = new UniformBlock('ReefView', {
    position: ['vec3f', new Vector3()],
    range: ['f32', 45],
  });
  private readonly _noise: GpuTexture;

  constructor(items: Record<ReefBatchName, readonly ReefItem[]>, kinds: ReefVariants['kinds']) {
    this.batches = {
      hard: createBatch('hard', items.hard, kinds),
      soft: createBatch('soft', items.soft, kinds),
    };
    // The culler names items by their place in these arrays, so it must get the same arrays, in
    // the same order, as the records were written from.
    this._culler = new ReefCuller(items, this.batches);
    const { size, texels } = buildReefNoise();
    this._noise = new GpuTexture({
      label: 'Reef.noise',
      dimension: '3d',
      width: size,
      height: size,
      depth: size,
      data: texels,
    });
    // Comes last because the materials need both the batches and the noise.
    this._meshes = this._createMeshes();
    this.group.name = 'Reef';
  }

  update(camera: Camera) {
    eye.setFromMatrixPosition(camera.matrixWorld);
    // No item is drawn from farther than 110 m, so at 120 m from the reef's edge nothing is lost.
    const isNear = eye.y < HIGHEST && this._culler.distanceTo(eye) < FARTHEST;
    this.group.visible = isNear;
    // If the culler keeps its lists, the uniforms and flags below still fit them and stay too. The
    // group's visibility is set before this, so a reef that comes near again shows even when the
    // lists did not change.
    if (!isNear || !this._culler.cull(camera)) return;
    this._view.set('position', this._culler.position);
    this._view.set('range', this._culler.range);
    for (const name of BATCHES) this._meshes[name].visible = this.batches[name].visibleInstances > 0;
    // Spares the shadow pass when the last cull listed no casters.
    this._meshes.hard.castShadow = this.batches.hard.shadowOffsets.length > 0;
  }

  dispose() {
    for (const name of BATCHES) {
      const batch = this.batches[name];
      for (const mesh of [batch.mesh, batch.fadeMesh]) {
        // A mesh may hold one material or an array of them, and the fade mesh may be missing; all
        // cases become a plain list.
        for (const material of mesh ? [mesh.material].flat() : []) material.dispose();
      }
      batch.dispose();
    }
    this._noise.destroy();
    this.group.removeFromParent();
  }

  private _createMeshes(): Record<ReefBatchName, SceneMesh> {
    const { hard, soft } = this.batches;
    const { whole, fading } = createReefMaterials({ hard, soft, noise: this._noise, view: this._view });
    const meshes = {
      hard: hard.createMesh(whole.hard, { castShadow: true }),
      soft: soft.createMesh(whole.soft),
    };
    const fadeMeshes = [hard.createFadeMesh(fading.hard), soft.createFadeMesh(fading.soft)];
    // The fade meshes are not part of the returned record, so `update` leaves their visibility
    // alone; `dispose` finds them through the batches.
    this.group.add(...fadeMeshes, meshes.hard, meshes.soft);
    return meshes;
  }
}

function createBatch(
  name: ReefBatchName,
  items: readonly ReefItem[],
  kinds: ReefVariants['kinds'],
): InstanceBatch {
  // One more than needed, so that a batch without items still has room for one.
  const batch = new InstanceBatch(`Reef.${name}`, kinds[name], {
    maxInstances: items.length + 1,
    fade: true,
  });
  writeRecords(batch.data, items, name);
  batch.upload();
  return batch;
}
