/*
 * Checks both halves of a view's frame block: the camera fields that writeCameraUniforms fills,
 * and the world fields that the pack hook takes from the main block. The first test needs its two
 * calls in order, because the second reads the jitter left by the first. The second test changes
 * shared module state and does not restore it.
 */
import { Matrix4, PerspectiveCamera, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { createViewFrameBlock, frameBlock, sharedUniforms, writeCameraUniforms } from './frameBlock.ts';

test('jitter moves every projected point by exactly its share of a pixel', () => {
  const block = createViewFrameBlock('view');
  const camera = new PerspectiveCamera(60, 2, 0.1, 1000);
  camera.position.set(3, 2, 1);
  writeCameraUniforms(camera, 1000, 500, { jitterX: 0.5, jitterY: -0.5, block });
  const { values } = block;
  // Two device units span the target, so half a pixel is 2 * 0.5 / 1000 = 0.001 across and 2 *
  // -0.5 / 500 = -0.002 down.
  expect(values.jitter.toArray()).toEqual([0.001, -0.002]);
  expect(values.prevJitter.toArray()).toEqual([0, 0]);
  const point = new Vector3(4, 3, -9);
  const moved = point.clone().applyMatrix4(values.viewProj);
  moved.sub(point.clone().applyMatrix4(values.viewProjNoJitter));
  expect(moved.x).toBeCloseTo(0.001, 12);
  expect(moved.y).toBeCloseTo(-0.002, 12);
  expect(values.prevViewProjNoJitter).toEqual(values.viewProjNoJitter);
  expect(values.prevCameraPos.toArray()).toEqual([3, 2, 1]);

  const prevViewProj = new Matrix4().makeScale(1, 2, 3);
  writeCameraUniforms(camera, 1000, 500, { prevViewProj, block });
  expect(values.prevJitter.toArray()).toEqual([0.001, -0.002]);
  expect(values.prevViewProjNoJitter).toEqual(prevViewProj);
});

test('a view follows the world but keeps its camera', () => {
  const block = createViewFrameBlock('view');
  block.fields.cameraPos.value = new Vector3(1, 2, 3);
  sharedUniforms.time.value = 42;
  frameBlock.fields.frameIndex.value = 7;
  block.onBeforePack?.(block);
  expect(block.values.time).toBe(42);
  expect(block.values.frameIndex).toBe(7);
  // Identity, not equality: the hook assigns the world's value object itself instead of copying
  // it.
  expect(block.values.sunDir).toBe(sharedUniforms.sunDir.value);
  expect(block.values.cameraPos.toArray()).toEqual([1, 2, 3]);
});
