import { GPU } from '../gpu/GPU.ts';
import type { App } from './App.ts';

/** Has every pipeline of the world compiled while the loading screen still shows. */
export async function precompile(app: App) {
  const { post, refraction, waterMaterial } = app;
  const { meshRenderer } = app.engine;
  const refracted = refraction?.enabled ?? false;
  requestPipelines(app);
  if (post && !post._built) {
    post._build();
    post._outW = 0;
  }
  await GPU.pipelinesReady();

  meshRenderer.precompiling = true;
  if (refraction) refraction.enabled = true;
  try {
    app.sceneRenderer?.renderHullMasks();
    // The sea has a pipeline without and one with the boat's hull in it.
    for (const hull of waterMaterial ? [0, 1] : [0]) {
      if (waterMaterial) waterMaterial.hullOverride = hull;
      app.frame(1 / 60);
    }
  } catch (error) {
    console.warn('precompile failed', error);
  }
  if (waterMaterial) waterMaterial.hullOverride = null;
  if (refraction) refraction.enabled = refracted;
  meshRenderer.precompiling = false;
  await GPU.pipelinesReady();
  await GPU.requireDevice().queue.onSubmittedWorkDone();
}

/** Those of land and sea take longest by far: asked for first, they compile beside all others. */
export function requestPipelines({
  scene,
  engine,
  csm,
  query,
  refraction,
  sceneRenderer,
  waterMaterial,
  portrait,
}: App) {
  for (const hull of waterMaterial ? [0, 1] : [0]) {
    if (waterMaterial) waterMaterial.hullOverride = hull;
    sceneRenderer?.prepare();
  }
  refraction?.prepare();
  csm?.prepare(scene, engine.meshRenderer);
  query?.prepare();
  portrait?.prepare();
}
