/*
 * Feeds frames and reel motions to the sound steps of a test world and checks the share that each
 * bed was given. Surroundings turns a frame into what the steps go by, so it has to read before
 * they update; the reel takes its motion directly.
 */
import { expect, test } from 'vitest';
import { Ambience } from './Ambience.ts';
import type { AudioFrameState } from './AudioFrameState.ts';
import { BoatSounds } from './BoatSounds.ts';
import { ReelSounds } from './ReelSounds.ts';
import { createTestWorld } from './testAudio.ts';

/**
 * Without a position, Surroundings keeps the boat's last point, here the origin.
 */
const boat = { active: true, rpm: 0.5, speed: 12, position: undefined, listenerInside: true };

test.each<[string, object, Record<string, number>]>([
  [
    'inland on a stormy day',
    { coastDistance: -200, distanceToShore: 200, surfIntensity: 1 },
    { surf_far: 0.8125, crickets: 0, under_reef: 0, pier_lap: 0 },
  ],
  ['inland at dusk', { coastDistance: -200, distanceToShore: 200, daylight: 0.21 }, { crickets: 0.5 }],
  ['on the pier at night', { coastDistance: 5, daylight: 0, nearPier: true }, { crickets: 0.1, pier_lap: 1 }],
  ['at the reef', { underwater: 1, depthBelowSurface: 12 }, { under_reef: 1.1, palms: 0 }],
  ['at full speed', { boat }, { boat_rush: 1, boat_lap: 0, under_reef: 0.8 }],
])('%s the right beds play', (_, frame, expected) => {
  const { kit, env, beds } = createTestWorld({});
  env.read(frame as Partial<AudioFrameState>);
  new Ambience(kit).update(0.1);
  new BoatSounds(kit, { engineOn: true }).update(0.1);
  // Beds that a row doesn't name go unchecked. One expected at 0 must still have been given that
  // share, as undefined would fail.
  for (const [name, share] of Object.entries(expected)) {
    expect(beds[name as keyof typeof beds], name).toBeCloseTo(share, 4);
  }
});

test('one hears from the trees how hard it blows', () => {
  const listen = (windSpeed: number) => {
    const { kit, env, beds } = createTestWorld({});
    env.read({ coastDistance: -60, distanceToShore: 60, windSpeed });
    new Ambience(kit).update(0.001);
    return beds;
  };
  const [calm, storm] = [listen(3.5), listen(20)];
  // A bed that the calm day left out counts as 0, so the storm then only has to be above that.
  expect(storm.palms).toBeGreaterThan(10 * (calm.palms ?? 0));
  expect(storm.wind).toBeGreaterThan(10 * (calm.wind ?? 0));
});

test('the reel follows the hand and the fish', () => {
  const { kit, beds } = createTestWorld({});
  const motion = { crank: 0.2, drag: 0, tension: 0.8 };
  const reel = new ReelSounds(kit, motion);
  reel.update();
  expect(beds.reel_wind).toBeCloseTo(0.5 * 0.84, 5);
  expect(beds.reel_drag).toBe(0);
  expect(beds.line_strain).toBeGreaterThan(0);
});
