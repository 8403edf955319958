/*
 * Hands the wildlife what it lives among: ground, village, plants, boat and sea. It is the last
 * step of buildSea, so the boat's controller, the query and the spray are in place.
 */
import { Wildlife } from '../../wildlife/Wildlife.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** Birds and crabs find their homes once everything stands. */
export function buildWildlife(app: App) {
  const { scene, village, colliders, vegetation, boatCtl, boat, query, spray, csm, shore, terrainGPU } = app;
  app.wildlife = new Wildlife({
    scene,
    terrain: required(app.terrainData, 'terrain data'),
    village,
    colliders,
    vegetation,
    boat: boatCtl,
    boatModel: boat,
    query,
    spray,
    csm,
    shore,
    terrainGPU,
  });
}
