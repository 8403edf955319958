import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { SceneRenderer } from '../../render/SceneRenderer.ts';
import type { App } from '../App.ts';

/** Sea, shore, boat and animals, and the passes that draw them all. */
export async function buildSea(app: App) {
  const { engine, scene, camera } = app;
  const sceneRenderer = new SceneRenderer(engine.meshRenderer, scene, camera);
  app.sceneRenderer = sceneRenderer;
  // The horizon's colour stands for a sky that is not there yet.
  const { r, g, b } = sharedUniforms.horizonColor.value;
  sceneRenderer.clearColor = [r, g, b, 1];
}
