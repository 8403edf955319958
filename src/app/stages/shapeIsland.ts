import { Colliders } from '../../world/terrain/Colliders.ts';
import { TerrainData } from '../../world/terrain/TerrainData.ts';
import type { App } from '../App.ts';

export function shapeIsland(app: App) {
  app.terrainData = new TerrainData();
  app.colliders = new Colliders();
}
