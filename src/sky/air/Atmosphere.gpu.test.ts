/*
 * Checks the air's lookup tables and the light measured from them against stored colours, and when
 * each of them is renewed. Tests move the sun, call update and submit; measured light arrives
 * later through a callback, while tables can be sampled straight after. The last two tests spy on
 * compute passes and readback requests to follow the scheduling.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { Atmosphere, type Rgb } from './Atmosphere.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  // Comes before the assertion, so that a failure there leaves no spy behind for the next test.
  vi.restoreAllMocks();
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

function raiseSun(atmosphere: Atmosphere, y: number) {
  atmosphere.sunDir.value.set(Math.sqrt(1 - y * y), y, 0);
}

function expectClose(actual: ArrayLike<number> | null, expected: Rgb, tolerance = 0.002) {
  expected.forEach((value, i) => {
    // A missing measurement becomes NaN, which is below no tolerance and therefore fails.
    expect(Math.abs((actual?.[i] ?? Number.NaN) - value)).toBeLessThan(tolerance);
  });
}

test('the light falls and reddens as the sun sinks', async () => {
  const atmosphere = new Atmosphere();
  const heights: [sunY: number, irradiance: Rgb, transmittance: Rgb, horizon: Rgb][] = [
    [Math.SQRT1_2, [0.0974, 0.1962, 0.4314], [0.918, 0.82, 0.684], [0.54, 0.789, 0.936]],
    [0.2, [0.0765, 0.1324, 0.2474], [0.746, 0.508, 0.269], [0.669, 0.674, 0.507]],
    [0.02, [0.0416, 0.0416, 0.0576], [0.244, 0.0455, 0.0015], [0.377, 0.146, 0.043]],
  ];
  for (const [sunY, irradiance, transmittance, horizon] of heights) {
    raiseSun(atmosphere, sunY);
    const measured = new Promise<unknown>(resolve => {
      atmosphere.onIrradiance = resolve;
    });
    // Another hour is measured at once, even while time stands still.
    atmosphere.update(0, 1);
    GPU.submit();
    // Arrival also ends the wait for the readback. With a dt of 0 that wait would never run out,
    // and the next sun would go unmeasured.
    await measured;
    expectClose(atmosphere.skyIrradiance, irradiance);
    expectClose(atmosphere.sunTransmittance, transmittance);
    expectClose(atmosphere.horizon, horizon);
  }
});

test('the tables answer in the frame that built them', async () => {
  const atmosphere = new Atmosphere();
  raiseSun(atmosphere, Math.SQRT1_2);
  atmosphere.update(0, 1);
  GPU.submit();
  // Packs three colours into nine floats: i = 5 is blue of the second colour.
  const floats = await computeFloats(
    `let colors = array(
      atmosphereSkyLuminance(vec3f(0.0, 1.0, 0.0)),
      textureLoad(atmosphereTransmittanceLUT, vec2u(0), 0).rgb,
      textureLoad(atmosphereTransmittanceLUT, vec2u(255, 0), 0).rgb,
    );
    for (var i = 0; i < 9; i++) { result[i] = colors[i / 3][i % 3]; }`,
    9,
    { modules: [atmosphere.module] },
  );
  expectClose(floats.subarray(0), [0.0549, 0.1213, 0.2959]);
  expectClose(floats.subarray(3), [0.941, 0.869, 0.764]);
  expectClose(floats.subarray(6), [0.106, 0.0096, 0.00005]);
});

test('a table is rebuilt only when something has changed that it shows', () => {
  const atmosphere = new Atmosphere();
  // The spy still calls the real method, so the passes are encoded as usual.
  const begin = vi.spyOn(GPU, 'beginComputePass');
  const passesOf = (cameraY: number) => {
    begin.mockClear();
    atmosphere.update(0.001, cameraY);
    return begin.mock.calls.map(([{ label }]) => label?.replace('Atmosphere ', ''));
  };
  expect(passesOf(1)).toEqual(['Transmittance', 'MultiScat', 'SkyView', 'Irradiance']);
  // Heights of 1 and 1.5 m both round to a viewer at 2 m, so no parameter changes; 4 m rounds to 4
  // and does.
  expect(passesOf(1.5)).toEqual([]);
  expect(passesOf(4)).toEqual(['SkyView']);
  raiseSun(atmosphere, 0.3);
  // The sun's jump makes a measurement due, but the first is still on its way and holds it back.
  expect(passesOf(4)).toEqual(['SkyView']);
  atmosphere.invalidate();
  // The sky view follows the other two even with unchanged parameters, since it is computed from
  // them.
  expect(passesOf(4)).toEqual(['Transmittance', 'MultiScat', 'SkyView']);
  GPU.submit();
});

test('a measurement that gets lost is given up after a second', () => {
  const atmosphere = new Atmosphere();
  // Claims that a readback has started, yet no data ever arrives.
  const request = vi.spyOn(atmosphere.readback, 'request').mockReturnValue(true);
  atmosphere.update(0.1, 1);
  for (let i = 0; i < 9; i++) atmosphere.update(0.1, 1);
  // The interval of 0.25 s has long passed, but about 0.1 s of the one-second wait is left.
  expect(request).toHaveBeenCalledTimes(1);
  // Two steps, because ten subtractions of 0.1 from 1 leave a tiny positive rest.
  for (let i = 0; i < 2; i++) atmosphere.update(0.1, 1);
  expect(request).toHaveBeenCalledTimes(2);
  GPU.submit();
});
