import { SpacingGrid } from '../../placement/SpacingGrid.ts';
import type { PlantRecords } from './PlantRecord.ts';

/** A rock as plants meet it. */
export interface Boulder {
  readonly x: number;
  readonly z: number;
  readonly size: number;
}

/** Of a rock's size: nothing grows so near to its middle. */
const SOLID = 0.8;

/** Takes away what would grow out of a rock; all else stays where it stands. */
export function uprootFromRocks(records: PlantRecords, rocks: readonly Boulder[]) {
  const taken = new SpacingGrid();
  for (const { x, z, size } of rocks) taken.add(x, z, SOLID * size);
  const { villagePalms, ...lists } = records;
  for (const [name, plants] of Object.entries(lists)) {
    records[name as keyof typeof lists] = plants.filter(({ x, z }) => taken.free(x, z, 0));
  }
}
