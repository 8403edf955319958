/*
 * Ties together the floor, the placer that reads and stamps that same floor, and the habitat map.
 * The one seeded generator is shared, so the order of draws decides what grows where.
 */
import { seededRandom } from '../../math/numbers.ts';
import type { ReefVariants } from '../organisms/buildReefVariants.ts';
import { HabitatMap } from './HabitatMap.ts';
import { ReefFloor } from './ReefFloor.ts';
import { ReefPlacer, type ReefTerrain } from './ReefPlacer.ts';

/** What the planters of reef, bay and meadows share. */
export class ReefSite {
  readonly rng = seededRandom(20260923);
  readonly floor: ReefFloor;
  readonly placer: ReefPlacer;
  readonly habitats: HabitatMap;
  /** Items by what they were planted as. */
  readonly counts: Record<string, number> = {};

  constructor(
    readonly terrain: ReefTerrain,
    models: ReefVariants['models'],
  ) {
    const heightAt = (x: number, z: number) => terrain.heightAt(x, z);
    this.floor = new ReefFloor(heightAt);
    this.placer = new ReefPlacer(terrain, models, this.floor);
    // Gets the bare terrain height, so stamped reef does not change the habitat.
    this.habitats = new HabitatMap(heightAt);
  }

  /** Whether something solid stands there. */
  isBuiltUp(x: number, z: number): boolean {
    // A cell without a stamp holds −Infinity and gives false; a stamped surface must rise more
    // than 0.05 above the sea floor.
    return this.floor.structureAt(x, z) > this.terrain.heightAt(x, z) + 0.05;
  }

  count(what: string) {
    this.counts[what] = (this.counts[what] ?? 0) + 1;
  }
}
