import type { VillageFootprint } from './VillageBuildContext.ts';

/** A house or shed, for those who perch on it, light it or keep off it. */
export interface VillageBuilding {
  name: string;
  x: number;
  z: number;
  floorY: number;
  roofTop: number;
  /** On which a bird stands; sheds have flat roofs. */
  ridgeTop?: number;
  stilts: boolean;
  footprint: VillageFootprint;
}
