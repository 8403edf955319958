/*
 * Strews the clutter once in the constructor and afterwards only hands the camera on.
 * `strewIsland` fills a mesh kit and also returns a mask and a list of instances. The kit becomes
 * the solid meshes, the mask goes to the pebbles and the instances go to the scanned models, so
 * strewing has to come first. Everything hangs from one group, which `dispose` takes out of the
 * scene.
 */
import { type Camera, Group, type Object3D } from 'three';
import { MeshKit } from '../render/kit/MeshKit.ts';
import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { TerrainMesh } from '../terrain/TerrainMesh.ts';
import { PropStamper } from '../village/PropStamper.ts';
import { assembleDebris, type ClutterLooks } from './assembleDebris.ts';
import { createDebrisNatureMaterial } from './materials/createDebrisNatureMaterial.ts';
import { DebrisPebbles } from './pebbles/DebrisPebbles.ts';
import type { ClutteredVillage, Surroundings } from './planner/Surroundings.ts';
import { LOG_TAG } from './planner/scanLog.ts';
import { strewIsland } from './planner/strewIsland.ts';
import { ScannedDebris } from './scanned/ScannedDebris.ts';

export interface DebrisOptions extends Omit<Surroundings, 'terrain' | 'village'> {
  scene: Object3D;
  terrain: Pick<TerrainMesh, 'data' | 'gpu'>;
  /** Lends its materials. */
  village: ClutteredVillage & ClutterLooks;
  seed?: number;
}

/** What the sea and the people leave lying about: all of it placed once, the same at every start. */
export class Debris {
  readonly group = new Group();
  readonly materials: { readonly nature: SceneMaterial };
  readonly meshes: readonly SceneMesh[];
  readonly pebbles: DebrisPebbles;
  /** Driftwood and shells that whole models show. */
  readonly scanned: ScannedDebris;
  /** Milliseconds of each stage. */
  readonly timings: Readonly<Record<string, number>>;

  constructor({ scene, terrain, village, seed, ...surroundings }: DebrisOptions) {
    const { data, gpu } = terrain;
    const start = performance.now();
    const kit = new MeshKit();
    const stamper = new PropStamper(kit);
    const strewn = strewIsland({ kit, stamper, terrain: data, village, seed, ...surroundings });
    const placed = performance.now();
    // Has to be set before `assembleDebris`, which draws the natural parts with it.
    this.materials = { nature: createDebrisNatureMaterial(gpu) };
    const ground = (x: number, z: number) => data.heightAt(x, z);
    const meshes = assembleDebris(kit, ground, village, this.materials.nature);
    const assembled = performance.now();
    this.pebbles = new DebrisPebbles({ terrain: data, gpu, mask: strewn.mask });
    this.meshes = [...meshes, this.pebbles.mesh];
    this.scanned = new ScannedDebris({ gpu, instances: strewn.scanned, parent: this.group });
    // Not awaited, as a constructor can't wait: the models may still be loading when it returns,
    // and `timings` leaves that wait out.
    void this._clearUnseenLogs(surroundings.colliders);
    const end = performance.now();
    // The `pebbles` stage also holds the set-up of the scanned models, since both lie between
    // `assembled` and `end`.
    this.timings = {
      ...strewn.timings,
      place: placed - start,
      assemble: assembled - placed,
      pebbles: end - assembled,
      total: end - start,
    };

    this.group.name = 'Debris';
    // The group stays at the origin; whoever moves it must call `updateMatrix` as well.
    this.group.matrixAutoUpdate = false;
    this.group.add(...(this.meshes as unknown as Object3D[]));
    scene.add(this.group);
  }

  /** Once a frame, with the main camera. */
  update(camera: Camera) {
    this.pebbles.update(camera);
    this.scanned.update(camera);
  }

  dispose() {
    // The list includes the mesh of the pebbles. Of the materials only `nature` is disposed of
    // below, because the others belong to the village.
    for (const mesh of this.meshes) mesh.geometry.dispose();
    this.materials.nature.dispose();
    this.pebbles.dispose();
    this.scanned.dispose();
    this.group.removeFromParent();
  }

  /** Nobody shall run into a log whose model could not be loaded. */
  private async _clearUnseenLogs(colliders: Colliders | undefined) {
    // Until loading has settled, the boxes of the logs stay solid even though nothing may be
    // visible there yet.
    await this.scanned.promise;
    if (!this.scanned.ready) colliders?.removeBoxes(LOG_TAG);
  }
}
