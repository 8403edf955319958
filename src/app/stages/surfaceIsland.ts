/*
 * Turns the finished heights into visible ground: first the shore field, then the GPU textures
 * made from heights and field, then the mesh that uses both. Each step needs the result of the one
 * before. It has to follow buildVillage, which still changes the heights.
 */
import { GroundBounce } from '../../light/GroundBounce.ts';
import { buildShoreField } from '../../terrain/ShoreField.ts';
import { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { TerrainMesh } from '../../terrain/TerrainMesh.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { App } from '../App.ts';
import { nextDisplay } from '../nextDisplay.ts';
import { required } from '../required.ts';

/** The ground that one sees: the swell's way to the shore, terrain textures and mesh, rocks and debris. */
export async function surfaceIsland(app: App) {
  const { scene } = app;
  const terrainData = required(app.terrainData, 'terrain data');
  const { x, y } = WorldLayout.swellDir;
  app.shoreField = buildShoreField(terrainData, { res: 512, swellDir: [x, y] });
  // Waits for the display between the heavy steps, so the page isn't held up for all of them at
  // once.
  await nextDisplay();
  app.terrainGPU = new TerrainGPU(terrainData, app.shoreField);
  app.groundBounce = new GroundBounce({ terrain: app.terrainGPU, clouds: app.clouds });
  await nextDisplay();
  app.terrain = new TerrainMesh({ scene, terrainData, terrainGPU: app.terrainGPU });
  app.terrain.material.appliesHillShadow = true;
  app.terrain.material.localLightsCheap = true;
  // Marks the mesh as not moving by itself, as the sand plane is too.
  app.terrain.mesh.staticVelocity = true;
}
