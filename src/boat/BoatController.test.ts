/*
 * Sails the boat's physics on a test sea and checks her motion against measured figures.
 * `createTestBoat` gives each test its own boat, and `run` passes a number of seconds, calling
 * back in each frame so that a test can steer or measure. The cases go from floating and driving
 * to mooring, swell with late answers, broken numbers, and ground or walls in her way.
 */
import { Euler, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { Colliders } from '../terrain/Colliders.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { BoatController } from './BoatController.ts';
import { createTestBoat, type TestSea } from './testBoat.ts';

const DEG = 180 / Math.PI;
const { position: dock } = WorldLayout.boatDock;

function anglesOf({ quaternion }: BoatController) {
  // Order YXZ makes y the heading and leaves pitch and roll in her own frame. The bow looks along
  // +z, where a positive turn about x lowers it, so the sign is flipped to make bow up positive.
  const { x, y, z } = new Euler().setFromQuaternion(quaternion, 'YXZ');
  return { pitch: -x * DEG, yaw: y * DEG, roll: z * DEG };
}

/** A long swell along x. */
const swell: TestSea = (x, _z, time) => {
  const phase = 0.3 * x - 1.7 * time;
  // Height, then its slopes along x and z: 0.15 is 0.5 · 0.3, the derivative of the height.
  return [0.5 * Math.sin(phase), 0.15 * Math.cos(phase), 0];
};

test('she lies level on calm water, and overshoots when she is dropped', () => {
  const { boat, run } = createTestBoat();
  run(30);
  expect(boat.position.y).toBeCloseTo(0, 2);
  expect(Math.abs(anglesOf(boat).pitch)).toBeLessThan(0.02);
  boat.position.y = 0.3;
  const heights: number[] = [];
  run(4, () => heights.push(boat.position.y));
  // One digit allows 0.05 either way, so the next line makes sure that she really dips below her
  // resting height.
  expect(Math.min(...heights)).toBeCloseTo(-0.08, 1);
  expect(Math.min(...heights)).toBeLessThan(-0.06);
  expect(heights.at(-1)).toBeCloseTo(0, 2);
});

test.each([
  { throttle: 1, speed: 9.8, pitch: 2.33 },
  { throttle: 0.7, speed: 7.09 },
  { throttle: -0.6, speed: -3.77 },
])('throttle $throttle brings her to $speed m/s', ({ throttle, speed, pitch }) => {
  const { boat, run } = createTestBoat();
  boat.driven = true;
  run(60, () => boat.setInput(throttle, 0, 1 / 60));
  // Speed along the bow keeps its sign, so going astern comes out negative.
  const way = boat.forward(new Vector3()).dot(boat.velocity);
  expect(Math.abs(way / speed - 1)).toBeLessThan(0.02);
  if (pitch === undefined) return;
  expect(anglesOf(boat).pitch).toBeCloseTo(pitch, 1);
  // Within 5 % of 10,093 N, far below the 26,000 N of `maxThrust`, which holds for standing still.
  expect(boat.thrust / 10_093).toBeCloseTo(1, 1);
});

test.each([60.1, 75, 144])('at %d frames a second she moves on by as much in every frame', rate => {
  const { boat, run } = createTestBoat();
  boat.driven = true;
  run(10, () => boat.setInput(1, 0, 1 / rate), 1 / rate);
  const last = boat.position.clone();
  const ways: number[] = [];
  run(
    1,
    () => {
      // Way per frame times frames a second is a speed, so one bound fits all rates. A frame that
      // held a sub-step more than its neighbours would stand out.
      ways.push(boat.position.distanceTo(last) * rate);
      last.copy(boat.position);
    },
    1 / rate,
  );
  expect(Math.max(...ways) - Math.min(...ways)).toBeLessThan(0.1);
});

test('astern her bow swings to starboard, and the helm turns it where the wheel turns', () => {
  const { boat, run } = createTestBoat();
  boat.driven = true;
  run(10, () => boat.setInput(-0.6, 0, 1 / 60));
  // Yaw grows as the bow turns to port, so starboard is negative.
  expect(anglesOf(boat).yaw).toBeLessThan(-3);
  const turning = createTestBoat();
  turning.boat.driven = true;
  turning.run(6, () => turning.boat.setInput(0.6, 1, 1 / 60));
  expect(anglesOf(turning.boat).yaw).toBeGreaterThan(20);
});

test('with a dry tank the propeller stands still, and the engine starts again with fuel', () => {
  const { boat, run } = createTestBoat();
  boat.driven = true;
  run(10, () => boat.setInput(1, 0, 1 / 60));
  boat.hasFuel = false;
  run(12, () => boat.setInput(1, 0, 1 / 60));
  // Revolutions fade with a time constant of 1.3 s and never quite reach 0: after 12 s about
  // 0.0001 of them is left.
  expect([boat.rpm < 0.001, boat.thrust]).toEqual([true, 0]);
  boat.hasFuel = true;
  run(5, () => boat.setInput(1, 0, 1 / 60));
  expect(boat.thrust).toBeGreaterThan(5000);
});

test('her lines bring her back to her place', () => {
  const { boat, run } = createTestBoat();
  run(1);
  // She is moored from the start and nobody drives her, which is when `moor` acts on her.
  boat.position.x += 2;
  boat.quaternion.setFromAxisAngle(new Vector3(0, 1, 0), Math.PI / 2);
  run(10);
  expect(Math.hypot(boat.position.x - dock.x, boat.position.z - dock.z)).toBeLessThan(0.05);
  expect(Math.abs(anglesOf(boat).yaw)).toBeLessThan(0.5);
});

test.each([
  { delay: 1, gap: 0.125 },
  { delay: 3, gap: 0.17 },
  { delay: 6, gap: 0.24 },
])('she rides a swell on answers that come $delay frames late', ({ delay, gap }) => {
  const { boat, run, now } = createTestBoat({ sea: swell, delay });
  run(10);
  let worst = 0;
  let roll = 0;
  run(20, () => {
    const [height] = swell(boat.position.x, boat.position.z, now());
    worst = Math.max(worst, Math.abs(boat.position.y - height));
    roll = Math.max(roll, Math.abs(anglesOf(boat).roll));
  });
  expect(worst).toBeLessThan(gap);
  // The swell comes from abeam and its steepest slope, 0.15, is about 8.5 degrees; she has to roll
  // with it, but not build up far beyond it.
  expect(roll).toBeGreaterThan(8);
  expect(roll).toBeLessThan(21);
});

test('nothing moves before the sea is known; broken answers change nothing; a broken pose goes home', () => {
  const { boat, run, query } = createTestBoat({ delay: 3 });
  run(1 / 60);
  boat.position.y = 1;
  run(1 / 60);
  // No answer has come yet, so she stays at the height where she was put, and the water counts as
  // 0.
  expect([boat.position.y, boat.sampleWaterAt(dock)]).toEqual([1, 0]);
  boat.position.y = 0;
  run(2);
  query.cpu.fill(Number.NaN);
  query.version++;
  // Updated directly, without `run`, so that she reads the broken answer as it stands.
  boat.update(1 / 60);
  expect(boat.position.y).toBeCloseTo(0, 2);
  // `isFinite` adds up the pose and speeds, so a single NaN spoils the sum and `reset` takes her
  // to the dock.
  boat.position.x = Number.NaN;
  run(0.1);
  expect(boat.position.x).toBeCloseTo(dock.x, 1);
});

test('a broken pose is forgotten: the next beach does not send her home again', () => {
  const { boat, run } = createTestBoat({ ground: (_x, z) => 0.07 * (z - dock.z - 20) });
  run(0.1);
  boat.driven = true;
  boat.moored = false;
  // The reset must also clear what `Grounding` remembers, or a NaN kept there could strike again
  // when she touches the beach, which meets the water 20 m ahead.
  boat.velocity.x = Number.NaN;
  run(0.1);
  let leap = 0;
  let last = boat.position.z;
  run(20, () => {
    boat.setInput(1, 0, 1 / 60);
    leap = Math.max(leap, Math.abs(boat.position.z - last));
    last = boat.position.z;
  });
  expect(last).toBeGreaterThan(dock.z + 10);
  // A trip back to the dock would show as a leap of many metres; at 10 m/s a frame covers about
  // 0.17 m.
  expect(leap).toBeLessThan(1);
});

test('a wall stops her', () => {
  const colliders = new Colliders();
  colliders.addBox(new Vector3(dock.x, 0, dock.z + 30), new Vector3(20, 3, 1));
  const { boat, run } = createTestBoat({ colliders });
  boat.driven = true;
  run(15, () => boat.setInput(0.5, 0, 1 / 60));
  // The point 4.1 m ahead of her origin must stay short of 29.2 m, so she herself stops within
  // 25.1 m of the dock.
  expect(boat.position.z + 4.1).toBeLessThan(dock.z + 29.2);
});
