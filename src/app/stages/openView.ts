/*
 * Starts the GPU engine, then creates the scene renderer and sets the opening camera pose.
 */
import { Vector3 } from 'three';
import { GPU } from '../../gpu/GPU.ts';
import { SceneRenderer } from '../../render/drawing/SceneRenderer.ts';
import type { App } from '../App.ts';

const NEAR = 0.1;

/** Opens the GPU, and places what one looks with. */
export async function openView(app: App) {
  const { engine, scene, camera, fly, qs } = app;
  // Comes before the scene renderer, which is built on the engine's mesh renderer.
  await engine.init();
  if (qs.has('bench')) GPU.waitPatiently();
  camera.near = NEAR;
  // three.js applies a changed near plane only once the projection matrix is rebuilt.
  camera.updateProjectionMatrix();
  app.sceneRenderer = new SceneRenderer(engine.meshRenderer, scene, camera);
  fly.setPose(new Vector3(20, 6, -20), 0.9 * Math.PI, -0.12);
}
