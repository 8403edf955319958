import type { PlantedVillage } from '../../placement/villageObstacles.ts';
import type { Colliders } from '../../terrain/Colliders.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { VillageFootprint } from '../../village/VillageBuildContext.ts';
import type { VillageBuilding } from '../../village/VillageBuilding.ts';
import type { RockInstance } from '../rocks/RockPlacer.ts';

interface Stem {
  readonly x: number;
  readonly z: number;
  /** Scale. */
  readonly s: number;
}

/** The plants among which things lie. */
export interface StandingPlants {
  readonly palms: readonly Stem[];
  readonly trees: readonly Stem[];
  readonly bananas: readonly Stem[];
  readonly youngPalms: readonly Stem[];
}

export interface ClutteredVillage extends PlantedVillage {
  readonly buildings: readonly Pick<VillageBuilding, 'name' | 'x' | 'z' | 'floorY' | 'stilts'>[];
  getFootprints(): readonly VillageFootprint[];
}

/** The world as it stands when clutter comes to it. Whatever is missing neither attracts nor blocks anything. */
export interface Surroundings {
  terrain: TerrainData;
  village?: ClutteredVillage;
  vegetation?: { readonly records: StandingPlants };
  rocks?: { readonly instances: readonly Pick<RockInstance, 'x' | 'y' | 'z' | 'size'>[] };
  /** Read for what stands in the way; larger things add their own. */
  colliders?: Colliders;
  /** Ground that something built later needs. */
  reserved?: readonly { readonly x: number; readonly z: number; readonly r: number }[];
}
