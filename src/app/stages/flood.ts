import type { App } from '../App.ts';
import { buildBreakers } from './buildBreakers.ts';
import { buildShore } from './buildShore.ts';
import { buildWater, buildWaves } from './buildWater.ts';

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
