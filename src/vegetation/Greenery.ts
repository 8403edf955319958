/*
 * Turns plant records into instanced meshes under one group and keeps them matched to the camera.
 * Leaf pictures feed the canopy material and the baking of crown pictures, which in turn feed the
 * impostor material. The constructor only wires these together; baking waits for the first update,
 * and every update then refreshes the plant types around the camera.
 */
import { type Camera, Group, type Object3D } from 'three';
import { createCanopyMaterial } from './crowns/canopyMaterial.ts';
import { buildCrownGroups } from './crowns/crownGroups.ts';
import { ImpostorAtlas } from './crowns/ImpostorAtlas.ts';
import { createImpostorBakeMaterials } from './crowns/impostorBakeMaterials.ts';
import { createImpostorMaterial } from './crowns/impostorMaterial.ts';
import { LeafClusterAtlas } from './crowns/LeafClusterAtlas.ts';
import { createPlantMaterial } from './foliage/plantMaterial.ts';
import { stepVegParams, VegParams } from './foliage/vegModule.ts';
import { createPlantTypes, type PlantMaterials } from './plantTypes.ts';
import { refreshTypes } from './refreshTypes.ts';
import type { PlantRecords } from './scatter/PlantRecord.ts';
import type { VegetationType } from './VegetationType.ts';

/** Draws plants wherever they were placed: in full around the camera, and simply beyond. */
export class Greenery {
  readonly group = new Group();
  readonly leafAtlas = new LeafClusterAtlas();
  readonly atlas: ImpostorAtlas;
  readonly materials: PlantMaterials;
  readonly types: readonly VegetationType[];
  /** Milliseconds that the pictures of leaves and crowns took. */
  bakeTime = 0;

  constructor(records: PlantRecords) {
    this.atlas = new ImpostorAtlas(buildCrownGroups(), createImpostorBakeMaterials(this.leafAtlas));
    this.materials = {
      leaf: createPlantMaterial(),
      canopy: createCanopyMaterial(this.leafAtlas),
      impostor: createImpostorMaterial(this.atlas),
    };
    this.types = createPlantTypes(records, this.materials);
    this.group.matrixAutoUpdate = false;
    for (const type of this.types) this.group.add(...(type.meshes as unknown as Object3D[]));
    // Automatic matrices are off for the group, so its world matrix and those of its children are
    // forced here. Moving the group later needs its matrices updated by hand.
    this.group.updateMatrixWorld(true);
  }

  /** Once a frame, with the main camera. */
  update(dt: number, camera: Camera) {
    if (!this.atlas.baked) this._bake();
    stepVegParams(dt, camera);
    // The camera position is read from the shared parameters, so they have to be stepped with this
    // frame's camera first.
    refreshTypes(this.types, VegParams.fields.camPos.value);
  }

  dispose() {
    // This detaches the whole group, including meshes that others have added to it.
    this.group.removeFromParent();
    for (const { meshes } of this.types) for (const mesh of meshes) mesh.geometry.dispose();
    for (const material of Object.values(this.materials)) material.dispose();
    this.atlas.dispose();
    this.leafAtlas.dispose();
  }

  private _bake() {
    const start = performance.now();
    // The leaves go first, because the materials that bake the crowns draw with this atlas.
    this.leafAtlas.bake();
    this.atlas.bake();
    this.bakeTime = performance.now() - start;
  }
}
