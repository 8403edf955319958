/*
 * Tests the distances of the obstacle field, the whole of strewIsland on a made-up beach, and one
 * stage, strewTreeLitter, by itself. strewBeach builds its world anew at each call, so two results
 * can be compared byte by byte, and the pebble mask is read from the same beach. The last test
 * sets a scatter that went through the stage beside an untouched one with the same options, to
 * show that the stage leaves the shared stream alone.
 */
import { Vector3 } from 'three';
import { expect, it } from 'vitest';
import { MeshKit } from '../../render/kit/MeshKit.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { PropStamper } from '../../village/PropStamper.ts';
import { DebrisScatter } from './DebrisScatter.ts';
import { ObstacleField } from './ObstacleField.ts';
import type { Surroundings } from './Surroundings.ts';
import { strewTreeLitter } from './stages/strewTreeLitter.ts';
import { strewIsland } from './strewIsland.ts';

it('measures the way to the nearest obstacle up to its horizon', () => {
  const field = new ObstacleField();
  expect(field.dist(0, 0)).toBe(2.5);
  // The quarter turn swaps the half sides: the box reaches 1 m along x and 2 m along z. So (12,
  // 10) is 2 - 1 = 1 m away, (10, 13) is 3 - 2 = 1 m away, and the centre lies 1 m deep.
  field.box(10, 10, 2, 1, Math.PI / 2, 0, 'house');
  field.capsule(-5, 0, 5, 0, 1, 0.5, 'walk');
  // A negative pad shrinks the circle: 1 - 0.5 + 0.2 = 0.7 at (0, 31). At (0, 34) the sum is 3.7,
  // which the horizon cuts to 2.5.
  field.circle(0, 30, 0.5, -0.2, 'palm');
  for (const [x, z, expected] of [
    [10, 10, -1],
    [12, 10, 1],
    [10, 13, 1],
    [0, 2, 0.5],
    [7, 0, 0.5],
    [0, 31, 0.7],
    [0, 34, 2.5],
  ]) {
    expect(field.dist(x, z)).toBeCloseTo(expected, 6);
  }
  expect(field.dist(0, 2, tag => tag === 'walk')).toBe(2.5);
});

/**
 * Offset and length are needed because a view may cover only part of its buffer.
 */
const bytesOf = ({ buffer, byteOffset, byteLength }: Uint8Array | Float32Array) =>
  Buffer.from(buffer, byteOffset, byteLength);

/** A sandy beach that rises inland, with a house, its steps and a walk on it. */
function strewBeach() {
  const terrain = new TerrainData(undefined, { grow: false });
  const { res, origin } = terrain;
  terrain.heights = new Float32Array(res * res);
  for (let row = 0; row < res; row++) {
    // The ground falls by 7 cm per metre of z: it is 1.4 m high at z = -60 and meets 0 at z = -40,
    // so inland is towards negative z.
    terrain.heights.fill(-0.07 * (origin + row + 0.5) - 2.8, row * res, (row + 1) * res);
  }
  terrain.rock = new Float32Array(res * res);
  terrain.sand.fill(255);
  const colliders = new Colliders();
  colliders.addBox(new Vector3(-20, 3, -60), new Vector3(4, 3, 3), 0.3, { tag: 'house' });
  colliders.addBox(new Vector3(-40, 1, -62), new Vector3(1, 0.4, 1), 0, { tag: 'stairs', walkable: true });
  const walk = { samples: [-90, -30].map(z => ({ p: new Vector3(-60, 0, z) })), width: 2 };
  const village: Surroundings['village'] = { buildings: [], path: walk, getFootprints: () => [] };
  const kit = new MeshKit();
  const reserved = [{ x: 0, z: -60, r: 2 }];
  const options = { kit, stamper: new PropStamper(kit), terrain, colliders, village, reserved };
  return { kit, colliders, ...strewIsland(options) };
}

it('strews the same beach at every start, and leaves steps, doorways, walks and reserved ground free', () => {
  const { kit, scanned, colliders, mask } = strewBeach();
  const again = strewBeach();
  expect(again.scanned).toEqual(scanned);
  expect(bytesOf(again.mask.data).equals(bytesOf(mask.data))).toBe(true);
  const { view } = kit.batch('nature').channels.position;
  expect(bytesOf(again.kit.batch('nature').channels.position.view).equals(bytesOf(view))).toBe(true);

  // Somewhat narrower than what gatherObstacles blocks: 1 m from the middle of the walk against
  // 1.35 m, and 1.5 m around the reserved spot against 2 m.
  const isFree = (x: number, z: number) => {
    const isOnSteps = Math.abs(x + 40) < 0.85 && z > -63 && z < -58;
    const isOnWalk = Math.abs(x + 60) < 1;
    return !isOnSteps && !isOnWalk && Math.hypot(x, z + 60) > 1.5;
  };
  expect(scanned.length).toBeGreaterThan(60);
  for (const { x, z } of scanned) expect(isFree(x, z)).toBe(true);
  for (let k = 0; k < view.length; k += 3)
    if (!isFree(view[k], view[k + 2])) expect.fail(`in the way at ${view[k]}, ${view[k + 2]}`);

  // Whoever walks along the beach meets the logs that one sees.
  const logs = colliders.boxes.filter(({ tag }) => tag === 'log');
  expect(logs.length).toBeGreaterThan(26);
  // blockLog is given the same x and z that scanLog stores, so the two can be compared exactly.
  for (const { center } of logs) {
    expect(scanned.some(({ x, z }) => x === center.x && z === center.z)).toBe(true);
  }
});

it('maps pebbles to the line of the tide', () => {
  const { mask } = strewBeach();
  const spread = [0, 1, 2].map(channel => {
    const values: number[] = [];
    // Far from the village, 1.6 m above the sea.
    const row = Math.floor((-62.9 + 1024) / 2);
    for (let column = 100; column < 400; column++)
      values.push(mask.data[4 * (row * mask.res + column) + channel]);
    return [Math.min(...values), Math.max(...values)];
  });
  const [[leastSmall, mostSmall], cobbles, [leastGrit, mostGrit]] = spread;
  // The tide band is full at this height and the other terms are 0, so the ends of the noise show:
  // 0.25 * 255 = 63.75 and 0.7 * 255 = 178.5, both cut down to whole bytes.
  expect([leastSmall, mostSmall]).toEqual([63, 178]);
  // No noise enters the tide's share of cobbles: 0.06 * 255 = 15.3 in each column.
  expect(cobbles).toEqual([15, 15]);
  expect([leastGrit, mostGrit]).toEqual([89, 216]);
});

it('drops leaves and twigs beneath trees only, on the ground, and moves nothing else', () => {
  const terrain = new TerrainData(undefined, { grow: false });
  const { res } = terrain;
  terrain.heights = Float32Array.from({ length: res * res }, (_, k) => 9 + 0.1 * (k % res));
  terrain.rock = new Float32Array(res * res);
  // A path passes the first tree, a house stands by the second, nobody comes to the last.
  const colliders = new Colliders();
  colliders.addBox(new Vector3(82, 100, -121), new Vector3(2, 3, 2), 0.2, { tag: 'house' });
  const trees = [
    { x: 50, z: -150, s: 1 },
    { x: 80, z: -118, s: 1.2 },
    { x: 500, z: -600, s: 1 },
  ];
  const records = { palms: [], trees, bananas: [], youngPalms: [] };
  const kit = new MeshKit();
  const options = { kit, stamper: new PropStamper(kit), terrain, colliders, vegetation: { records } };
  const scatter = new DebrisScatter(options);
  // Has the same seed as `scatter`, so both streams give the same numbers as long as nobody draws
  // from one alone.
  const untouched = new DebrisScatter(options);
  strewTreeLitter(scatter);

  const { view } = kit.batch('nature').channels.position;
  const beneath = trees.map(() => 0);
  for (let k = 0; k < view.length; k += 3) {
    const [x, y, z] = view.subarray(k, k + 3);
    const tree = trees.findIndex(one => Math.hypot(x - one.x, z - one.z) < 4.5 * one.s);
    const above = y - terrain.heightAt(x, z);
    // Trunks are left out of the distance, as litter may lie right up against them.
    const isFree = terrain.pathDistance(x, z) > 0 && scatter.obstacles.dist(x, z, tag => tag === 'tree') > 0;
    if (tree < 0 || !isFree || above < -0.03 || above > 0.12) expect.fail(`misplaced: ${x}, ${above}, ${z}`);
    beneath[tree]++;
  }
  expect(beneath.map(count => count > 100)).toEqual([true, true, false]);

  // One draw by the stage would shift this number, and with it whatever later stages strew.
  expect(scatter.rand()).toBe(untouched.rand());
  for (const { x, z } of trees) expect(scatter.taken.free(x, z, 4)).toBe(true);
  expect([scatter.scanned, colliders.boxes.length]).toEqual([[], 1]);
});
