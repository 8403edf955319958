/*
 * Runs the shorebirds on the real terrain without a GPU, in steps of a sixtieth of a second, and
 * checks how they feed, flee, rest and get drawn. Night and time are shared uniforms, so night is
 * reset before each test while time runs on. `run` moves the shared time before each update and
 * then calls the check, which therefore sees every simulated frame.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { createWildlifeViewer } from '../WildlifeViewer.ts';
import { Shorebirds } from './Shorebirds.ts';
import type { SwashSample } from './SwashProbe.ts';

const terrain = new TerrainData();
const camera = new PerspectiveCamera();
const batch = { write() {} };
const dt = 1 / 60;

beforeEach(() => {
  sharedUniforms.night.value = 0;
  camera.position.set(22, 2, -60);
});

const farAway = { ...createWildlifeViewer(), x: 22, z: -300 };

function run(birds: Shorebirds, seconds: number, viewer = farAway, check?: () => void) {
  for (let t = 0; t < seconds; t += dt) {
    sharedUniforms.time.value += dt;
    birds.update(dt, viewer, batch, camera);
    check?.();
  }
}

/** Nine seconds from wave to wave, each running some metres up the sand and back. */
function runUp(time: number) {
  const tau = (time / 9) % 1;
  const reach = 7;
  // The edge climbs for 0.4 * 9 = 3.6 s, from 0.35 to 7.35 m. Speed is the derivative of the
  // run-up, so it starts at about 2.9 m/s and fades to 0 at the top.
  if (tau < 0.4) {
    const left = 1 - tau / 0.4;
    return { tau, runup: 0.35 + reach * (1 - left ** 1.5), speed: ((reach * 1.5) / 3.6) * Math.sqrt(left) };
  }
  // The way back takes 0.55 * 9 = 4.95 s and ends at tau 0.95.
  const back = Math.min(1, (tau - 0.4) / 0.55);
  return { tau, runup: 0.35 + reach * (1 - back ** 1.6), speed: ((-reach * 1.6) / 4.95) * back ** 0.6 };
}

test('the flock runs with the waves and hardly ever gets wet', () => {
  const probe = {
    set() {},
    update() {},
    get(_i: number, out: SwashSample) {
      const water = runUp(sharedUniforms.time.value);
      return Object.assign(out, water, { next: (1 - water.tau) * 9, age: 0 });
    },
  };
  const birds = new Shorebirds({ terrain, probe });
  // Lets the flock settle into the rhythm of the waves before anything is counted.
  run(birds, 20);
  let wet = 0;
  let frames = 0;
  let lowest = 1e9;
  let highest = -1e9;
  run(birds, 90, farAway, () => {
    const { runup } = runUp(sharedUniforms.time.value);
    for (const { y, f, drop, hop } of birds.flocks[0].birds) {
      frames++;
      // Dividing by 0.066 turns a height into metres up the nominal slope, the unit of the run-up;
      // the edge may pass a bird by 0.35 m before it counts as wet.
      if (y / 0.066 < runup - 0.35) wet++;
      lowest = Math.min(lowest, y);
      highest = Math.max(highest, y);
      if (drop + hop === 0) expect(f.P.pos.y - y).toBeCloseTo(0.0578 * f.P.scale, 3);
    }
  });
  expect(wet / frames).toBeLessThan(0.03);
  // Birds that just stayed high on the sand would keep dry too, so they must also cover about 0.35
  // / 0.066 = 5.3 m of slope.
  expect(highest - lowest).toBeGreaterThan(0.35);
});

test('who walks up to the flock sees it fly along the beach and feed again there', () => {
  const birds = new Shorebirds({ terrain });
  const [flock, other] = birds.flocks;
  run(birds, 5);
  const from = flock.cx;
  const viewer = { ...createWildlifeViewer(), x: from + 3, y: 1, z: flock.birds[0].z - 4, speed: 1 };
  // The same place and speed in a boat leave the flock at ease.
  run(birds, 1, { ...viewer, mode: 'boat' });
  expect(flock.state).toBe('feed');
  run(birds, 0.5, viewer);
  expect(flock.state).toBe('fly');
  expect(other.state).toBe('feed');
  run(birds, 20, farAway, () => {
    for (const { f } of flock.birds) expect(f.y).toBeGreaterThan(Math.max(terrain.heightAt(f.x, f.z), 0));
  });
  expect(flock.state).toBe('feed');
  expect(flock.birds.every(bird => bird.state === 'feed')).toBe(true);
  // A landing lies 55 to 105 m from the flock's centre where the beach has room; the bounds leave
  // some play for the birds' own places.
  expect(Math.abs(flock.cx - from)).toBeGreaterThan(50);
  expect(Math.abs(flock.cx - from)).toBeLessThan(110);
});

test('a flock that takes fright in mid-hop does not drop to the ground', () => {
  const birds = new Shorebirds({ terrain });
  const [flock] = birds.flocks;
  for (const bird of flock.birds) bird.hop = 0.3;
  run(birds, 0.05);
  // The group is itself the scene that its flocks work with.
  flock.flush(null, birds);
  run(birds, 1, farAway, () => {
    for (const { f } of flock.birds) expect(f.P.pPos.y - f.P.pos.y).toBeLessThan(0.02);
  });
  expect(flock.birds.every(({ hop, state }) => hop === 0 && state === 'fly')).toBe(true);
});

test('a bird that something stops stands there, and steps only as far as it comes', () => {
  const colliders = new Colliders();
  // Made only to learn where the flock starts. The default seed gives the second group the same
  // places, as the constructor doesn't use the colliders.
  const [probe] = new Shorebirds({ terrain }).flocks;
  // A rowboat between the flock and the place where it sleeps.
  colliders.addBox(new Vector3(probe.cx, 1, probe.birds[0].z - 3), new Vector3(12, 1, 0.8));
  const birds = new Shorebirds({ terrain, colliders });
  sharedUniforms.night.value = 1;
  const last = new Map<object, { x: number; z: number }>();
  let blocked = 0;
  run(birds, 20, farAway, () => {
    for (const bird of birds.flocks[0].birds) {
      const { x, z, v } = bird;
      const before = last.get(bird) ?? { x, z };
      const way = Math.hypot(x - before.x, z - before.z);
      if (last.has(bird)) expect(v * dt).toBeLessThan(way + 1e-6);
      // Blocked means that the bird wants to move at more than 0.5 m/s but hardly gets anywhere.
      if (Math.hypot(bird.vx, bird.vz) > 0.5 && v < 0.1) blocked++;
      last.set(bird, { x, z });
    }
  });
  // Without this the test would pass even if no bird ever met the boat.
  expect(blocked).toBeGreaterThan(0);
});

test('at night the birds rest out of the waves’ reach', () => {
  const birds = new Shorebirds({ terrain });
  sharedUniforms.night.value = 1;
  run(birds, 30);
  for (const { y } of birds.birds) expect(y).toBeGreaterThan(1);
});

test('far birds shrink before they vanish, and flocks beyond the bay stand still', () => {
  const birds = new Shorebirds({ terrain });
  // Returns the scale at the moment of the call, because the pose gets its full scale back right
  // after it is written.
  const write = vi.fn((pose: { scale: number }) => pose.scale);
  // 185 m from the shore line: near enough to be active and drawn, but well inside the range where
  // birds shrink.
  camera.position.set(22, 2, -225);
  for (let i = 0; i < 3; i++) birds.update(dt, null, { write }, camera);
  expect(write).toHaveBeenCalled();
  for (const { value } of write.mock.results) expect(value).toBeLessThan(0.6);
  camera.position.x = 700;
  const { x } = birds.flocks[0];
  birds.update(dt, null, { write }, camera);
  expect(birds.flocks[0].x).toBe(x);
});
