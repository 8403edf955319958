/*
 * Plays the surf on a made-up straight beach and checks when, where and how loud its waves are
 * heard. `createBeach` feeds `SurfSounds` an arrival field, a sloping sea bed and the shore's
 * handles, and `run` moves sounds and clock on in frames of 1/30 s. What is played collects in
 * `heard`, which the tests read after changing the shore or the listener.
 */
import { expect, test } from 'vitest';
import type { SoundWorld } from './SoundWorld.ts';
import { SurfSounds } from './SurfSounds.ts';
import { crestWobble, waveAmplitude } from './surfWaves.ts';
import { createTestWorld } from './testAudio.ts';

const PERIOD = 9;
/** Metres per second of the swell on the test beach. */
const SPEED = 3.5;

/** A straight beach: the sea lies toward +z and deepens by one metre in fifteen. */
function createBeach() {
  const res = 64;
  const size = 1000;
  const field = { res, size, origin: -500, data: new Float32Array(4 * res * res) };
  for (let cell = 0; cell < res * res; cell++) {
    const z = ((Math.floor(cell / res) + 0.5) / res) * size - 500;
    // Arrival time, direction in x and z, and arrival for the swash, in the order
    // `buildSurfStations` samples them. Arrival falls as z grows, so the crests run toward -z and
    // reach the waterline, z = 0, at 500.
    field.data.set([500 - z / SPEED, 0, -1, 500 - z / SPEED], 4 * cell);
  }
  const shore = {
    enabled: { value: 1 },
    period: { value: PERIOD },
    amplitude: { value: 0.34 },
    variation: { value: 0.55 },
    gamma: { value: 0.78 },
    time: { value: 1000 },
  };
  const terrainData = {
    heightAt: (_: number, z: number) => -z / 15,
    coastDistance: () => ({ d: 1, beachZone: 0 }),
  };
  const { kit, env, heard } = createTestWorld({
    shore,
    shoreField: field,
    terrainData,
  } as unknown as SoundWorld);
  env.position.set(0, 1.7, -5);
  const surf = new SurfSounds(kit);
  return {
    shore,
    env,
    heard,
    run(seconds: number) {
      for (let left = seconds; left > 0; left -= 1 / 30) {
        // The sounds see the clock before it moves on; the crest test relies on this when it reads
        // the time ahead of `run`.
        surf.update(1 / 30);
        shore.time.value += 1 / 30;
      }
    },
  };
}

test('the waves are numbered and sized as the shaders have them', () => {
  expect(crestWobble(0)).toBeCloseTo(0.075308, 6);
  expect(crestWobble(100)).toBeCloseTo(-0.05995, 6);
  const surf = { amplitude: { value: 0.34 }, variation: { value: 0.55 } };
  // Handed in instead of `waveHash`, so the expected sizes rest on this formula alone.
  const random = (m: number) => {
    const x = Math.sin(127.1 * m + 311.7) * 43758.5453;
    return x - Math.floor(x);
  };
  const sizes = [0, 1, 3].map(m => waveAmplitude(surf, m, 0, random(m)));
  [0.24759, 0.185853, 0.402038].forEach((size, i) => {
    expect(sizes[i]).toBeCloseTo(size, 6);
  });
});

test('each wave breaks, washes up and drains back once at every station', () => {
  const { heard, run } = createBeach();
  run(10 * PERIOD);
  const count = (name: string) => heard.filter(sound => sound.name === name).length;
  // Nine stations, of which all are near enough; the run begins and ends in the midst of waves.
  for (const name of ['surf_crash', 'surf_wash', 'surf_backwash']) {
    // Nine stations over ten periods make 90 of each. 99 is eleven a station; waves played twice
    // would give about 180.
    expect(count(name), name).toBeGreaterThanOrEqual(80);
    expect(count(name), name).toBeLessThanOrEqual(99);
  }
});

test('a wave is heard where and when its crest breaks', () => {
  const { shore, heard, run } = createBeach();
  let known = 0;
  for (let frame = 0; frame < 900; frame++) {
    const time = shore.time.value;
    run(1 / 30);
    for (const { name, x, z, delay = 0 } of heard.slice(known)) {
      if (name !== 'surf_crash') continue;
      // Whole where a crest is: at the crash's place in the moment of the crash.
      const phase = (time + delay - (500 - z / SPEED)) / PERIOD + crestWobble(x);
      // 0.02 of a period is 0.18 s. `crestWobble` takes x because, with waves travelling toward
      // -z, a station's `along` is its x.
      expect(Math.abs(phase - Math.round(phase))).toBeLessThan(0.02);
      expect(z).toBeGreaterThan(3);
    }
    known = heard.length;
  }
  expect(known).toBeGreaterThan(20);
});

test('surf that is switched off is silent, and far coasts too', () => {
  const { shore, env, heard, run } = createBeach();
  shore.enabled.value = 0;
  run(PERIOD);
  shore.enabled.value = 1;
  env.position.z = 300;
  run(PERIOD);
  // The list is never emptied, so the silent cases must come first; the last run shows that this
  // same beach can sound.
  expect(heard).toEqual([]);
  env.position.z = 0;
  run(PERIOD);
  expect(heard).not.toEqual([]);
});

test('the surf of a storm is louder than that of a calm day', () => {
  const loudest = (amplitude: number) => {
    const beach = createBeach();
    beach.shore.amplitude.value = amplitude;
    beach.run(10 * PERIOD);
    return Math.max(...beach.heard.map(({ level }) => level));
  };
  expect(loudest(0.9) - loudest(0.18)).toBeGreaterThan(6);
});
