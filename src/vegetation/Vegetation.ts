/*
 * Plants the island once, at construction, and then passes each frame on to trees and grass.
 * Terrain and village obstacles form a site, from which the plant records and the groundcover mask
 * are derived; the records become the greenery and the mask feeds the grass. Both share one group,
 * which is added to the scene.
 */
import type { Camera, Object3D } from 'three';
import { type PlantedVillage, villageObstacles } from '../placement/villageObstacles.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { Greenery } from './Greenery.ts';
import { GrassField } from './grass/GrassField.ts';
import { buildGroundcoverMask } from './grass/groundcoverMask.ts';
import type { PlantRecords } from './scatter/PlantRecord.ts';
import { scatterPlants } from './scatter/scatterPlants.ts';
import { type Boulder, uprootFromRocks } from './scatter/uprootFromRocks.ts';
import { VegetationSite } from './VegetationSite.ts';

export interface VegetationOptions {
  scene: Object3D;
  terrain: TerrainData;
  village?: PlantedVillage;
  rocks?: readonly Boulder[];
}

/** Everything that grows on the island, the same at every start. */
export class Vegetation {
  readonly site: VegetationSite;
  /** Every plant's place; debris and animals read them. */
  readonly records: PlantRecords;
  readonly greenery: Greenery;
  readonly grass: GrassField;
  /** Milliseconds. */
  readonly timings: Readonly<Record<'scatter' | 'mask' | 'total', number>>;

  constructor({ scene, terrain, village, rocks = [] }: VegetationOptions) {
    const start = performance.now();
    this.site = new VegetationSite(terrain, villageObstacles(village));
    this.records = scatterPlants(this.site);
    // The result lies in the records themselves, so this has to run before the greenery builds its
    // instances from them.
    uprootFromRocks(this.records, rocks);
    const scatter = performance.now() - start;
    const mask = buildGroundcoverMask(this.site);
    // Marks are taken from one start: if scattering ends at 120 ms and the mask at 150, the mask
    // took 30. The total excludes the atlas baking, which happens in the first update.
    const masked = performance.now() - start - scatter;
    this.greenery = new Greenery(this.records);
    this.grass = new GrassField({ terrain, mask });
    this.group.name = 'Vegetation';
    this.group.add(...(this.grass.meshes as unknown as Object3D[]));
    // The greenery updated its matrices before the grass joined the group, so they are forced once
    // more.
    this.group.updateMatrixWorld(true);
    scene.add(this.group);
    this.timings = { scatter, mask: masked, total: performance.now() - start };
  }

  get group(): Object3D {
    return this.greenery.group;
  }

  /** Once a frame, with the main camera. */
  update(dt: number, camera: Camera) {
    this.greenery.update(dt, camera);
    this.grass.update(camera);
  }

  dispose() {
    // This also takes the grass meshes out of the scene, as they hang in the greenery's group.
    this.greenery.dispose();
    this.grass.dispose();
  }
}
