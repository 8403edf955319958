/*
 * Drives a fly camera with faked keys and mouse movement and checks the velocity, yaw and pitch it
 * ends with. Each test builds its cameras through one helper, whose look movement is not used up:
 * every update turns by it again.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { FlyCamera } from './FlyCamera.ts';

function flyWith(keys: string, look = { x: 0, y: 0 }) {
  const held = keys.split(' ');
  const input = { down: (code: string) => held.includes(code), consumeLook: () => look };
  return new FlyCamera(new PerspectiveCamera(), input);
}

test('it flies where it looks, at the pace of its keys', () => {
  // With yaw and pitch at zero, forward is -z. The keys add up to one direction that is then set
  // to full length, so KeyW with Space gives 8 / √2 on each axis.
  const cases: [keys: string, velocity: [number, number, number]][] = [
    ['KeyW', [0, 0, -8]],
    ['KeyD', [8, 0, 0]],
    ['KeyW KeyS', [0, 0, 0]],
    ['KeyW Space', [0, 8 / Math.SQRT2, -8 / Math.SQRT2]],
    ['KeyS ShiftLeft', [0, 0, 48]],
  ];
  for (const [keys, velocity] of cases) {
    const fly = flyWith(keys);
    for (let step = 0; step < 60; step++) fly.update(0.05);
    expect(fly.velocity.distanceTo(new Vector3(...velocity)), keys).toBeLessThan(1e-6);
  }
});

// A blend of plain rate times dt would fail here: 0.8 of the way in one step of 0.1, but about
// 0.57 in ten steps of 0.01.
test('the approach to its pace does not depend on the frame rate', () => {
  const [slow, fast] = [flyWith('KeyW'), flyWith('KeyW')];
  slow.update(0.1);
  for (let step = 0; step < 10; step++) fast.update(0.01);
  expect(slow.velocity.z).toBeCloseTo(fast.velocity.z, 9);
});

// Upward movement of 10,000 runs far past the pitch limit and must stop exactly at 1.55.
test('the mouse turns it, and never over its head', () => {
  const fly = flyWith('', { x: 100, y: -10_000 });
  fly.setPose(new Vector3(15, 3, -58), Math.PI, 0);
  fly.update(0.016);
  expect(fly.yaw).toBeCloseTo(Math.PI - 0.22);
  expect(fly.pitch).toBe(1.55);
});
