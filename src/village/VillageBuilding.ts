import type { VillageFootprint } from './VillageBuildContext.ts';

/** A house or shed, for those who perch on it, light it or keep off it. */
export interface VillageBuilding {
  name: string;
  x: number;
  z: number;
  floorY: number;
  roofTop: number;
  stilts: boolean;
  footprint: VillageFootprint;
}
