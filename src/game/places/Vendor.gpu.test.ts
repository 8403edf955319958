/*
 * Checks which clip a vendor plays as the player comes, goes and talks, and what remains when the
 * character can't be loaded. No model is read from disk: `__assetFile` is replaced by a function
 * that returns a tiny GLB made in memory. `hire` loads a vendor from it and returns `pass`, which
 * lets time run and names the current clip. The steps within a test build on each other, as the
 * vendor remembers whom he has greeted.
 */
import { Vector3 } from 'three';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { GlbWriter } from '../../render/files/GlbWriter.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { Vendor } from './Vendor.ts';

beforeAll(() => GPU.init());
// Otherwise the replaced global and the silenced console would reach into the next test.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/** One triangle on one joint, and clips of so many seconds. */
function makeCharacter(clips: Record<string, number>): ArrayBuffer {
  const writer = new GlbWriter();
  // Four joint indices for each of three vertices, all 0 and so the only joint; four weights of
  // 0.25 add up to 1.
  const attributes = {
    POSITION: writer.accessor(new Float32Array([0, 0, 0, 1, 0, 0, 0, 1, 0]), 'VEC3'),
    JOINTS_0: writer.accessor(new Uint8Array(12), 'VEC4'),
    WEIGHTS_0: writer.accessor(new Float32Array(12).fill(0.25), 'VEC4'),
  };
  // In any clip the joint rises by one metre per second, from 0 to the clip's length, so its
  // height tells how far the clip has run.
  return writer.file({
    nodes: [{ mesh: 0, skin: 0 }, { name: 'hips' }],
    meshes: [{ primitives: [{ attributes }] }],
    skins: [{ joints: [1] }],
    animations: Object.entries(clips).map(([name, seconds]) => ({
      name,
      samplers: [
        {
          input: writer.accessor(new Float32Array([0, seconds]), 'SCALAR'),
          output: writer.accessor(new Float32Array([0, 0, 0, 0, seconds, 0]), 'VEC3'),
        },
      ],
      channels: [{ sampler: 0, target: { node: 1, path: 'translation' } }],
    })),
  });
}

const CLIPS = { idle_neutral_01: 4, wave_01: 2, gestic_talk_relaxed_01: 3 };

async function hire(clips: Record<string, number> = CLIPS) {
  // Has to be in place before the character is loaded.
  vi.stubGlobal('__assetFile', async () => makeCharacter(clips));
  const vendor = new Vendor({
    id: 'joe',
    name: 'Joe',
    position: new Vector3(10, 0, 20),
    radius: 3,
    material: createGamePropMaterial('vendor'),
  });
  await vendor.loadCharacter('joe.glb');
  const { character } = vendor;
  if (!character) throw new Error('no character');
  /** Seconds with the player so far in front, or nowhere on foot. */
  const pass = (seconds: number, distance?: number) => {
    const player = distance === undefined ? null : new Vector3(10, 0, 20 + distance);
    // Half a step is taken off so that rounding in the summed tenths can't add a step: 0.5 s makes
    // 5 updates, 1 s makes 10.
    for (let t = 0; t < seconds - 0.05; t += 0.1) vendor.update(0.1, player);
    return character.current;
  };
  return { vendor, character, pass };
}

test('whoever comes near gets one wave, and another one after having been away', async () => {
  const { vendor, pass } = await hire();
  expect(vendor.model.children).toEqual([vendor.figure]);
  expect(pass(1, 7)).toBe('idle_neutral_01');
  expect(pass(0.5, 5.9)).toBe('wave_01');
  // The wave lasts 2 s, so it is over by now, and staying near doesn't start another.
  expect(pass(3, 5.9)).toBe('idle_neutral_01');
  // A single step out of range, or without a player, is enough to earn a new wave.
  for (const away of [7, 100, undefined]) {
    pass(0.1, away);
    expect(pass(0.1, 5), `after ${away} m`).toBe('wave_01');
    expect(pass(3, 5)).toBe('idle_neutral_01');
  }
});

test('talking waits for the end of a wave, and who talks does not wave', async () => {
  const { vendor, pass } = await hire();
  pass(0.5, 2);
  vendor.talking = true;
  // The wave has run 1.5 of its 2 s here; the next second takes it past its end.
  expect(pass(1, 2)).toBe('wave_01');
  expect(pass(1, 2)).toBe('gestic_talk_relaxed_01');
  // Going away and coming back during the talk counts as an arrival, yet no wave is made up for
  // once the talk ends.
  pass(0.1, 7);
  expect(pass(0.1, 2)).toBe('gestic_talk_relaxed_01');
  vendor.talking = false;
  expect(pass(0.1, 2)).toBe('idle_neutral_01');
});

test('nobody moves while the player is far away or not on foot', async () => {
  const { character, pass } = await hire();
  const height = () => character.nodeWorld('hips', new Vector3())?.y;
  // At 30 m the vendor is too far off to wave but near enough to move, so the idle clip is under
  // way before it is held.
  pass(0.5, 30);
  for (const away of [61, undefined]) {
    const held = height();
    pass(0.5, away);
    expect(height()).toBe(held);
  }
  const held = height();
  // Held at 61 m and moving at 59: the limit lies between them.
  pass(0.5, 59);
  expect(height()).not.toBe(held);
});

test('a file that only knows waiting will do', async () => {
  const { vendor, pass } = await hire({ idle_neutral_01: 4 });
  vendor.talking = true;
  expect(pass(1, 2)).toBe('idle_neutral_01');
});

test.each([
  ['without the clip for waiting', async () => makeCharacter({ wave_01: 1 })],
  [
    'missing',
    async () => {
      throw new Error('GLB: 404');
    },
  ],
])('the plain figure stays and sways when the file is %s', async (_, file) => {
  // Comes before the vendor is made, who starts loading by himself when given a `character`. The
  // test therefore waits for the warning.
  vi.stubGlobal('__assetFile', file);
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const vendor = new Vendor({
    id: 'marta',
    name: 'Marta',
    position: new Vector3(),
    material: createGamePropMaterial('vendor'),
    character: { url: 'marta.glb' },
  });
  const { figure } = vendor;
  await vi.waitFor(() =>
    expect(warn).toHaveBeenCalledWith('Vendor: character failed to load', expect.any(Error)),
  );
  const before = figure.scale.y;
  // Unlike a loaded character, the plain figure moves even without a player.
  vendor.update(1, null);
  expect([vendor.figure, vendor.character]).toEqual([figure, null]);
  expect(figure.scale.y).not.toBe(before);
});
