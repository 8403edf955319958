/*
 * Drives WhaleWater with a plain object as the whale and reads the result from the marks buffer
 * that all instances share. Each test changes the state, depth, counters or flukes between
 * updates, then counts the marks whose amount is not 0.
 */
import { Vector3 } from 'three';
import { beforeEach, expect, test } from 'vitest';
import { whaleMarks } from '../../ocean/whaleWater/whaleMarks.ts';
import type { WhaleSprayTarget } from './WhaleSpray.ts';
import { WhaleWater } from './WhaleWater.ts';

/** She lies at the surface of a sea 1 m high, her head toward z, and does nothing yet. */
function createWhale() {
  return {
    brain: {
      water: 1,
      position: new Vector3(100, -9, 0),
      state: 'cruise',
      breaches: 0,
      splashes: 0,
      flukeUp: 0,
    },
    rest: Array.from({ length: 40 }, () => ({ y: 0 })),
    zHead: 6,
    manifest: { notchZ: -8.7 },
    // Reads all three numbers before it writes, since the caller passes one vector as both
    // arguments.
    toWorld: ({ x, y, z }: Vector3, out: Vector3) => out.set(100 + x, y, z),
  };
}

const marks = whaleMarks.fields.marks.value;
/** x, z, radius and amount of those that show. */
const shown = () =>
  Array.from({ length: 6 }, (_, i) => [...marks.subarray(4 * i, 4 * i + 4)]).filter(mark => mark[3] !== 0);

let whale = createWhale();
let water = new WhaleWater();
beforeEach(() => {
  whale = createWhale();
  water = new WhaleWater();
  // With no events yet, this update writes amount 0 into the shared buffer and so wipes what the
  // test before left there.
  water.update(whale, 0);
});

test('foam gathers round her while she lies at the surface, and fades when she has gone', () => {
  whale.brain.state = 'surface';
  whale.brain.position.y = -0.2;
  water.update(whale, 0.1);
  // The patch lies 5 m behind the head, at z = 6 - 5 = 1. After 0.1 s it has widened by 0.6 % and
  // reached 0.3 of its strength.
  expect(shown()).toEqual([[100, 1, 5.5 * 1.006, 0.5 * (1 - 0.1 / 16) * 0.3].map(v => expect.closeTo(v, 4))]);
  for (let t = 0; t < 3; t += 0.1) water.update(whale, 0.1);
  expect(shown()).toHaveLength(3);
  for (let t = 0; t < 20; t += 0.1) water.update(whale, 0.1);
  expect(shown()).toHaveLength(6);
  whale.brain.position.y = -4;
  for (let t = 0; t < 16; t += 0.1) water.update(whale, 0.1);
  expect(shown()).toEqual([]);
});

test('leap and fall leave foam and throw water, once each', () => {
  const thrown: number[] = [];
  const spray: WhaleSprayTarget = { emit: (_from, velocity) => thrown.push(velocity.y) };
  whale.brain.breaches++;
  water.update(whale, 0.5, spray);
  // A burst throws nine times spray and drops, and mist on every third: 9 + 9 + 3 = 21.
  expect([shown().length, thrown.length]).toEqual([1, 21]);
  whale.brain.splashes++;
  water.update(whale, 0.5, spray);
  water.update(whale, 0.5, spray);
  expect([shown().length, thrown.length]).toEqual([3, 42]);
});

test('each dive leaves one smooth print', () => {
  const slicks = () => shown().filter(([, , , amount]) => amount < 0).length;
  whale.brain.state = 'surface';
  // 0.5 is too low for a print, the first 0.7 leaves one, and the second comes in the same stay at
  // the surface.
  for (const flukeUp of [0.5, 0.7, 0, 0.7]) {
    whale.brain.flukeUp = flukeUp;
    water.update(whale, 0.4);
  }
  expect(slicks()).toBe(1);
  whale.brain.state = 'cruise';
  water.update(whale, 0.4);
  whale.brain.state = 'surface';
  water.update(whale, 0.4);
  expect(slicks()).toBe(2);
});
