import { PlayerController } from '../../game/PlayerController.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';
import { launchBoat } from './buildBoat.ts';
import { buildBreakers } from './buildBreakers.ts';
import { buildShore } from './buildShore.ts';
import { buildWater, buildWaves } from './buildWater.ts';

/** Sea, shore, boat and animals. */
export async function buildSea(app: App) {
  flood(app);
  app.player = new PlayerController({
    camera: app.camera,
    input: app.input,
    terrain: required(app.terrainData, 'terrain data'),
    colliders: app.colliders,
    query: required(app.query, 'water query'),
  });
  launchBoat(app);
}

/** The sea, and its surf where there is land. */
export function flood(app: App) {
  const surface = buildWaves(app);
  if (!app.terrainGPU) {
    buildWater(app, surface);
    return;
  }
  buildShore(app, surface);
  buildWater(app, surface);
  buildBreakers(app, surface);
}
