import { placeRocks } from '../../debris/rocks/placeRocks.ts';
import { Vegetation } from '../../vegetation/Vegetation.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The plants keep out of the village, which has levelled its ground by now, and don't grow out of rocks. */
export function plantIsland(app: App) {
  const { scene, village } = app;
  const terrain = required(app.terrainData, 'terrain data');
  const rocks = placeRocks(terrain, { footprints: village?.getFootprints() });
  app.rockSites = rocks;
  app.vegetation = new Vegetation({ scene, terrain, village, rocks });
}
