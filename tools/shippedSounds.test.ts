/*
 * Compares the sound table with the folder of Ogg files, then measures each file against its
 * entry. A loop needs only enough length, while other sounds must have their slices laid out in
 * order with a fixed gap.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { soundBank } from '../src/audio/soundBank.ts';
import { RATE } from './sounds/kit/samples.ts';
import { opusLength } from './sounds/mastering/ogg.ts';

// The sounds are made by a hand-started script: do they still fit the table that the game reads?
const folder = new URL('../assets/audio/', import.meta.url);

test('every sound has its file, and no file is left over', () => {
  const listed = Object.entries(soundBank).map(([name, { file }]) => {
    expect(file).toBe(`${name}.ogg`);
    return file;
  });
  expect(readdirSync(folder).sort()).toEqual(listed.sort());
  // Adding or removing a sound means changing this number as well.
  expect(listed).toHaveLength(43);
});

test.each(Object.entries(soundBank))('%s is Opus, and its slices lie within it', (_name, sound) => {
  const length = opusLength(readFileSync(new URL(sound.file, folder))) / RATE;
  if ('loop' in sound) {
    expect(length).toBeGreaterThan(10);
    return;
  }
  expect(sound.lufs).toHaveLength(sound.slices.length);
  let end = 0;
  for (const [start, duration] of sound.slices) {
    // Silence of 0.08 s precedes each slice, the first included. A slice at 5.998 that lasts 2.554
    // ends at 8.552, so the next starts near 8.632.
    expect(start - end).toBeCloseTo(0.08, 3);
    end = start + duration;
  }
  expect(length).toBeGreaterThanOrEqual(end);
});

test('breaking waves and songbirds keep the slices that the surf and the singers count on', () => {
  expect(soundBank.surf_crash.slices[2]).toEqual([5.998, 2.554]);
  expect(soundBank.surf_crash.lufs).toEqual([-13, -13.4, -14.1, -17, -13, -14, -12.7]);
  expect(soundBank.bird_forest.slices[12]).toEqual([17.93, 1.06]);
  expect(soundBank.bird_forest.lufs[10]).toBe(-7.7);
});
