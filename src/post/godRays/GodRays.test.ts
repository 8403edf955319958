import { expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { createHazeParams } from '../haze/hazeParams.ts';
import { GodRays } from './GodRays.ts';

const params = createHazeParams();
const rays = new GodRays(params);

/** Places the sun as seen by eyes that look along −z; the picture's edge lies at 1 to the right and above. */
function aim(x: number, y: number, z: number) {
  writeCameraUniforms(new ReversedDepthCamera(90, 1, 0.1, 1000), 100, 100);
  sharedUniforms.sunDir.value.set(x, y, z).normalize();
  rays.aim();
  const { sunUV, ssFade } = params.fields;
  return { x: sunUV.value.x, y: sunUV.value.y, fade: ssFade.value };
}

test('a low sun in the picture has rays', () => {
  const ahead = aim(0.5, 0.25, -1);
  expect(ahead.x).toBeCloseTo(0.75);
  expect(ahead.y).toBeCloseTo(0.375);
  expect(ahead.fade).toBe(1);
  // Just outside its rays still reach in.
  expect(aim(1.5, 0, -1).fade).toBeGreaterThan(0);
  expect(aim(2.4, 0, -1).fade).toBe(0);
  expect(aim(0, 1, -0.8).fade).toBeLessThan(0.1);
});

test('a sun behind the eye has none, and is not looked for', () => {
  const before = aim(0.5, 0.25, -1);
  expect(aim(0.1, 0.1, 1)).toEqual({ ...before, fade: 0 });
});
