import { PlayerController } from '../../game/PlayerController.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';
import { launchBoat } from './buildBoat.ts';
import { buildShore } from './buildShore.ts';
import { buildWater, buildWaves } from './buildWater.ts';

/** Sea, shore, boat and animals. */
export async function buildSea(app: App) {
  const surface = buildWaves(app);
  buildShore(app, surface);
  buildWater(app, surface);
  if (app.schools) app.schools.spray = app.spray;
  app.player = new PlayerController({
    camera: app.camera,
    input: app.input,
    terrain: required(app.terrainData, 'terrain data'),
    colliders: app.colliders,
    query: required(app.query, 'water query'),
  });
  launchBoat(app);
}
