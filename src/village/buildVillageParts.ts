/*
 * Calls the builders of the village one after another and gathers what they return. The drawn
 * houses go to levelPads with the terrain before anything is built, since sheds, boathouse and
 * stall take their heights from the ground. The pier precedes the main walk, which starts at the
 * foot of its steps. Meshes, colliders and lamps go into the shared context; the returned parts
 * describe only places and extents.
 */
import type { TerrainData } from '../terrain/TerrainData.ts';
import { type BoardwalkPath, buildBoardwalk } from './boardwalk/buildBoardwalk.ts';
import { buildBoathouse } from './buildings/buildBoathouse.ts';
import { buildMarketStall } from './buildings/buildMarketStall.ts';
import { buildShed } from './buildings/buildShed.ts';
import { buildHouse } from './house/buildHouse.ts';
import { addBeachProps } from './layout/addBeachProps.ts';
import { addPlaza } from './layout/addPlaza.ts';
import { addYardProps } from './layout/addYardProps.ts';
import { boathouse, mainWalk, marketStall, sheds, sideWalks } from './layout/buildings.ts';
import { drawHouses } from './layout/drawHouses.ts';
import { levelPads } from './layout/levelPads.ts';
import { buildPier } from './pier/buildPier.ts';
import type { PierContext, PierInfo } from './pier/PierContext.ts';
import type { VillageFootprint } from './VillageBuildContext.ts';
import type { VillageBuilding } from './VillageBuilding.ts';

/** No lamp stands this far apart on a walk. */
const NO_LIGHTS = 1e9;

export interface VillageParts {
  pierInfo: PierInfo;
  path: BoardwalkPath;
  sidePaths: BoardwalkPath[];
  /**
   * Houses and sheds only; the boathouse and the market stall appear just among the footprints.
   */
  buildings: VillageBuilding[];
  footprints: VillageFootprint[];
}

/**
 * Builds all that stands in the village into the context's kit. All builders draw from one stream of random numbers:
 * their order, and the order of draws in each, is what makes the village the same at every start.
 */
export function buildVillageParts(ctx: PierContext, terrain: TerrainData): VillageParts {
  const houses = drawHouses(ctx.rand);
  levelPads(terrain, houses);
  const pierInfo = buildPier(ctx);
  const { x, y, z } = pierInfo.stepFoot;
  // The walk begins 0.05 beyond the step foot along z and 0.24 above it, then follows the fixed
  // points.
  const path = buildBoardwalk(ctx, [[x, z + 0.05], ...mainWalk], { startY: y + 0.24, lightEvery: 70 });
  const footprints = [addPlaza(ctx)];

  const buildings: VillageBuilding[] = [];
  for (const house of houses) {
    const { name, foundation } = house;
    buildings.push({
      name,
      x: house.x,
      z: house.z,
      stilts: foundation === 'stilts',
      ...buildHouse(ctx, house),
    });
  }
  for (const shed of sheds) {
    buildings.push({ name: shed.name, x: shed.x, z: shed.z, stilts: false, ...buildShed(ctx, shed) });
  }
  // Must wait until both loops are done, or the sheds would be missing from the footprints.
  footprints.push(...buildings.map(({ footprint }) => footprint));

  // Stays after the buildings: moved up, its draws would change every house that follows.
  const sidePaths = sideWalks.map(points =>
    buildBoardwalk(ctx, points, { width: 1.1, lift: 0.2, lightEvery: NO_LIGHTS }),
  );
  footprints.push(buildBoathouse(ctx, boathouse).footprint);
  footprints.push(buildMarketStall(ctx, marketStall).footprint);
  footprints.push(...addBeachProps(ctx));
  addYardProps(ctx);
  return { pierInfo, path, sidePaths, buildings, footprints };
}
