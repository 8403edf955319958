/*
 * Lights a probe with a painted sky and reads back what surfaces would get, then checks when
 * rebuilds start and finish. A probe registers its lighting hooks when it is constructed, and the
 * light checks read through those hooks, so they see the probe made last without being handed it.
 * Updates only record GPU work; it must be submitted before the light is read.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { GPU } from '../../gpu/GPU.ts';
import { lightingHookModules } from '../../render/lighting/lightingHooks.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { paintedClouds } from '../../testing/paintedClouds.ts';
import { Atmosphere } from '../air/Atmosphere.ts';
import { Sky } from '../Sky.ts';
import { SkyEnvironment } from './SkyEnvironment.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** A probe under a sky that shines as a WGSL expression of `dir` says. */
function createProbe(color: string, size = 32) {
  const sky = new Sky(new Atmosphere());
  sky.clouds = paintedClouds(color);
  return new SkyEnvironment(sky, size);
}

/** The light that surfaces get, given as WGSL expressions. */
async function expectLights(lights: Readonly<Record<string, number[]>>, tolerance: number) {
  const expressions = Object.keys(lights);
  // Three floats per expression: result 4 is expression 1, channel 1. The expected values below
  // are flattened in the same order.
  const floats = await computeFloats(
    `let lights = array(${expressions});
    for (var i = 0; i < ${3 * expressions.length}; i++) { result[i] = lights[i / 3][i % 3]; }`,
    3 * expressions.length,
    { modules: lightingHookModules() },
  );
  const expected = Object.values(lights).flat();
  for (const [i, value] of expected.entries()) {
    const where = `${expressions[Math.floor(i / 3)]}, channel ${i % 3}`;
    expect(Math.abs(floats[i] - value), where).toBeLessThan(tolerance);
  }
}

test('an even sky lights every side alike, in every sharpness', async () => {
  const probe = createProbe('vec3f(1.0, 2.0, 3.0)', 128);
  // Before any update, surfaces read the default harmonics, whose constant term gives this blue in
  // all directions.
  await expectLights({ 'hookEnvDiffuse(vec3f(0.0, -1.0, 0.0))': [0.3, 0.4, 0.6] }, 1e-4);
  // The first update runs all steps at once, so a single call yields a finished sky.
  probe.update(0.016);
  GPU.submit();
  const sides = ['hookEnvDiffuse(vec3f(0.0, 1.0, 0.0))', 'hookEnvDiffuse(vec3f(0.6, -0.8, 0.0))'];
  for (const roughness of ['0.0', '0.2', '0.5', '1.0']) {
    sides.push(`hookEnvSpecular(vec3f(0.6, 0.0, 0.8), ${roughness})`);
  }
  await expectLights(Object.fromEntries(sides.map(side => [side, [1, 2, 3]])), 0.01);
});

test('light comes from where the sky shines', async () => {
  // Brightest along the positive axes, and dark on the other side.
  createProbe('max(dir, vec3f(0.0))').update(0.016);
  GPU.submit();
  await expectLights(
    {
      // Irradiance / π is 2/3 toward the light and 0.21 across it.
      'hookEnvDiffuse(vec3f(0.0, 1.0, 0.0))': [0.21, 0.66, 0.21],
      'hookEnvDiffuse(vec3f(0.0, 0.0, -1.0))': [0.21, 0.21, 0],
      'hookEnvSpecular(vec3f(1.0, 0.0, 0.0), 0.0)': [1, 0, 0],
      'hookEnvSpecular(vec3f(0.0, 1.0, 0.0), 0.0)': [0, 1, 0],
      'hookEnvSpecular(vec3f(0.0, 0.0, 1.0), 0.0)': [0, 0, 1],
      'hookEnvSpecular(vec3f(-1.0, 0.0, 0.0), 0.0)': [0, 0, 0],
      'hookEnvSpecular(vec3f(0.0, -1.0, 0.0), 0.0)': [0, 0, 0],
      'hookEnvSpecular(vec3f(0.0, 0.0, -1.0), 0.0)': [0, 0, 0],
    },
    0.04,
  );
});

test('a new sky is made over fifteen frames, when the sun has moved or after three seconds', () => {
  const probe = createProbe('vec3f(1.0)');
  // `set` returns the vector itself, so later changes to `sun` reach the probe.
  const sun = probe.sky.atmosphere.sunDir.value.set(1, 0, 0);
  /** Frames until surfaces get a new sky. */
  const framesToSwap = (dt: number) => {
    const { front } = probe;
    for (let frame = 1; frame <= 100; frame++) {
      probe.update(dt);
      if (probe.front !== front) return frame;
    }
    return Infinity;
  };
  expect(framesToSwap(0.016)).toBe(1);
  // A hundred frames take 1.6 of the three seconds, and the sun stands still.
  expect(framesToSwap(0.016)).toBe(Infinity);
  // 0.003 radians stay below the step of 0.004 that starts a rebuild.
  sun.set(Math.cos(0.003), Math.sin(0.003), 0);
  expect(framesToSwap(0.001)).toBe(Infinity);
  // The angle counts from the sun of the last rebuild, not from the last frame: 0.005 is enough,
  // though the sun moved only 0.002 since the line before.
  sun.set(Math.cos(0.005), Math.sin(0.005), 0);
  // Six faces, one step for the mips, six roughness levels, the diffuse light and the swap make
  // 15.
  expect(framesToSwap(0.001)).toBe(15);
  // 0.015 of the three seconds have passed during the rebuild.
  expect(framesToSwap(0.1)).toBe(30 + 14);
  GPU.submit();
});

test('a sky whose kernels still compile does not darken the world', () => {
  const probe = createProbe('vec3f(1.0)');
  // A null pipeline stands for a kernel that is still compiling; the update then returns before it
  // changes anything.
  const compiling = vi.spyOn(ComputeKernel.prototype, 'pipeline', 'get').mockReturnValue(null);
  probe.update(0.016);
  expect(probe.front).toBe(0);
  compiling.mockRestore();
  // The skipped update did not count as the first, so this one still makes the whole sky and swaps
  // at once.
  probe.update(0.016);
  expect(probe.front).toBe(1);
  GPU.submit();
});
