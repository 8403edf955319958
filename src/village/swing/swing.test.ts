/*
 * Runs the lantern and the sign through a simulated minute of steady wind and checks where they
 * hang on average, since gusts keep them moving. A last table checks how a frame's time is cut
 * into steps.
 */
import { Group, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { subSteps } from '../../math/subSteps.ts';
import { LanternSwing } from './LanternSwing.ts';
import { SignSwing } from './SignSwing.ts';

const pivot = new Vector3(3, 5, -20);
const rest = new Vector3(3, 4.595, -20);

/** The mean way of a lantern's light from its rest over a minute. */
function meanDrift(speed: number): Vector3 {
  const lantern = new LanternSwing(new Group(), pivot, rest, rest.clone());
  const { count, h } = subSteps(1 / 60);
  const sum = new Vector3();
  for (let frame = 0; frame < 3600; frame++) {
    lantern.update(count, h, { speed, x: 0, z: 1 });
    // The swing only turns the light about its pivot, so the chain's length, 5 − 4.595, must not
    // change.
    expect(lantern.live.distanceTo(pivot)).toBeCloseTo(0.405, 9);
    sum.add(lantern.live).sub(rest);
  }
  return sum.divideScalar(3600);
}

test('lanterns lean downwind, and hang still without wind', () => {
  const drift = meanDrift(10);
  // At 10 m/s the mean push is 0.0011 · 10² = 0.11 rad, and 0.405 · sin 0.11 ≈ 0.044. The margin
  // covers gusts and the random phase.
  expect(Math.abs(drift.z - 0.044)).toBeLessThan(0.006);
  expect(Math.abs(drift.x)).toBeLessThan(0.003);
  expect(meanDrift(0).length()).toBe(0);
});

test('the sign blows away from the wind, whichever side it comes from', () => {
  const low = new Vector3();
  for (const z of [-1, 1]) {
    const board = new Group();
    board.rotation.order = 'YXZ';
    const sign = new SignSwing(board);
    let sum = 0;
    for (let frame = 0; frame < 3600; frame++) {
      sign.update(2, 1 / 120, { speed: 10, x: 0, z });
      // Follows the board's lower end. It settles near tan a = −0.33 z, about 0.31 downwind.
      sum += low.set(0, -1, 0).applyEuler(board.rotation).z;
    }
    expect((sum / 3600) * z).toBeGreaterThan(0.2);
  }
});

// Time beyond 0.1 s is dropped: 0.25 s gives 12 steps of 1/120 s. An empty frame still takes one
// step, of length 0.
test.each([
  [1 / 60, 2],
  [0.25, 12],
  [0.005, 1],
  [0, 1],
])('a frame of %f s swings in %i steps', (dt, count) => {
  expect(subSteps(dt)).toEqual({ count, h: Math.min(dt, 0.1) / count });
});
