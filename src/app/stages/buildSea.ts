import { PlayerController } from '../../game/PlayerController.ts';
import { SceneRenderer } from '../../render/SceneRenderer.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';
import { buildWater, buildWaves } from './buildWater.ts';

/** Sea, shore, boat and animals, and the passes that draw them all. */
export async function buildSea(app: App) {
  const { engine, scene, camera, sky } = app;
  const surface = buildWaves(app);
  const sceneRenderer = new SceneRenderer(engine.meshRenderer, scene, camera);
  sceneRenderer.background = sky?.background;
  app.sceneRenderer = sceneRenderer;
  buildWater(app, surface, sceneRenderer);
  app.player = new PlayerController({
    camera,
    input: app.input,
    terrain: required(app.terrainData, 'terrain data'),
    colliders: app.colliders,
    query: required(app.query, 'water query'),
  });
}
