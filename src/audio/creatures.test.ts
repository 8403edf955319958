/*
 * Checks when birds and the whale are heard, by stepping time by hand in a test world that
 * collects the sounds in `heard`. Settings and brain are changed in place between updates, so the
 * sounds must follow the live objects. Where chance decides, long runs and loose bounds replace
 * exact counts.
 */
import { expect, test } from 'vitest';
import { birdActivity, dawnChorus, middayLull } from './birdActivity.ts';
import { SeabirdCalls } from './SeabirdCalls.ts';
import { Songbirds } from './Songbirds.ts';
import { birdSliceGroups } from './soundBank.ts';
import { createTestWorld } from './testAudio.ts';
import { WhaleSounds } from './WhaleSounds.ts';

// Hour, activity, chorus, lull. At 13 h the lull is full, with neither dawn nor evening, so the
// activity is 1 - 0.6 = 0.4. At 20 h the birds' day is over, which makes activity and chorus 0.
test.each([
  [5.5, 2.286, 0.577, 0],
  [7, 2.94, 0.774, 0],
  [9, 1, 0, 0],
  [13, 0.4, 0, 1],
  [20, 0, 0, 0],
])('at %s h the birds sing as at that hour', (hour, activity, chorus, lull) => {
  expect(birdActivity(hour)).toBeCloseTo(activity, 2);
  expect(dawnChorus(hour)).toBeCloseTo(chorus, 2);
  expect(middayLull(hour)).toBeCloseTo(lull, 2);
});

test('songbirds keep their voices, and leave at night', () => {
  const settings = { timeOfDay: 6 };
  const { kit, env, heard } = createTestWorld({ settings });
  env.shoreDistance = 100;
  const birds = new Songbirds(kit);
  const listen = (seconds: number) => {
    heard.length = 0;
    for (let i = 0; i < 30 * seconds; i++) birds.update(1 / 30);
    return heard;
  };
  const perches = new Map<string, Set<number>>();
  for (const { name, x, z, slice } of listen(600)) {
    if (name !== 'bird_forest' || slice === undefined) continue;
    const perch = `${x} ${z}`;
    const group = birdSliceGroups.findIndex(slices => (slices as readonly number[]).includes(slice));
    perches.set(perch, (perches.get(perch) ?? new Set()).add(group));
  }
  // Without enough perches, the next check would pass on an empty map.
  expect(perches.size).toBeGreaterThan(20);
  expect([...perches.values()].every(groups => groups.size === 1)).toBe(true);

  settings.timeOfDay = 22;
  // The first 20 s after nightfall go unchecked; the silence has to hold for the 120 s that
  // follow.
  listen(20);
  expect(listen(120)).toEqual([]);
});

test('the near one of two gulls calls more often, those that dived not at all', () => {
  const gull = (x: number, visible = true) => ({
    kind: 'gull',
    visible,
    f: { P: { pos: { x, y: 5, z: 0 } } },
  });
  const agents = [gull(10), gull(120), gull(5, false), gull(400)];
  const { kit, heard } = createTestWorld({ wildlife: { birds: { agents } } });
  const calls = new SeabirdCalls(kit);
  for (let i = 0; i < 4000; i++) calls.update(1);
  const near = heard.filter(({ x }) => x === 10).length;
  const far = heard.filter(({ x }) => x === 120).length;
  // No call came from elsewhere, so the hidden gull at 5 m and the one at 400 m stayed silent.
  expect(near + far).toBe(heard.length);
  expect(far).toBeGreaterThan(5);
  expect(near).toBeGreaterThan(2 * far);
});

test('a whale that leaps out of earshot is not heard later', () => {
  const brain = {
    position: { x: 0, y: 0, z: 110 },
    state: 'surface',
    water: 0,
    yaw: 0,
    blow: 0,
    flukeUp: 0,
    breaches: 3,
    splashes: 3,
  };
  const { kit, env, heard } = createTestWorld({ whale: { ready: true, brain } });
  env.position.set(0, 0, 0);
  const whale = new WhaleSounds(kit);
  // Takes in the three earlier leaps. The next one, at 110 m, is out of range but remembered, so
  // at 90 m nothing is new.
  whale.update(0.1);
  brain.breaches++;
  whale.update(0.1);
  brain.position.z = 90;
  whale.update(0.1);
  expect(heard).toEqual([]);

  brain.breaches++;
  whale.update(0.1);
  brain.splashes++;
  whale.update(0.1);
  // Nothing has changed since the last look, so this update must add no sound.
  whale.update(0.1);
  expect(heard.map(({ name }) => name)).toEqual(['big_splash', 'big_splash', 'surf_crash']);
});
