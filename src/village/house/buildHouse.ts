import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';
import { addAnnex } from './addAnnex.ts';
import { addFoundation } from './addFoundation.ts';
import { addOpenings } from './addOpenings.ts';
import { addPorch } from './addPorch.ts';
import { addRoof } from './addRoof.ts';
import { addStoop } from './addStoop.ts';
import { addRimJoists, addWalls } from './addWalls.ts';
import { House } from './House.ts';
import type { HouseSpec } from './HouseSpec.ts';
import { addAntenna, addChimney, addGutter, addStovepipe } from './roofExtras.ts';
import { addBuoysOnWall, addTank, addWoodpileBeside } from './yardExtras.ts';

interface BuiltHouse {
  floorY: number;
  roofTop: number;
  ridgeTop: number;
  footprint: VillageFootprint;
}

/**
 * Builds a timber house with everything that belongs to it. All builders of the village draw from one stream: the
 * order of the steps, and of the parts within them, is part of the world.
 */
export function buildHouse(ctx: VillageBuildContext, spec: HouseSpec): BuiltHouse {
  const house = new House(ctx, spec);
  const { x, z, yaw, w, d } = spec;

  ctx.B.pushAt(x, 0, z, yaw);
  addFoundation(house);
  addRimJoists(house);
  addWalls(house);
  addRoof(house);
  addOpenings(house);
  if (spec.porch) addPorch(house, spec.porch);
  else addStoop(house);
  if (spec.stovepipe) addStovepipe(house);
  if (spec.chimney) addChimney(house, spec.chimney);
  if (spec.antenna) addAntenna(house);
  if (spec.gutter) addGutter(house);
  if (spec.annex) addAnnex(house, spec.annex);
  if (spec.buoys) addBuoysOnWall(house, spec.buoys);
  ctx.B.pop();
  if (spec.tank) addTank(house, spec.tank);
  if (spec.woodpile) addWoodpileBeside(house, spec.woodpile);

  const { floor: floorY, roofTop, lowestGround } = house;
  const bottom = lowestGround - 0.3;
  house.frame.addBoxL(0, (bottom + roofTop) / 2, 0, w / 2 + 0.06, (roofTop - bottom) / 2, d / 2 + 0.06, {
    tag: 'house',
  });
  const r = Math.hypot(w, d + 2 * Math.max(house.porchDepth, house.annexDepth)) / 2 + 0.8;
  // Over the line of the ridge lie its cap, or the straw.
  const ridgeTop = house.roof.ridgeY + (house.roof.thatch ? 0.14 : 0.02);
  return { floorY, roofTop, ridgeTop, footprint: { x, z, r, kind: 'building' } };
}
