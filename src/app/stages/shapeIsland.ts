/*
 * Grows the island's heights, with nextDisplay handed to the generator, and provides the colliders
 * that village, rocks and boat are given later.
 */
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import type { App } from '../App.ts';
import { nextDisplay } from '../nextDisplay.ts';

export async function shapeIsland(app: App) {
  app.terrainData = await TerrainData.growSlowly(nextDisplay);
  app.colliders = new Colliders();
}
