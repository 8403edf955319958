/*
 * Checks ground lookup, capsule pushes and removal by tag on small hand-placed scenes. Each test
 * fills its own Colliders, so no shape carries over. A push changes the vector passed in, and the
 * assertions after it read the new place from there.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { Colliders } from './Colliders.ts';

test('ground is the highest walkable top within reach, on turned boxes too', () => {
  const colliders = new Colliders();
  // The quarter turn lays the half extent of 4 along z, so (0, 3) is over this box while (3, 0) is
  // beside it.
  colliders.addBox(new Vector3(0, 1, 0), new Vector3(4, 0.2, 1), Math.PI / 2, { walkable: true });
  colliders.addBox(new Vector3(0, 3, 0), new Vector3(4, 0.2, 4), 0, { walkable: true });
  colliders.addBox(new Vector3(0, 0.5, 0), new Vector3(9, 1.2, 9));
  expect(colliders.groundHeightAt(0, 3, 2)).toBeCloseTo(1.2);
  expect(colliders.groundHeightAt(3, 0, 2)).toBe(Number.NEGATIVE_INFINITY);
  expect(colliders.groundHeightAt(3, 0, 4)).toBeCloseTo(3.2);
});

test('a box is pushed out of sideways, stepped over or passed under', () => {
  const colliders = new Colliders();
  colliders.addBox(new Vector3(0, 0, 0), new Vector3(2, 0.3, 1), Math.PI / 4);
  const normal = new Vector3(Math.SQRT1_2, 0, Math.SQRT1_2);
  const at = normal.clone().multiplyScalar(1.1);
  // A step of 0.4 clears the top at 0.3, so `at` must stay unmoved for the next call.
  expect(colliders.resolveCapsule(at, 0.3, 1.75, 0.4)).toBe(false);
  expect(colliders.resolveCapsule(at, 0.3, 1.75, 0)).toBe(true);
  expect(at.distanceTo(normal.multiplyScalar(1.3))).toBeCloseTo(0);
  expect(colliders.resolveCapsule(new Vector3(0, -2, 0), 0.3, 1, 0)).toBe(false);
});

test('a centre inside a box leaves through the nearer side, the z side when they tie', () => {
  const colliders = new Colliders();
  colliders.addBox(new Vector3(), new Vector3(1, 1, 1));
  const near = new Vector3(-0.5, 0, 0.2);
  colliders.resolveCapsule(near, 0.25, 1, 0);
  expect(near.toArray()).toEqual([-1.25, 0, 0.2]);
  const middle = new Vector3();
  // Both sides are 1 away and x wins only when strictly nearer, so z becomes 1 + 0.25.
  colliders.resolveCapsule(middle, 0.25, 1, 0);
  expect(middle.toArray()).toEqual([0, 0, 1.25]);
});

test('a pile pushes radially, and reports a hit on its very axis', () => {
  const colliders = new Colliders();
  colliders.addCylinder(5, 5, 0.2, -3, 2, { tag: 'pile' });
  const beside = new Vector3(5, 0, 5.3);
  expect(colliders.resolveCapsule(beside, 0.3, 1.6, 0)).toBe(true);
  expect(beside.z).toBeCloseTo(5.5);
  const onAxis = new Vector3(5, 0, 5);
  // With a zero offset there is no direction to push in, yet the overlap still counts.
  expect(colliders.resolveCapsule(onAxis, 0.3, 1.6, 0)).toBe(true);
  expect(onAxis.toArray()).toEqual([5, 0, 5]);
});

test('shapes stop whoever comes, however wide, from wherever and whenever they were added', () => {
  const colliders = new Colliders();
  const isStopped = (x: number, z: number, radius: number) =>
    colliders.resolveCapsule(new Vector3(x, 0, z), radius, 1, 0);
  colliders.addBox(new Vector3(-40, 0, -3), new Vector3(20, 1, 0.5), 0, { tag: 'log' });
  // The wide capsule comes last: at radius 0.1 the log is listed no further than the square from x
  // = −64, so −69.9 finds it only after a new mapping.
  expect([isStopped(-59.9, -3, 0.1), isStopped(-61, -3, 0.1), isStopped(-69.9, -3, 10)]).toEqual([
    true,
    false,
    true,
  ]);
  colliders.addCylinder(7, 8.5, 0.2, -1, 1);
  expect([isStopped(7, 7.95, 0.5), isStopped(7, 7.5, 0.5)]).toEqual([true, false]);
  colliders.removeBoxes('log');
  expect(isStopped(-50, -3, 0.1)).toBe(false);
});

test('boxes go away by their tag', () => {
  const colliders = new Colliders();
  // Neighbouring logs catch a removal loop that skips an entry after each splice.
  for (const tag of ['log', 'log', 'house', 'log'])
    colliders.addBox(new Vector3(), new Vector3(1, 1, 1), 0, { tag });
  colliders.removeBoxes('log');
  expect(colliders.boxes.map(({ tag }) => tag)).toEqual(['house']);
});
