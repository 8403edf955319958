import { type Camera, Group, type Object3D } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import type { Material } from '../../render/Material.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { createCanopyMaterial } from './crowns/canopyMaterial.ts';
import { buildCrownGroups } from './crowns/crownGroups.ts';
import { ImpostorAtlas } from './crowns/ImpostorAtlas.ts';
import { createImpostorBakeMaterials } from './crowns/impostorBakeMaterials.ts';
import { createImpostorMaterial } from './crowns/impostorMaterial.ts';
import { LeafClusterAtlas } from './crowns/LeafClusterAtlas.ts';
import { createPlantMaterial } from './foliage/plantMaterial.ts';
import { VegParams } from './foliage/vegModule.ts';
import { createPlantTypes } from './plantTypes.ts';
import { refreshTypes } from './refreshTypes.ts';
import type { PlantRecords } from './scatter/PlantRecord.ts';
import { scatterPlants } from './scatter/scatterPlants.ts';
import { VegetationSite } from './VegetationSite.ts';
import type { VegetationType } from './VegetationType.ts';
import { type PlantedVillage, villageObstacles } from './villageObstacles.ts';

export interface VegetationOptions {
  scene: Object3D;
  terrain: TerrainData;
  village?: PlantedVillage;
}

/** Everything that grows on the island, the same at every start. */
export class Vegetation {
  readonly scene: Object3D;
  readonly terrain: TerrainData;
  readonly group = new Group();
  readonly site: VegetationSite;
  /** Every plant's place; debris and animals read them. */
  readonly records: PlantRecords;
  readonly leafAtlas = new LeafClusterAtlas();
  readonly atlas: ImpostorAtlas;
  readonly materials: readonly Material[];
  readonly types: readonly VegetationType[];
  /** Milliseconds. */
  readonly timings = { scatter: 0, total: 0, bake: 0 };
  private readonly _bakeMaterials = createImpostorBakeMaterials(this.leafAtlas);

  constructor({ scene, terrain, village }: VegetationOptions) {
    const start = performance.now();
    this.scene = scene;
    this.terrain = terrain;
    this.group.name = 'Vegetation';
    this.group.matrixAutoUpdate = false;
    this.site = new VegetationSite(terrain, villageObstacles(village));
    this.records = scatterPlants(this.site);
    this.timings.scatter = performance.now() - start;

    this.atlas = new ImpostorAtlas(buildCrownGroups(), this._bakeMaterials);
    const leaf = createPlantMaterial();
    const canopy = createCanopyMaterial(this.leafAtlas);
    const impostor = createImpostorMaterial(this.atlas);
    this.materials = [leaf, canopy, impostor];
    this.types = createPlantTypes(this.records, { leaf, canopy, impostor });
    for (const type of this.types) this.group.add(...(type.meshes as unknown as Object3D[]));
    scene.add(this.group);
    this.group.updateMatrixWorld(true);
    this.timings.total = performance.now() - start;
  }

  /** Once a frame, with the main camera. */
  update(dt: number, camera: Camera) {
    if (!this.atlas.baked) this._bake();
    const { camPos, gustOffset } = VegParams.fields;
    const { windDir, windSpeed } = sharedUniforms;
    camera.updateMatrixWorld();
    camPos.value.setFromMatrixPosition(camera.matrixWorld);
    // The ground's meadow keeps the same pace.
    gustOffset.value.addScaledVector(windDir.value, (0.7 * windSpeed.value + 1.5) * dt);
    refreshTypes(this.types, camPos.value);
  }

  dispose() {
    this.group.removeFromParent();
    for (const type of this.types) for (const mesh of type.meshes) mesh.geometry.dispose();
    for (const material of this.materials) material.dispose();
    this.atlas.dispose();
    this.leafAtlas.dispose();
  }

  private _bake() {
    const start = performance.now();
    this.leafAtlas.bake();
    this.atlas.bake();
    this.timings.bake = performance.now() - start;
  }
}
