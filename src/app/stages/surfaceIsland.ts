import { buildShoreField } from '../../world/terrain/ShoreField.ts';
import { TerrainGPU } from '../../world/terrain/TerrainGPU.ts';
import { TerrainMesh } from '../../world/terrain/TerrainMesh.ts';
import { WorldLayout } from '../../world/terrain/WorldLayout.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The ground that one sees: shore field, terrain textures and mesh, rocks and debris. */
export function surfaceIsland(app: App) {
  const { scene, renderer } = app;
  const terrainData = required(app.terrainData, 'terrain');
  const shoreField = buildShoreField(terrainData, { res: 512, swellDir: [WorldLayout.swellDir.x, WorldLayout.swellDir.y] });
  const terrainGPU = new TerrainGPU(terrainData, shoreField);
  app.terrainGPU = terrainGPU;
  app.terrain = new TerrainMesh({ scene, terrainData, terrainGPU, renderer });
  app.terrain.material.appliesHillShadow = true;
}
