import { Vegetation } from '../../vegetation/Vegetation.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The plants keep out of the village, which has levelled its ground by now. */
export function plantIsland(app: App) {
  const { scene, village } = app;
  const terrain = required(app.terrainData, 'terrain data');
  app.vegetation = new Vegetation({ scene, terrain, village });
}
