/*
 * Checks one boat, built once when the module loads, for whole meshes, a closed hull body, places
 * to stand and moving parts. The tests share her, and the last two leave her changed: the helm
 * stays hard over, and she ends far from the origin with the shared wind speed at 0. The tests
 * before them read shapes and points in her own frame.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { BoatModel } from './BoatModel.ts';
import { partVolume } from './partFaces.ts';

const boat = new BoatModel();

test('the boat is whole: every mesh in its place, and no face without a normal', () => {
  const names = ['hull', 'gelcoat', 'wood', 'fittings', 'trap', 'glow', 'glass'];
  // Children stand in the order in which they were hung: hull buckets first, then the
  // constructor's moving parts. The wheel hangs from its pivot, so only the pivot shows here.
  expect(boat.group.children.map(({ name }) => name)).toEqual([
    ...names.map(name => `boat-${name}`),
    'boat-wheel-pivot',
    'boat-throttle',
    'boat-radar',
    'boat-propeller',
    'boat-rudder',
  ]);
  const normal = new Vector3();
  for (const [name, { geometry }] of boat.meshes) {
    const normals = geometry.getAttribute('normal');
    let shortest = 1;
    for (let i = 0; i < normals.count; i++) {
      shortest = Math.min(shortest, normal.fromBufferAttribute(normals, i).length());
    }
    expect(shortest, name).toBeGreaterThan(0.5);
  }
});

test('the moving parts look outward', () => {
  for (const name of ['wheel', 'throttle', 'radar', 'propeller', 'rudder']) {
    const geometry = boat.meshes.get(name)?.geometry;
    expect(geometry && partVolume(geometry), name).toBeGreaterThan(1e-5);
  }
});

test('the body that keeps the sea out is closed', () => {
  const hull = boat.createHullVolumeGeometry();
  // Its sides up to the sheer hold more than what floats her.
  expect(partVolume(hull)).toBeGreaterThan(3 * boat.lines.canoeVolume);
  const { index, attributes } = hull;
  const open = new Map<string, number>();
  // Corners with different indices count as one place if they agree to five decimals. A tiny
  // negative such as -0.000001 prints as -0.00000 and would miss its twin at 0.
  const place = (i: number) =>
    new Vector3()
      .fromBufferAttribute(attributes.position, i)
      .toArray()
      .map(x => (x + 0).toFixed(5).replace('-0.00000', '0.00000'));
  for (let k = 0; k < (index?.count ?? 0); k++) {
    const a = place(index?.getX(k) ?? 0).join();
    // The third corner leads back to the first: k = 5 pairs with 3.
    const b = place(index?.getX(k % 3 === 2 ? k - 2 : k + 1) ?? 0).join();
    // Each edge belongs to two faces, once in either direction.
    const key = a < b ? `${a} ${b}` : `${b} ${a}`;
    // Neighbours that wind alike run along their edge in opposite directions and cancel to 0; a
    // lone face leaves 1 or -1.
    open.set(key, (open.get(key) ?? 0) + (a < b ? 1 : -1));
  }
  expect([...open.values()].filter(Boolean)).toEqual([]);
});

test('one walks, boards and leaves where the boat has something to stand on', () => {
  expect(boat.colliders.length).toBe(25);
  const tops = boat.colliders
    .filter(({ tag }) => tag === 'foredeck')
    .map(({ center, half }) => center.y + half.y);
  expect(tops.map(top => top.toFixed(3))).toEqual(['1.335', '1.446', '1.571']);
  const exits = boat.exitPoints.map(({ x, y }) => [x.toFixed(3), y.toFixed(3)]);
  expect(exits).toEqual([
    ['1.322', '1.043'],
    ['-1.322', '1.043'],
    ['1.381', '1.055'],
    ['-1.381', '1.055'],
    ['1.407', '1.084'],
    ['-1.407', '1.084'],
  ]);
});

test('the wheel and the rudder stop hard over', () => {
  boat.setSteering(2);
  // Steer 2 is clamped to 1, and 0.75 of a turn is 1.5π.
  expect(boat.wheelMesh.rotation.z).toBeCloseTo(-1.5 * Math.PI);
  expect(boat.rudderMesh.rotation.y).toBeCloseTo(-0.61);
});

test('the ensign streams aft in still air, and a jump of the boat does not stir it', () => {
  sharedUniforms.windSpeed.value = 0;
  // 20 seconds at 5 m/s toward the bow, +z, so the flag points along -z.
  for (let i = 0; i < 1200; i++) {
    boat.group.position.z += 5 / 60;
    boat.update(1 / 60);
  }
  const { flagDir, flagWind } = boat.materials;
  const streaming = () => [...flagDir.value.toArray(), flagWind.value].map(x => x.toFixed(3));
  const expected = ['0.000', '0.000', '-1.000', '0.556'];
  expect(streaming().map(x => x.replace('-0.000', '0.000'))).toEqual(expected);
  boat.group.position.x += 31;
  boat.update(1);
  expect(streaming().map(x => x.replace('-0.000', '0.000'))).toEqual(expected);
});
