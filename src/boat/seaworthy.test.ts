/*
 * Runs a simulated boat against made-up ground and colliders, and checks that she gets free,
 * rights herself and is not flung about. `createTestBoat` hands out the boat and `run`, which
 * advances her and calls back along the way to steer or to record peaks. Some checks only prove
 * that she really ran aground or came up fast, since the limits would otherwise be kept for
 * nothing.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { Colliders } from '../terrain/Colliders.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { flatContext } from '../village/flatContext.ts';
import { buildPier } from '../village/pier/buildPier.ts';
import type { BoatController } from './BoatController.ts';
import { createTestBoat } from './testBoat.ts';

const { position: dock } = WorldLayout.boatDock;
const UP = new Vector3(0, 1, 0);
const BOW = new Vector3(0, 0, 1);
const mast = new Vector3();

/** How far she leans, to any side, in degrees. */
const heelOf = ({ quaternion }: BoatController) =>
  mast.copy(UP).applyQuaternion(quaternion).angleTo(UP) * (180 / Math.PI);

/**
 * The pier is built once for the module, and its tests pass the same `colliders` to every boat;
 * the tests with boulders and piles fill sets of their own.
 */
const site = { ...flatContext(-3), signB: new MeshKit(), hang: () => new MeshKit() };
buildPier(site);
const { colliders } = site;

/** As steep as the bay's beach, which begins 60 m ahead of her. */
const beach = (_x: number, z: number) => 0.07 * (z - dock.z - 60);
/** A shelf of rock at the water's edge, full of hollows, with a sill toward the sea. */
const shelf = (x: number, z: number) =>
  Math.min(0.5 * (z - dock.z - 60), 0.35 * Math.sin(1.1 * x) * Math.sin(1.3 * z) - 0.3);

test.each([
  { way: 'her engine takes her', shore: 'beach', ground: beach, throttle: -1, patience: 20 },
  { way: 'her engine takes her', shore: 'rocky shelf', ground: shelf, throttle: -0.6, patience: 40 },
  { way: 'after a rest the sea takes her', shore: 'beach', ground: beach, throttle: 0, patience: 320 },
  { way: 'after a rest the sea takes her', shore: 'rocky shelf', ground: shelf, throttle: 0, patience: 320 },
])('$way off the $shore that she has run onto', ({ ground, throttle, patience }) => {
  const { boat, run } = createTestBoat({ ground });
  boat.driven = true;
  run(25, () => boat.setInput(1, 0, 1 / 60));
  // She must sit lifted on the ground first, or getting off would prove nothing.
  expect(boat.position.y).toBeGreaterThan(0.2);
  boat.driven = throttle !== 0;
  boat.moored = false;
  if (!boat.driven) {
    // Without her engine she first settles, then has to lie still within 0.5 m; only then does the
    // long wait for the sea begin.
    run(5);
    const { x, z } = boat.position;
    run(60);
    expect(Math.hypot(boat.position.x - x, boat.position.z - z)).toBeLessThan(0.5);
  }
  run(patience, () => boat.setInput(throttle, 0, 1 / 60));
  expect(boat.position.y).toBeLessThan(0.1);
  // Both slopes cross height 0 at dock.z + 60, so this is 2 m to seaward of that line.
  expect(boat.position.z).toBeLessThan(dock.z + 58);
  expect(heelOf(boat)).toBeLessThan(5);
});

test('a ledge onto which she runs at full speed does not toss her up', () => {
  // Climbs 0.8 per metre, crosses 0 at dock.z + 100 and is level at 0.2 from a quarter of a metre
  // further on.
  const ledge = (_x: number, z: number) => Math.min(0.2, 0.8 * (z - dock.z - 100));
  const { boat, run } = createTestBoat({ ground: ledge });
  boat.driven = true;
  let highest = 0;
  run(20, () => {
    boat.setInput(1, 0, 1 / 60);
    highest = Math.max(highest, boat.position.y);
  });
  expect(boat.position.z).toBeGreaterThan(dock.z + 95);
  expect(highest).toBeLessThan(1.5);
});

test.each([
  { what: 'boulders', height: 0.5, letHerOut: true },
  { what: 'piles', height: 3.3, letHerOut: false },
])('$what that hem her in let her out in the end: $letHerOut', ({ height, letHerOut }) => {
  const colliders = new Colliders();
  // Nine posts on a circle of 6 m stand 12 · sin 20° ≈ 4.1 m apart, from centre to centre.
  const ring = Array.from({ length: 9 }, (_, k) => (k * 2 * Math.PI) / 9);
  for (const angle of ring) {
    colliders.addCylinder(dock.x + 6 * Math.sin(angle), dock.z + 6 * Math.cos(angle), 1.2, -2, height);
  }
  // Level at -0.6 out to 8 m, then falling 0.2 per metre: -1.4 at 12 m, where she counts as out.
  const shallows = (x: number, z: number) => -0.6 - 0.2 * Math.max(0, Math.hypot(x - dock.x, z - dock.z) - 8);
  const { boat, run } = createTestBoat({ ground: shallows, colliders });
  const distance = () => Math.hypot(boat.position.x - dock.x, boat.position.z - dock.z);
  boat.driven = true;
  run(40, () => boat.setInput(-0.6, 0, 1 / 60));
  expect(distance() > 12).toBe(letHerOut);
});

test('a boulder on which a wave has set her down does not throw her off', () => {
  const colliders = new Colliders();
  colliders.addCylinder(dock.x + 0.6, dock.z + 2, 1.5, -2, 0.5);
  const { boat, run } = createTestBoat({ colliders });
  boat.moored = false;
  let fastest = 0;
  run(5, () => {
    fastest = Math.max(fastest, boat.speed);
  });
  expect(fastest).toBeLessThan(4);
  // She must still leave the spot, so being held fast would not pass either.
  expect(boat.position.distanceTo(dock)).toBeGreaterThan(1);
});

test.each([70, 120, 180])('no heel lasts, not even one of %i°', heel => {
  const { boat, run } = createTestBoat();
  run(0.1);
  // Sets the whole attitude, so any heading is lost as well; at 180° the mast points straight down
  // and neither side is nearer.
  boat.quaternion.setFromAxisAngle(BOW, (heel * Math.PI) / 180);
  run(10);
  expect(heelOf(boat)).toBeLessThan(5);
});

test.each([
  { where: 'square on', z: -5, course: 90 },
  { where: 'aslant', z: 8, course: 125 },
  { where: 'at the corner of its head', z: 30, course: 54 },
])('the strongest engine drives her neither over nor through the pier, $where', ({ z, course }) => {
  const { boat, run } = createTestBoat({ colliders });
  run(0.1);
  boat.maxThrust *= 1.3 ** 2;
  boat.pitchSpeed *= 1.3;
  boat.quaternion.setFromAxisAngle(UP, (course * Math.PI) / 180);
  // Needs the heading set above. At course 90 she faces +x and starts 40 m before the pier's line,
  // at z = -5.
  const start = boat.forward(new Vector3()).multiplyScalar(-40);
  boat.position.set(WorldLayout.pier.x, 0, z).add(start);
  boat.driven = true;
  let fastest = 0;
  run(12, () => {
    boat.setInput(1, 0, 1 / 60);
    fastest = Math.max(fastest, boat.speed);
    // The line holds only along this stretch; beyond 38 she may go round.
    if (Math.abs(boat.position.z) < 38) expect(boat.position.x).toBeLessThan(WorldLayout.pier.x - 1);
    expect(heelOf(boat)).toBeLessThan(60);
  });
  expect(fastest).toBeGreaterThan(11);
  const { x } = boat.position;
  run(8, () => boat.setInput(-1, 0, 1 / 60));
  expect(boat.position.x).toBeLessThan(x - 5);
});

test('at her mooring the pier leaves her in peace', () => {
  const { boat, run } = createTestBoat({ colliders });
  run(20);
  expect(boat.position.distanceTo(dock)).toBeLessThan(0.05);
});
