/*
 * Settles where plants stand on the island and turns the result into scene objects, all within the
 * constructor. The terrain and the village's obstacles make the site, the scatter reads the site,
 * and the greenery is built from the records that the scatter returns. Afterwards the owner passes
 * each frame's time and camera to update and finishes with dispose; both go straight to the
 * greenery.
 */
import type { Camera, Object3D } from 'three';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { Greenery } from './Greenery.ts';
import type { PlantRecords } from './scatter/PlantRecord.ts';
import { scatterPlants } from './scatter/scatterPlants.ts';
import { VegetationSite } from './VegetationSite.ts';
import { type PlantedVillage, villageObstacles } from './villageObstacles.ts';

export interface VegetationOptions {
  scene: Object3D;
  terrain: TerrainData;
  village?: PlantedVillage;
}

/** Everything that grows on the island, the same at every start. */
export class Vegetation {
  readonly site: VegetationSite;
  /** Every plant's place; debris and animals read them. */
  readonly records: PlantRecords;
  readonly greenery: Greenery;
  /** Milliseconds. */
  readonly timings: Readonly<Record<'scatter' | 'total', number>>;

  constructor({ scene, terrain, village }: VegetationOptions) {
    const start = performance.now();
    this.site = new VegetationSite(terrain, villageObstacles(village));
    this.records = scatterPlants(this.site);
    const scatter = performance.now() - start;
    this.greenery = new Greenery(this.records);
    // The group belongs to the greenery, so it can be named and added only once that exists.
    this.group.name = 'Vegetation';
    scene.add(this.group);
    // The total includes the scatter; the difference is the time for building the greenery.
    this.timings = { scatter, total: performance.now() - start };
  }

  get group(): Object3D {
    return this.greenery.group;
  }

  /** Once a frame, with the main camera. */
  update(dt: number, camera: Camera) {
    this.greenery.update(dt, camera);
  }

  dispose() {
    this.greenery.dispose();
  }
}
