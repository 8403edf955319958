/*
 * Lets the whale's brain swim without a body, and checks her route, her breaths and leaps, and the
 * room she keeps from the floor, a boat and a swimmer. Longer swims go through `live`, whose
 * watcher gathers extremes and reports changes. It runs after each step and may also move the
 * boat, which the brain then meets in the next step. The exact times rest on the default seed and
 * on steps of 1/60 s.
 */
import { Quaternion, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { WhaleBrain } from './WhaleBrain.ts';

const STEP = 1 / 60;

/** Lets her live so many seconds, and notes when something happens. */
function live(brain: WhaleBrain, seconds: number, watch: (brain: WhaleBrain) => unknown = () => 0) {
  const events: [time: number, value: unknown][] = [];
  // The value before the first step is only there to compare with, and is no event. Values are
  // compared by identity, so a watcher has to return a primitive: a new array would count as a
  // change in each frame.
  let last = watch(brain);
  for (let frame = 0; frame < 60 * seconds; frame++) {
    brain.update(STEP);
    const value = watch(brain);
    if (value !== last) events.push([Math.round(10 * brain.time) / 10, value]);
    last = value;
  }
  return events;
}

test('a lap is 618 m, and a full turn', () => {
  const brain = new WhaleBrain();
  expect(brain.length).toBeCloseTo(618.45, 2);
  expect(brain.yawWrap).toBeCloseTo(2 * Math.PI, 12);
  let sharpest = 0;
  // Starting a lap below zero takes the check across the seam at 0 as well. A limit of 0.05 rad in
  // half a metre allows no bend tighter than a radius of 10 m.
  for (let way = -brain.length; way < brain.length; way += 0.5) {
    sharpest = Math.max(sharpest, Math.abs(brain.routeYaw(way + 0.5) - brain.routeYaw(way)));
  }
  expect(sharpest).toBeLessThan(0.05);
  const start = brain.routeAt(0, new Vector3()).clone();
  expect(brain.routeAt(3 * brain.length, new Vector3()).distanceTo(start)).toBeLessThan(1e-3);
});

test('she breathes five times and leaps, and comes up once a lap', () => {
  const brain = new WhaleBrain();
  let highest = -Infinity;
  const [surfacing, down, next] = live(brain, 320, ({ state, y }) => {
    highest = Math.max(highest, y);
    return state;
  });
  // She starts at 0.19 of the lap and comes up just past 0.25: 0.06 * 618.45 m is 37.1 m, which
  // takes her 14.3 s at about 2.6 m/s.
  expect(surfacing).toEqual([14.3, 'surface']);
  expect(down).toEqual([161.5, 'cruise']);
  expect(next[0]).toBeGreaterThan(300);
  expect(highest).toBeCloseTo(6.8, 1);

  const again = new WhaleBrain();
  const blows = live(again, 162, ({ blow }) => blow > 0).filter(([, blowing]) => blowing);
  expect(blows).toHaveLength(5);
  const leap = live(new WhaleBrain(), 162, ({ breaches, splashes }) => `${breaches} ${splashes}`);
  expect(leap).toEqual([
    [127.9, '1 0'],
    [130.5, '1 1'],
  ]);
});

test.each([10, 15, 30])('at %i frames a second she leaps as high as at 60', rate => {
  const tops = [rate, 60].map(frames => {
    const brain = new WhaleBrain();
    let highest = -Infinity;
    while (brain.splashes === 0) {
      // Frames of 1/10, 1/15 and 1/30 s are split into 6, 4 and 2 steps of 1/60 s, so she swims
      // alike; what differs is how often her height is read.
      brain.update(1 / frames);
      highest = Math.max(highest, brain.y);
    }
    return highest;
  });
  expect(Math.abs(tops[0] - tops[1])).toBeLessThan(0.5);
});

test('in the bay, too, every leap takes her clear of the water, and nothing jolts her or lets her touch the floor', () => {
  const terrain = new TerrainData();
  const brain = new WhaleBrain({ terrain });
  const tops: number[] = [];
  const before = brain.velocity.clone();
  let jolt = 0;
  let room = Infinity;
  live(brain, 720, ({ breaches, y, position: { x, z }, velocity, time }) => {
    if (breaches > 0) tops[breaches - 1] = Math.max(tops[breaches - 1] ?? 0, y);
    // Her velocity starts at 0 and has its full size after one step; even 1 m/s gained in 1/60 s
    // would count as 60 m/s². So the first tenth of a second is left out.
    if (time > 0.1) jolt = Math.max(jolt, velocity.distanceTo(before) / STEP);
    before.copy(velocity);
    room = Math.min(room, y - terrain.heightAt(x, z));
  });
  expect(tops.length).toBeGreaterThan(1);
  expect(Math.min(...tops)).toBeGreaterThan(5);
  expect(jolt).toBeLessThan(25);
  // She is lifted to 4.6 m above the ground before the step moves her on, so rising ground may
  // take a few millimetres of that.
  expect(room).toBeGreaterThan(4.59);
});

test.each([
  ['lies on her way', 0],
  ['drives at her slowly', 4],
  ['drives at her fast', 12],
])('she breathes, but never below a boat that %s', (_, speed) => {
  const boat = { position: new Vector3(), velocity: new Vector3() };
  const brain = new WhaleBrain({ boat });
  brain.routeAt(brain.u + 75, boat.position);
  const toHer = new Vector3();
  let least = Infinity;
  const breaths = live(brain, 400, ({ position, backDepth, blow, time }) => {
    toHer.subVectors(position, boat.position).setY(0);
    if (toHer.length() < 8) least = Math.min(least, backDepth);
    // It turns as a boat does, and after a minute goes its way.
    if (time < 60) boat.velocity.lerp(toHer.setLength(speed), STEP / 2);
    boat.position.addScaledVector(boat.velocity, STEP);
    return blow > 0;
  });
  expect(least).toBeGreaterThan(1.5);
  // Had she not come within 8 m of the boat, `least` would still be Infinity and fail here.
  expect(least).toBeLessThan(9);
  // Starts and ends both count as events, so five of them mean that a third breath has begun.
  expect(breaths.length).toBeGreaterThan(4);
});

test('she leaps only where the boat leaves her room, and gives up when it stays', () => {
  const boat = { position: new Vector3(), velocity: new Vector3() };
  const brain = new WhaleBrain({ boat });
  const leaps = live(brain, 300, ({ position, breaches, quaternion }) => {
    // Beside her, wherever she goes.
    boat.position.set(18, 0, 0).applyQuaternion(quaternion).add(position).setY(0);
    return breaches;
  });
  expect(leaps).toEqual([]);
  // While she waits for room the state stays 'surface'. Only 'cruise' shows that she has dropped
  // the leap, which she does once the run-up has lasted 90 s.
  expect(brain.state).toBe('cruise');
});

test('she swims round a swimmer in a calm bend, and back to her route', () => {
  const player = { position: new Vector3(), mode: 'swim' as const };
  const brain = new WhaleBrain({ player });
  brain.routeAt(brain.u + 60, player.position);
  let nearest = Infinity;
  let fastestTurn = 0;
  live(brain, 60, ({ position, yawRate }) => {
    nearest = Math.min(nearest, Math.hypot(position.x - player.position.x, position.z - player.position.z));
    fastestTurn = Math.max(fastestTurn, Math.abs(yawRate));
  });
  expect(fastestTurn).toBeLessThan(0.25);
  expect(nearest).toBeGreaterThan(7);
  expect(nearest).toBeLessThan(12);
  expect(brain.position.distanceTo(brain.routeAt(brain.u, new Vector3()).setY(brain.y))).toBeLessThan(0.5);
});

test('over shallow ground she keeps off the floor', () => {
  // A step of 5 m at x = 20. Over the higher side her middle has to stay above -4.4, and the
  // feeler 5 m ahead of it meets the edge first.
  const shoal = { heightAt: (x: number) => (x < 20 ? -9 : -14) };
  const brain = new WhaleBrain({ terrain: shoal });
  let least = Infinity;
  live(brain, 300, ({ y, position }) => {
    least = Math.min(least, y - shoal.heightAt(position.x));
  });
  expect(least).toBeGreaterThan(4.59);
});

test('she follows the sea that the query measures, and ignores answers that are no numbers', () => {
  const points: number[] = [];
  const query = {
    cpuValid: true,
    cpu: new Float32Array(8),
    // With slot 1 she reads the height from cpu[4], as each slot takes four numbers.
    allocate: () => 1,
    setPoint: (_slot: number, x: number, z: number) => points.push(x, z),
  };
  const brain = new WhaleBrain({ query });
  query.cpu[4] = 1.5;
  live(brain, 5);
  expect(brain.water).toBeCloseTo(1.5, 3);
  expect(Math.hypot(points[0] - brain.routeAt(0.19 * brain.length, new Vector3()).x)).toBeLessThan(3.1);
  // Were a NaN once added to `water`, it would stay there for good, so she has to keep the last
  // height.
  query.cpu[4] = Number.NaN;
  live(brain, 1);
  expect(brain.water).toBeCloseTo(1.5, 3);
});

test('her velocity is the change of her place; a frame without time moves nothing', () => {
  const brain = new WhaleBrain();
  live(brain, 20);
  const before = brain.position.clone();
  brain.update(STEP);
  const moved = brain.position.clone().sub(before);
  expect(brain.velocity.distanceTo(moved.multiplyScalar(60))).toBeLessThan(1e-9);
  before.copy(brain.position);
  // A frame of 0 s still runs one step; _place then sets the velocity to 0 instead of dividing by
  // the time.
  brain.update(0);
  expect([brain.position.distanceTo(before), brain.velocity.length()]).toEqual([0, 0]);
});

test('she remembers how she was turned along her way, whatever the frame rate', () => {
  const turns = [30, 120].map(rate => {
    const brain = new WhaleBrain();
    for (let frame = 0; frame < 30 * rate; frame++) brain.update(1 / rate);
    // Each pause gives the track the same arc again, which must not spoil the look-up.
    for (let pause = 0; pause < 5; pause++) brain.update(0);
    const now = brain.pathRotation(-1, new Quaternion());
    expect(now.angleTo(brain.quaternion)).toBeLessThan(1e-3);
    return brain.pathRotation(9, new Quaternion());
  });
  expect(turns[0].angleTo(turns[1])).toBeLessThan(0.01);
  expect(turns[0].angleTo(new WhaleBrain().quaternion)).toBeGreaterThan(0.1);
});

test('at the surface she slaps the water with one flipper', () => {
  const brain = new WhaleBrain();
  let lift = 0;
  const slaps = live(brain, 120, ({ slaps, slap, fin }) => {
    if (slap) lift = Math.max(lift, fin[slap.side].lift);
    return slaps;
  });
  expect(slaps.length).toBeGreaterThan(0);
  expect(lift).toBeGreaterThan(1);
});
