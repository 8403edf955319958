/*
 * Draws the fish that `SchoolSimulation` moves. The constructor lets the simulation settle its
 * groups first, then builds one instance batch for the models they use, with a normal and a fading
 * mesh that share it. Each `update` swims, lists the fish for the camera into the batch, and sets
 * which meshes show.
 */
import { Camera, Group, type Object3D } from 'three';
import { frameBlock } from '../../gpu/frameBlock.ts';
import { InstanceBatch } from '../../render/batch/InstanceBatch.ts';
import type { Material } from '../../render/materials/Material.ts';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import type { FishModel } from '../fish/FishModelId.ts';
import { createFishMaterial } from '../fish/shading/createFishMaterial.ts';
import { type FishView, listFish } from './listFish.ts';
import { SchoolSimulation, type SchoolSimulationOptions } from './SchoolSimulation.ts';
import { schoolModelKinds } from './schoolModelKinds.ts';

export interface FishSchoolsOptions extends SchoolSimulationOptions {
  parent: Object3D;
}

/** All fish that swim freely, and how they look. */
export class FishSchools extends SchoolSimulation {
  readonly group = new Group();
  readonly batch: InstanceBatch;
  private readonly _firstKinds: ReadonlyMap<FishModel, number>;
  private readonly _materials: readonly Material[];
  private readonly _mesh: SceneMesh;
  private readonly _fadeMesh: SceneMesh;
  /**
   * One object serves all frames; its blank camera is replaced before `listFish` first reads it.
   */
  private readonly _view: FishView = { camera: new Camera(), height: 0, dt: 0 };

  constructor({ parent, ...options }: FishSchoolsOptions) {
    super(options);
    // Species may share a model, so the set keeps one entry for each; `_firstKinds` later leads
    // from a model to its kinds in the batch.
    const models = new Set(this.groups.map(({ species }) => species.model));
    const { kinds, first } = schoolModelKinds([...models]);
    this._firstKinds = first;
    this.batch = new InstanceBatch('Fish', kinds, {
      maxInstances: this.fishCount,
      dynamic: true,
      fade: true,
    });
    const material = createFishMaterial(this.batch);
    const fadeMaterial = createFishMaterial(this.batch, { fade: true });
    this._materials = [material, fadeMaterial];
    this._mesh = this.batch.createMesh(material);
    this._fadeMesh = this.batch.createFadeMesh(fadeMaterial);
    this.group.name = 'Fish';
    this.group.add(this._fadeMesh, this._mesh);
    parent.add(this.group);
  }

  get fishCount(): number {
    return this.fish.count;
  }

  /** Lets the fish swim, and lists those that the camera sees. */
  update(dt: number, camera: Camera) {
    // Has to come first: it moves the fish and decides `isActive`, on which the rest depends.
    this.swim(dt, camera.position);
    if (this.isActive) {
      this._view.camera = camera;
      this._view.height = frameBlock.fields.outputResolution.value.y;
      // The pose goes on even while time stands still.
      this._view.dt = dt || 1 / 60;
      listFish(this, this.batch, this._firstKinds, this._view);
    }
    // While no group is active the listing is skipped and the batch's count can be left from an
    // earlier frame, so the count alone would not do.
    this._mesh.visible = this.isActive && this.batch.visibleInstances > 0;
    if (!this.isActive) this._fadeMesh.visible = false;
  }

  dispose() {
    this.batch.dispose();
    for (const material of this._materials) material.dispose();
    this.group.removeFromParent();
  }
}
