/*
 * Checks that a watch reports a changed view once and ignores moves below its step.
 */
import { PerspectiveCamera } from 'three';
import { expect, it } from 'vitest';
import { ViewWatch } from './ViewWatch.ts';

/**
 * The first call already records the camera at the origin, so the tests start from a known view.
 */
function setup() {
  const camera = new PerspectiveCamera(60, 1, 0.1, 500);
  const watch = new ViewWatch(0.5);
  const first = watch.hasChanged(camera);
  return { camera, watch, first };
}

it('sees a first view, and rests while the camera does', () => {
  const { camera, watch, first } = setup();
  expect(first).toBe(true);
  camera.position.x = 0.4;
  expect(watch.hasChanged(camera)).toBe(false);
});

// Each change alone passes its limit: 0.6 exceeds the step of 0.5, a turn of 0.01 exceeds 0.002,
// and the projection changes must match exactly.
it.each<[string, (camera: PerspectiveCamera) => void]>([
  ['a step', camera => camera.position.setX(0.6)],
  ['a turn', camera => camera.rotateY(0.01)],
  ['a wider field of view', camera => Object.assign(camera, { fov: 90 }).updateProjectionMatrix()],
  ['a wider window', camera => Object.assign(camera, { aspect: 2 }).updateProjectionMatrix()],
])('notices %s once', (_what, change) => {
  const { camera, watch } = setup();
  change(camera);
  expect(watch.hasChanged(camera)).toBe(true);
  expect(watch.hasChanged(camera)).toBe(false);
});
