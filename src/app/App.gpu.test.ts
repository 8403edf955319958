/*
 * Runs the app's frames on a GPU device, with small fakes in place of player, game, water query,
 * spray and atmosphere. One App serves all the tests, so a test that puts in a fake takes it out
 * again at its end; one left behind would run in the frames of later tests. Frames run only when a
 * test calls for one, which gives it control over the time that passes.
 */
import { Vector3 } from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { BufferReadback } from '../gpu/BufferReadback.ts';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { StorageBuffer } from '../gpu/StorageBuffer.ts';
import { eventually } from '../testing/eventually.ts';
import { App } from './App.ts';
import { installViewHooks } from './viewHooks.ts';
import type { World } from './World.ts';

let app: App;

/** An empty world: every frame runs over whatever stands. */
beforeAll(async () => {
  // The App looks for #app while it is being constructed and throws without it, so the element has
  // to be in the page first.
  const container = document.createElement('div');
  container.id = 'app';
  document.body.append(container);
  app = new App();
  await app.engine.init();
  installViewHooks(app);
});

function press(code: string) {
  window.dispatchEvent(new KeyboardEvent('keydown', { code }));
  window.dispatchEvent(new KeyboardEvent('keyup', { code }));
}

function createPlayer(mode: 'walk' | 'boat') {
  const player = {
    mode,
    position: new Vector3(),
    velocity: new Vector3(1, 1, 1),
    grounded: true,
    update: vi.fn(),
  };
  app.player = player as unknown as World['player'];
  return player;
}

test('the clock of the day goes round, and T stops and starts it at its last speed', () => {
  // One game hour per second over 0.1 s: 23.99 + 0.1 = 24.09, which wraps to 0.09.
  Object.assign(app.settings, { timeOfDay: 23.99, timeSpeed: 1 });
  app.frame(0.1);
  expect(app.settings.timeOfDay).toBeCloseTo(0.09);
  // A key takes effect in the frame after it. Stopping the clock stores the speed of 1, which the
  // second press brings back.
  press('KeyT');
  app.frame(0.1);
  expect(app.settings.timeSpeed).toBe(0);
  press('KeyT');
  app.frame(0.1);
  expect(app.settings.timeSpeed).toBe(1);
  app.settings.timeSpeed = 0;
});

test('a frame that fails does not hand its keys to the next one', () => {
  const broken = {
    update: () => {
      throw new Error('broken rod');
    },
  };
  Object.assign(app, { game: broken });
  press('KeyF');
  const before = app.freeCam;
  expect(() => app.frame(0.016)).toThrow('broken rod');
  app.game = undefined;
  app.frame(0.016);
  // Over both frames the key must count once: a second toggle would bring freeCam back to
  // `before`.
  expect(app.freeCam).toBe(!before);
});

test('a frame that fails leaves nothing to the next one', async () => {
  const submit = vi.spyOn(GPU.requireDevice().queue, 'submit');
  // Counts on the GPU how often the kernel has really run. Three frames fail after recording a
  // dispatch and a readback, and the fourth succeeds: the counter must read 1, not 4.
  const counter = new StorageBuffer({ label: 'counter', count: 1, type: 'u32' });
  const kernel = new ComputeKernel({
    label: 'count',
    bindings: { counter: { storage: counter, access: 'read_write' } },
    code: '@compute @workgroup_size(1) fn main() { counter[0] += 1u; }',
  });
  const readback = new BufferReadback({ byteLength: 4, ring: 1 });
  let fails = true;
  const torn = {
    update: () => {
      kernel.dispatch(1);
      readback.request(counter);
      if (fails) throw new Error('torn net');
    },
  };
  Object.assign(app, { game: torn });
  for (let i = 0; i < 3; i++) expect(() => app.frame(0)).toThrow('torn net');
  expect(submit).not.toHaveBeenCalled();
  fails = false;
  app.frame(0);
  // The value comes back from the GPU some time after the frame, so it is polled for.
  await eventually(() => expect(new Uint32Array(readback.latest ?? [])).toEqual(Uint32Array.of(1)));
  app.game = undefined;
  submit.mockRestore();
});

test('the render scale keeps to its steps', () => {
  // Steps are twentieths: 0.73 × 20 = 14.6 rounds to 15, which gives 0.75. The other two are
  // clamped to the limits of 0.5 and 1.
  for (const [asked, set] of [
    [0.73, 0.75],
    [0.2, 0.5],
    [1.4, 1],
  ]) {
    app.setRenderScale(asked);
    expect(app.settings.renderScale).toBeCloseTo(set);
  }
});

test('leaving the free camera drops the player there, but not off the boat', () => {
  const player = createPlayer('walk');
  app.cameraWaterHeight = 0;
  // With the water at 0, a camera at 10 leaves a walker 1.62 lower, at 8.38. At -3 it is under
  // water, so the player swims, only 0.16 below the camera.
  for (const [y, mode, height] of [
    [10, 'walk', 8.38],
    [-3, 'swim', -3.16],
  ] as const) {
    app.setFreeCam(true);
    app.fly.setPose(new Vector3(0, y, 200), 1, -0.5);
    app.setFreeCam(false);
    expect(player).toMatchObject({ mode, yaw: expect.closeTo(1), pitch: expect.closeTo(-0.5) });
    expect(player.position.y).toBeCloseTo(height);
  }

  const skipper = createPlayer('boat');
  app.setFreeCam(true);
  app.setFreeCam(false);
  // The camera still stands at z = 200 from the loop above, so a skipper left at the origin has
  // not been moved to it.
  expect(skipper.position.length()).toBe(0);
  app.player = undefined;
});

test('who fights a fish does not fly off', () => {
  // The refusal sits in toggleFreeCam; setFreeCam does not ask about the fight.
  Object.assign(app, { game: { isFighting: true } });
  app.toggleFreeCam();
  expect(app.freeCam).toBe(false);
  app.game = undefined;
  app.toggleFreeCam();
  expect(app.freeCam).toBe(true);
  app.setFreeCam(false);
});

test('a view is visited by name, and read back as it was written', () => {
  expect(window.__view?.('nowhere')).toBe('unknown view');
  expect(window.__view?.('beach')).toBe('beach');
  app.frame(0);
  const pose = JSON.parse(window.__pose?.() ?? '');
  expect(pose).toMatchObject({ p: [15, 3, -58], pitch: -0.08, time: 16.2 });
  // Yaw is read back with two decimals, and half a turn is the same direction with either sign.
  expect(Math.abs(pose.yaw)).toBe(3.14);
});

test('the water is measured before anything reads its height', () => {
  const heights: (number | undefined)[] = [];
  // Water at 0.5 over a camera at height 0 means under water. The spray notes the height it sees
  // during its update: were it updated before the measurement, it would note an older one.
  const query = { cpuValid: true, cpu: [0.5], setCamera: vi.fn(), update: vi.fn() };
  app.query = query as unknown as World['query'];
  app.spray = { update: () => heights.push(app.cameraWaterHeight) } as unknown as World['spray'];
  app.fly.setPose(new Vector3(0, 0, 200), 0, 0);
  app.frame(0);
  expect(heights).toEqual([0.5]);
  expect(sharedUniforms.cameraUnderwater.value).toBe(1);
  app.query = undefined;
  app.spray = undefined;
});

test('at night the moon becomes the key light', () => {
  app.settings.timeOfDay = 0;
  app.updateSun();
  expect(sharedUniforms.night.value).toBe(1);
  // The sun is below the horizon at midnight, so a direction that points well upwards has to be
  // the moon's.
  expect(sharedUniforms.sunDir.value.y).toBeGreaterThan(0.25);
  app.settings.timeOfDay = 12;
  app.updateSun();
  expect(sharedUniforms.night.value).toBe(0);
  expect(sharedUniforms.sunDir.value.z).toBeGreaterThan(0);
});

test('moonlight begins faintly at dusk and then lights the night', () => {
  const sunDir = { value: new Vector3() };
  // With every colour of the atmosphere black, the red that remains is moonlight: 0.0167 at dusk,
  // about a seventh of the 0.124 at midnight.
  const dark = [0, 0, 0];
  const atmosphere = { sunDir, sunTransmittance: dark, skyIrradiance: dark, horizon: dark };
  app.atmosphere = atmosphere as unknown as World['atmosphere'];
  for (const [hour, red] of [
    [18.7096, 0.0167],
    [0, 0.124],
  ]) {
    app.settings.timeOfDay = hour;
    app.updateSun();
    app.applyAtmosphereReadback();
    expect(sharedUniforms.sunColor.value.r).toBeCloseTo(red, 3);
  }
  app.atmosphere = undefined;
});
