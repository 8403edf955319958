import { type Camera, Group, type Object3D, Vector3 } from 'three';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { UniformBlock } from '../gpu/UniformBlock.ts';
import { InstanceBatch } from '../render/InstanceBatch.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import { WorldLayout } from '../world/terrain/WorldLayout.ts';
import type { ReefBatchName } from './drawing/CullTable.ts';
import { ReefCuller } from './drawing/ReefCuller.ts';
import { writeRecords } from './drawing/writeRecords.ts';
import { buildReefVariants, type ReefVariants } from './organisms/buildReefVariants.ts';
import { type GrownReef, growReef } from './placement/growReef.ts';
import type { ReefTerrain } from './placement/ReefPlacer.ts';
import { buildReefNoise } from './shading/buildReefNoise.ts';
import { createReefMaterials } from './shading/createReefMaterials.ts';

export interface ReefOptions {
  scene: Object3D;
  terrain: ReefTerrain;
}

/** From so far away, or so high up (m), nothing of the reef can be seen. */
const FARTHEST = 120;
const HIGHEST = 100;
const BATCHES = ['hard', 'soft'] as const;

const eye = new Vector3();

/** The coral reef, the bay's patches and the seagrass: grown once, then drawn in two batches. */
export class Reef {
  readonly center = WorldLayout.reef.center;
  readonly radius = WorldLayout.reef.radius;
  readonly group = new Group();
  /** Where fish gather. */
  readonly anchors: GrownReef['anchors'];
  readonly batches: Record<ReefBatchName, InstanceBatch>;
  private readonly _grown: GrownReef;
  private readonly _culler: ReefCuller;
  private readonly _meshes: Record<ReefBatchName, SceneMesh>;
  private readonly _view = new UniformBlock('ReefView', {
    position: ['vec3f', new Vector3()],
    range: ['f32', 45],
  });
  private readonly _noise: GpuTexture;

  constructor({ scene, terrain }: ReefOptions) {
    const { kinds, models } = buildReefVariants();
    this._grown = growReef(terrain, models);
    this.anchors = this._grown.anchors;
    this.batches = { hard: this._createBatch('hard', kinds), soft: this._createBatch('soft', kinds) };
    this._culler = new ReefCuller(this._grown.items, this.batches);
    const { size, texels } = buildReefNoise();
    this._noise = new GpuTexture({
      label: 'Reef.noise',
      dimension: '3d',
      width: size,
      height: size,
      depth: size,
      data: texels,
    });
    this._meshes = this._createMeshes();
    this.group.name = 'Reef';
    scene.add(this.group);
  }

  /** Height of the sea floor with the solid reef on it: what one stands on, and what fish keep above. */
  floorHeightAt(x: number, z: number): number {
    return this._grown.floor.groundAt(x, z);
  }

  update(_dt: number, camera: Camera) {
    eye.setFromMatrixPosition(camera.matrixWorld);
    const isNear = eye.y < HIGHEST && this._culler.distanceTo(eye) < FARTHEST;
    this.group.visible = isNear;
    if (!isNear || !this._culler.cull(camera)) return;
    this._view.set('position', this._culler.position);
    this._view.set('range', this._culler.range);
    for (const name of BATCHES) this._meshes[name].visible = this.batches[name].visibleInstances > 0;
    this._meshes.hard.castShadow = this.batches.hard.shadowOffsets.length > 0;
  }

  get stats() {
    const { hard, soft } = this.batches;
    const { items, counts, timings } = this._grown;
    return {
      instances: { hard: items.hard.length, soft: items.soft.length },
      visible: {
        hard: hard.visibleInstances + hard.fadeInstances,
        soft: soft.visibleInstances + soft.fadeInstances,
      },
      triangles: hard.visibleTriangles + soft.visibleTriangles,
      shadowTriangles: hard.shadowTriangles,
      counts,
      timings,
    };
  }

  dispose() {
    for (const name of BATCHES) {
      const batch = this.batches[name];
      for (const mesh of [batch.mesh, batch.fadeMesh]) {
        for (const material of mesh ? [mesh.material].flat() : []) material.dispose();
      }
      batch.dispose();
    }
    this._noise.destroy();
    this.group.removeFromParent();
  }

  private _createBatch(name: ReefBatchName, kinds: ReefVariants['kinds']): InstanceBatch {
    const items = this._grown.items[name];
    const batch = new InstanceBatch(`Reef.${name}`, kinds[name], {
      maxInstances: items.length + 1,
      fade: true,
    });
    writeRecords(batch.data, items, name);
    batch.upload();
    return batch;
  }

  private _createMeshes(): Record<ReefBatchName, SceneMesh> {
    const { hard, soft } = this.batches;
    const { whole, fading } = createReefMaterials({ hard, soft, noise: this._noise, view: this._view });
    const meshes = {
      hard: hard.createMesh(whole.hard, { castShadow: true }),
      soft: soft.createMesh(whole.soft),
    };
    this.group.add(
      hard.createFadeMesh(fading.hard),
      soft.createFadeMesh(fading.soft),
      meshes.hard,
      meshes.soft,
    );
    for (const mesh of Object.values(meshes)) mesh.receiveShadow = true;
    return meshes;
  }
}
