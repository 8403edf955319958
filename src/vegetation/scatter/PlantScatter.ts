import { seededRandom } from '../../math/numbers.ts';
import { SpacingGrid } from '../../placement/SpacingGrid.ts';
import { createCover, type VegetationSite } from '../VegetationSite.ts';

export type Area = readonly [x0: number, z0: number, x1: number, z1: number];

/** What all kinds of plants share while they are placed, one kind after the other. */
export class PlantScatter {
  readonly random: () => number;
  /** Trunks and stems. */
  readonly trunks = new SpacingGrid(4);
  readonly crowns = new SpacingGrid(6);
  readonly cover = createCover();

  constructor(
    readonly site: VegetationSite,
    seed: number,
  ) {
    this.random = seededRandom(seed);
  }
}

/** Calls `visit` once for every cell of an area, somewhere within the cell. */
export function jitteredGrid(
  random: () => number,
  x0: number,
  z0: number,
  x1: number,
  z1: number,
  step: number,
  visit: (x: number, z: number) => void,
) {
  for (let z = z0; z < z1; z += step) {
    for (let x = x0; x < x1; x += step) {
      const jitteredX = x + random() * step;
      visit(jitteredX, z + random() * step);
    }
  }
}
