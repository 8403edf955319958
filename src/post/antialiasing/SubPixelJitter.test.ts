import { PerspectiveCamera, Vector2 } from 'three';
import { expect, test } from 'vitest';
import { SubPixelJitter } from './SubPixelJitter.ts';

test('a camera at rest samples an even pattern; a moving one at once a smaller, then gently the old one', () => {
  const jitter = new SubPixelJitter();
  jitter.scale = 0.5;
  const camera = new PerspectiveCamera();
  const next = () => {
    const offset = jitter.aim(new Vector2(), 4, camera);
    jitter.advance();
    return offset.toArray();
  };
  const atRest = [
    [0, -1 / 12],
    [-1 / 8, 1 / 12],
    [1 / 8, -7 / 36],
    [-3 / 16, -1 / 36],
  ];
  for (const expected of atRest) expect(next()).toEqual(expected.map(x => expect.closeTo(x, 6)));
  camera.position.x += 0.02;
  camera.updateMatrixWorld();
  expect(next()).toEqual([0, expect.closeTo(-0.35 / 12, 6)]);
  const [x] = next();
  expect(x).toBeLessThan(-0.35 / 8);
  expect(x).toBeGreaterThan(-0.5 / 8);
  for (let i = 0; i < 44; i++) next();
  expect(next()[1]).toBeCloseTo(-7 / 36, 2);
});
