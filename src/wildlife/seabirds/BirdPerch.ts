import { Vector3 } from 'three';
import type { BoatModel } from '../../boat/BoatModel.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { VillageBuilding } from '../../village/VillageBuilding.ts';
import type { SeabirdKind } from './BirdAgent.ts';
import type { PerchingBird } from './PerchingBird.ts';
import { StandingThings, type ThingShapes } from './StandingThings.ts';

/** A place on which a seabird may rest. */
export interface BirdPerch {
  readonly x: number;
  readonly y: number;
  readonly z: number;
  readonly kind: 'rail' | 'roof' | 'boat' | 'sand';
  /** Who may use it. */
  readonly kinds: readonly SeabirdKind[];
  /** Who sits there or is on its way. */
  bird: PerchingBird | null;
  /** How far its birds look past the wind. */
  readonly yawJitter: number;
  /** On the boat, in her frame. */
  readonly local?: Vector3;
}

export interface PerchSites {
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders?: ThingShapes;
  village?: {
    readonly buildings: readonly Pick<VillageBuilding, 'x' | 'z' | 'ridgeTop' | 'stilts'>[];
  } | null;
  boatModel?: Pick<BoatModel, 'dimensions'>;
}

const GULLS: readonly SeabirdKind[] = ['gull'];
const GULLS_AND_PELICANS: readonly SeabirdKind[] = ['gull', 'pelican'];

const { pier } = WorldLayout;
/** Top of the rails. */
const perchRailHeight = pier.deckHeight + 0.95 + 0.0445;
/** Big birds have the end of the pier. */
const HEAD_START = pier.zEnd - pier.headDepth - 1;
/** Between two perches along the rails. */
const RAIL_SPACING = 6.5;
/** Where gulls loaf on the beach. */
const LOAFING = [-38, -31, -35, -27, 118, 124];
/** Ground that the sea doesn't reach. */
const DRY = 1.05;

/** All perches of the bay, first those on rails, then roofs, boat and sand. */
export function buildPerches(sites: PerchSites, random: () => number): BirdPerch[] {
  const perches: BirdPerch[] = [];
  const add = (perch: Pick<BirdPerch, 'x' | 'y' | 'z' | 'kind' | 'local'>, kinds = GULLS) =>
    perches.push({ ...perch, kinds, bird: null, yawJitter: (random() - 0.5) * 0.8 });

  const things = new StandingThings(sites.colliders);
  for (const { x, z } of railPoints(sites.colliders)) {
    if (things.blocks(new Vector3(x, perchRailHeight + 0.2, z), perchRailHeight + 0.3)) continue;
    if (perches.some(other => Math.hypot(other.x - x, other.z - z) < RAIL_SPACING)) continue;
    add({ x, y: perchRailHeight, z, kind: 'rail' }, z > HEAD_START ? GULLS_AND_PELICANS : GULLS);
  }
  for (const { x, z, ridgeTop, stilts } of sites.village?.buildings ?? []) {
    if (stilts && ridgeTop !== undefined) add({ x, y: ridgeTop, z, kind: 'roof' });
  }
  if (sites.boatModel) {
    const local = new Vector3(-0.5, sites.boatModel.dimensions.houseRoofHeight, 0.15);
    add({ x: 0, y: 0, z: 0, kind: 'boat', local });
  }
  for (const loafing of LOAFING) {
    const x = loafing + (random() - 0.5) * 2;
    const z = walkToBeach(sites.terrain, x) - (1.2 + 2.5 * random());
    add({ x, y: sites.terrain.heightAt(x, z), z, kind: 'sand' });
  }
  return perches;
}

function railPoints(colliders: PerchSites['colliders']): { x: number; z: number }[] {
  return (colliders?.boxes ?? []).flatMap(({ tag, center, half }) => {
    if (tag !== 'pierRail') return [];
    const alongZ = half.z > half.x;
    const length = 2 * Math.max(half.x, half.z);
    const count = Math.max(1, Math.floor(length / 3));
    return Array.from({ length: count }, (_, i) => {
      const offset = ((i + 0.5) / count - 0.5) * length;
      return { x: center.x + (alongZ ? 0 : offset), z: center.z + (alongZ ? offset : 0) };
    });
  });
}

/** Comes from inland, and ends where the sand gets wet. */
function walkToBeach(terrain: PerchSites['terrain'], x: number): number {
  let z = -60;
  while (z < -20 && terrain.heightAt(x, z) >= DRY) z += 0.25;
  return z;
}
