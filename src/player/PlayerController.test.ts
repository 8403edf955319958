/*
 * Drives the player's controller with held keys and checks how body and eyes move. Ground and
 * water are mostly plain functions of place and time, so a case can set any slope, depth or swell;
 * the walk from the start uses the real terrain. Keys are held for some seconds, and a callback
 * sees the height of the eyes in every frame, which catches faults that the final state would
 * hide. Where the start would disturb a measurement, an unmeasured hold comes first.
 */
import { Vector3 } from 'three';
import { expect, test, vi } from 'vitest';
import { clamp } from '../math/numbers.ts';
import { Colliders } from '../terrain/Colliders.ts';
import { TerrainData } from '../terrain/TerrainData.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { addBox, createTestPlayer, joltMeter } from './testPlayer.ts';

const flat = () => 0;
const deepSea = () => -10;

test.each([
  { keys: 'KeyW', water: -1, speed: 3 },
  { keys: 'KeyW KeyD ShiftRight', water: -1, speed: 6.2 },
  // The legs make 42 %, and the water takes its toll of that.
  { keys: 'KeyW', water: 1.2, speed: 1.17 },
])('$keys in $water m of water goes $speed m/s', ({ keys, water, speed }) => {
  // Water at −1 lies below the ground, so those cases are dry. W and D together must give 6.2 m/s,
  // not 6.2 times √2.
  const { player, place, hold } = createTestPlayer({ ground: flat, water: () => water });
  place(0, 0, 0);
  hold(keys, 2);
  expect(Math.hypot(player.velocity.x, player.velocity.z)).toBeCloseTo(speed, 2);
});

test.each([
  { water: -1, rise: 1.04 },
  { water: 0.91, rise: 0 },
])('a jump out of $water m of water rises $rise m', ({ water, rise }) => {
  const { player, place, hold } = createTestPlayer({ ground: flat, water: () => water });
  place(0, 0, 0);
  hold('', 0.1);
  let highest = 0;
  hold('Space', 2, () => {
    highest = Math.max(highest, player.position.y);
  });
  expect(highest).toBeCloseTo(rise, 2);
  expect(player.grounded).toBe(true);
});

/** Stairs that rise along +x from x = 0, each step 28 cm deep and 17 cm high, onto a landing. */
function stairs() {
  const colliders = new Colliders();
  for (let i = 0; i < 15; i++) {
    // The last step is the landing: it begins at 14 × 0.28 = 3.92 m, and its top is at 15 × 0.17 =
    // 2.55 m, where the way down starts.
    const end = i === 14 ? 100 : (i + 1) * 0.28;
    addBox(colliders, [i * 0.28, end], [0, (i + 1) * 0.17], [-1, 1], { walkable: true });
  }
  return colliders;
}

test.each([
  {
    way: 'down a dune',
    ground: (x: number) => 9 - 0.35 * x,
    from: [0, 9],
    keys: 'KeyW ShiftLeft',
    jolt: 0.15,
  },
  { way: 'up a dune', ground: (x: number) => 0.35 * x, from: [0, 0], keys: 'KeyW ShiftLeft', jolt: 0.15 },
  { way: 'up stairs', ground: flat, colliders: stairs(), from: [-1, 0], keys: 'KeyW', jolt: 2.1 },
  { way: 'down stairs', ground: flat, colliders: stairs(), from: [5, 2.55], keys: 'KeyS', jolt: 2.1 },
])('feet keep to the ground $way, and the eyes glide', ({ ground, colliders, from, keys, jolt }) => {
  const { player, place, hold } = createTestPlayer({ ground, colliders });
  place(from[0], from[1], 0);
  // Getting up to speed is not measured. On the stairs, 2.6 s at 3 m/s make about 7.8 m, more than
  // the whole flight.
  hold(keys, 0.6);
  const meter = joltMeter();
  let airborne = 0;
  hold(keys, 2, height => {
    meter.see(height);
    if (!player.grounded) airborne++;
  });
  expect(airborne).toBe(0);
  expect(meter.worst).toBeLessThan(jolt);
});

test('running up the steepest hill keeps the eyes above the ground', () => {
  const { player, place, hold } = createTestPlayer({ ground: x => 3 * x });
  place(0, 0, 0);
  let lowest = Infinity;
  hold('KeyW ShiftLeft', 2, height => {
    // The eyes belong 1.62 m above the feet. Smoothing makes them lag on a climb, and here it may
    // cost them less than 0.12 m.
    lowest = Math.min(lowest, height - player.position.y);
  });
  expect(player.position.y).toBeGreaterThan(20);
  expect(lowest).toBeGreaterThan(1.5);
});

test.each([1, -1])('nobody catches on the joints of a wall, running in direction %i', direction => {
  const colliders = new Colliders();
  for (let x = -15; x < 15; x++) addBox(colliders, [x, x + 1], [0, 2], [0, 0.2], {});
  const { player, place, hold } = createTestPlayer({ ground: flat, colliders });
  place(0, 0, -0.4);
  // Most of the way into the wall.
  player.yaw = Math.PI + direction * 0.4;
  hold('KeyW ShiftLeft', 1);
  const paces: number[] = [];
  let last = player.position.x;
  hold('KeyW ShiftLeft', 3, () => {
    paces.push((player.position.x - last) * direction * 60);
    last = player.position.x;
  });
  expect(player.position.z).toBeCloseTo(-0.3);
  // Of 6.2 m/s, sin 0.4 leaves about 2.41 along the wall, and no frame may drop below 85 % of
  // that, about 2.05. An average would hide a short catch on a joint.
  expect(Math.min(...paces)).toBeGreaterThan(0.85 * 6.2 * Math.sin(0.4));
});

test('a high wave does not carry off a wading player, deep water does', () => {
  let level = 1.1;
  let tide = 1.1;
  let swell = 0.4;
  const { player, place, hold, sounds } = createTestPlayer({
    ground: flat,
    water: time => {
      // The level creeps toward the tide by at most 1 mm a call, so a new depth comes without a
      // jolt of its own.
      level += clamp(tide - level, -0.001, 0.001);
      return level + swell * Math.sin((2 * Math.PI * time) / 9);
    },
  });
  place(0, 0, 0);
  // Crests reach 1.1 + 0.4 = 1.5 m, more than the calm 1.4 m that sets the player afloat below.
  hold('', 30, () => expect(player.mode).toBe('walk'));

  swell = 0;
  const modes = new Set<string>();
  const meter = joltMeter();
  // The order matters: 1.15 m keeps one afloat who swims already, and only 1.05 m puts the feet
  // down again.
  for (const [depth, mode] of [
    [1.4, 'swim'],
    [1.15, 'swim'],
    [1.05, 'walk'],
  ] as const) {
    tide = depth;
    hold('', 20, height => {
      modes.add(player.mode);
      meter.see(height);
    });
    expect(player.mode).toBe(mode);
  }
  expect(sounds).toEqual(['splash 0.2']);
  expect(meter.worst).toBeLessThan(0.3);
});

test('a swimmer rides the swell and not the ripples', () => {
  const swing = (amplitude: number, period: number) => {
    const { player, place, hold } = createTestPlayer({
      ground: deepSea,
      water: time => amplitude * Math.sin((2 * Math.PI * time) / period),
    });
    place(0, 0, 0);
    player.mode = 'swim';
    hold('', 5);
    const heights: number[] = [];
    hold('', 2 * period, height => heights.push(height));
    // The share of the water's rise and fall that the eyes make. Ripples of 0.05 m swing by 0.1 m,
    // of which the eyes may follow less than 0.035 m.
    return (Math.max(...heights) - Math.min(...heights)) / (2 * amplitude);
  };
  expect(swing(0.4, 9)).toBeGreaterThan(0.95);
  expect(swing(0.05, 0.4)).toBeLessThan(0.35);
});

test.each([
  { keys: 'KeyW', pitch: -0.3, dives: false },
  { keys: 'KeyW', pitch: 1, dives: false },
  { keys: 'KeyW', pitch: -0.4, dives: true },
  { keys: 'KeyC', pitch: 0.5, dives: true },
  { keys: 'ControlLeft KeyW', pitch: 0.5, dives: true },
])('a swimmer who holds $keys and looks to $pitch dives: $dives', ({ keys, pitch, dives }) => {
  const { player, place, hold, sounds } = createTestPlayer({ ground: deepSea, water: () => 0 });
  // The height at which a swimmer rests: the eyes are 0.162 m higher, so 0.1 m above the water.
  place(0, -0.062, 0);
  player.mode = 'swim';
  player.pitch = pitch;
  hold(keys, 2, () => expect(player.position.y).toBeLessThanOrEqual(0.05));
  expect(sounds.includes('submerge')).toBe(dives);
  hold('Space', 3);
  expect(player.position.y).toBeCloseTo(-0.062, 1);
  expect(sounds.includes('emerge')).toBe(dives);
});

/** The head of the pier and the rungs at its side. */
function pierWithLadder() {
  const colliders = new Colliders();
  addBox(colliders, [48, 62], [2, 2.3], [33, 40], { walkable: true });
  // The tops run from −0.15 to 1.95, so the lowest rung is under water and the highest ends 0.35 m
  // below the planks.
  for (let rung = -0.15; rung < 2; rung += 0.3) {
    addBox(colliders, [62.05, 62.59], [rung - 0.3, rung], [34.8, 35.4], {
      walkable: true,
      solid: false,
      tag: 'ladder',
    });
  }
  return colliders;
}

test('off the pier into deep water, and back up the ladder', () => {
  const { player, place, hold, sounds } = createTestPlayer({
    ground: deepSea,
    colliders: pierWithLadder(),
    water: () => 0,
  });
  // The rungs end at z = 35.4, half a metre aside, so the way over the edge leads past them.
  place(61, 2.3, 35.9);
  hold('KeyW', 1.5);
  expect(player.mode).toBe('swim');
  expect(sounds).toContain('splash 0.5');

  place(62.9, -0.062, 35.9);
  hold('', 0.1);
  expect(player).toMatchObject({ mode: 'swim', prompt: { key: 'Space', text: 'Climb ladder' } });
  hold('Space', 2, eyes => {
    // The view glides up from the swimmer's height, but must not look through the planks at 2.3 m.
    if (player.mode === 'walk') expect(eyes).toBeGreaterThan(2.3);
  });
  expect(player).toMatchObject({ mode: 'walk', grounded: true });
  expect(player.position.y).toBeCloseTo(2.3);
});

test('boarding waits for the fishing line', () => {
  const { player, place, hold } = createTestPlayer({ ground: flat });
  const boardBoat = vi.fn();
  player.aboard = {
    deckYaw: 0,
    // At 4 m away and 3 m up this is just within the reach of 4.2 and 3.2. From x = −0.5 it is 4.5
    // m, and the prompt goes.
    boardPoint: out => out.set(4, 3, 0),
    boardBoat,
    enterBoat: vi.fn(),
    leaveHelm: vi.fn(),
    keepOffHull: vi.fn(),
    update: vi.fn(),
  };
  place(0, 0, 0);
  player.busy = true;
  hold('KeyE', 0.1);
  expect(player.prompt).toBeNull();
  player.busy = false;
  hold('', 0.1);
  expect(player.prompt).toEqual({ key: 'E', text: 'Board boat' });
  expect(boardBoat).not.toHaveBeenCalled();
  hold('KeyE', 0.1);
  expect(boardBoat).toHaveBeenCalledOnce();
  place(-0.5, 0, 0);
  hold('', 0.1);
  expect(player.prompt).toBeNull();
});

test('from where the game starts one walks down the beach and swims out to sea', () => {
  const terrain = new TerrainData();
  const { player, camera, hold } = createTestPlayer({
    ground: (x, z) => terrain.heightAt(x, z),
    water: time => 0.2 * Math.sin((2 * Math.PI * time) / 9),
  });
  const { x, z } = WorldLayout.start.position;
  const start = new Vector3(x, terrain.heightAt(x, z), z);
  expect(player.position.distanceTo(start)).toBe(0);
  hold('', 1 / 60);
  expect(camera.position.y).toBeCloseTo(start.y + 1.62);

  const meter = joltMeter();
  const surfaces = new Set<string>();
  hold('KeyW ShiftLeft', 30, height => {
    meter.see(height);
    surfaces.add(player.surface);
  });
  // A set keeps the order in which its values first came, so this checks the sequence of surfaces
  // too.
  expect([...surfaces]).toEqual(['sand', 'wetsand', 'water']);
  expect(player.mode).toBe('swim');
  expect(player.position.z).toBeGreaterThan(WorldLayout.pier.zEnd - 20);
  expect(meter.worst).toBeLessThan(0.25);
});

test('whoever moved the camera meanwhile hands it back with a cut', () => {
  const { player, camera, place, hold } = createTestPlayer({ ground: flat, water: () => 1.4 });
  place(0, 0, 0);
  hold('', 0.1);
  expect(player).toMatchObject({ mode: 'swim', camOff: expect.closeTo(0.1, 0) });
  // The controller remembers the height that it gave the camera. Finding another one, it drops
  // what is left of the glide, and the next frame puts the eyes straight in their place instead of
  // easing down from 30.
  camera.position.y = 30;
  hold('', 1 / 60);
  expect(player.camOff).toBe(0);
  expect(camera.position.y).toBeCloseTo(player.position.y + 0.162);
});
