/*
 * Runs short WGSL snippets on the GPU with the vegetation module and checks the numbers they write
 * to `result`. The tests steer the shader through uniform fields that they share: wind speed,
 * time, frame index and camera position. A value stays set until another test changes it, so a
 * test sets what its outcome depends on before it computes.
 */
import { beforeAll, expect, test } from 'vitest';
import { frameBlock } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { PALM_NEAR_RANGE } from '../vegetationRanges.ts';
import { VegParams, vegModule } from './vegModule.ts';

const { fields } = frameBlock;

// With the camera at the origin, a plant's x in the snippets is also its distance.
beforeAll(async () => {
  await GPU.init();
  VegParams.fields.camPos.value.set(0, 0, 0);
});

const compute = (statements: string, count: number, defines?: Defines) =>
  computeFloats(statements, count, { modules: [vegModule()], defines });

test('hash and wind have their known values', async () => {
  const statements = `
    result[0] = vegHash12(vec2f(1.0, 2.0));
    result[1] = vegHash12(vec2f(3.0, 7.0));
    result[2] = vegWindStrength();`;
  fields.windSpeed.value = 7;
  const [first, second, breeze] = await compute(statements, 3);
  expect(Math.abs(first - 0.9389)).toBeLessThan(1e-3);
  expect(Math.abs(second - 0.5719)).toBeLessThan(1e-3);
  expect(breeze).toBeCloseTo(0.7, 5);
  // Still air keeps a little strength, 0.03 instead of zero.
  fields.windSpeed.value = 0;
  expect((await compute(statements, 3))[2]).toBeCloseTo(0.03, 5);
});

/** Of 256 pixels of palms at six distances: those that neither or both levels show, and those of the near one. */
const handOver = `
  for (var i = 0; i < 6; i++) {
    let base = vec3f(array<f32, 6>(112.0, 112.9, 118.0, 122.0, 127.1, 128.0)[i], 0.0, 0.0);
    for (var p = 0; p < 256; p++) {
      let pixel = vec2f(f32(p % 16) + 0.5, f32(p / 16) + 0.5);
      let near = vegLodDither(base, vec3f(0.0, ${PALM_NEAR_RANGE}.0, ${PALM_NEAR_RANGE}.01), pixel);
      let far = vegLodDither(base, vec3f(${PALM_NEAR_RANGE}.0, 2600.0, 2800.0), pixel);
      result[2 * i] += select(0.0, 1.0, near == far);
      result[2 * i + 1] += select(0.0, 1.0, near);
    }
  }`;

test('at their hand-over near and far palms share the pixels, in every frame', async () => {
  for (const frame of [0, 5, 15]) {
    fields.frameIndex.value = frame;
    const counts = await compute(handOver, 12);
    // The even entries count pixels on which both levels agree, which would be a hole or a double
    // drawing. Zero means that each pixel belongs to exactly one level.
    expect([0, 2, 4, 6, 8, 10].map(i => counts[i])).toEqual([0, 0, 0, 0, 0, 0]);
    // The odd entries count the near level's pixels: all 256 at 112 m, more than half at 118 m,
    // less than half at 122 m and none at 128 m.
    expect(counts[1]).toBe(256);
    expect(counts[5]).toBeGreaterThan(128);
    expect(counts[7]).toBeLessThan(128);
    expect(counts[11]).toBe(0);
  }
});

test('in shadow maps a palm is whole in one level, and changes over halfway', async () => {
  // With `PASS_DEPTH` there is no dithering: the near level has all pixels up to 118 m and none
  // from 122 m on.
  const counts = await compute(handOver, 12, { PASS_DEPTH: 1 });
  expect([...counts]).toEqual([0, 256, 0, 256, 0, 256, 0, 0, 0, 0, 0, 0]);
});

test('in a storm fronds turn with the wind but keep their length', async () => {
  const statements = `
    let iPos = vec4f(0.0, 0.0, -20.0, 1.0);
    let iDat = vec4f(0.4, 0.2, 9.0, 0.37);
    let lod = vec3f(0.0, 120.0, 120.01);
    let center = vegPlantDeform(iPos.xyz, VEG_UP, iPos, iDat, vec4f(1.0, 0.0, 0.0, 0.3), vec4f(1.0, 0.2, 0.3, 0.5),
      vec4f(0.0, 0.0, 0.0, -1.0), lod, frame.time).pos;
    let tip = vegPlantDeform(iPos.xyz + vec3f(4.0, 1.0, 2.0), VEG_UP, iPos, iDat, vec4f(1.0, 1.0, 1.0, 0.3),
      vec4f(1.0, 0.2, 0.3, 0.5), vec4f(0.0, 0.0, 0.0, -1.0), lod, frame.time).pos;
    result[0] = length(tip - center);
    result[1] = tip.x;
    result[2] = tip.z;`;
  fields.windSpeed.value = 25;
  fields.time.value = 3;
  const early = await compute(statements, 3);
  // The first run is awaited before the clock moves on, since both runs read the same uniform.
  fields.time.value = 3.4;
  const late = await compute(statements, 3);
  // The tip starts at (4, 1, 2) from the centre, so its length at rest is √(16 + 1 + 4) = √21. The
  // deformed length may differ from it by half a percent.
  for (const [tipLength] of [early, late]) expect(tipLength / Math.sqrt(21)).toBeCloseTo(1, 2);
  // Without this a frond that stands still would pass too: within 0.4 s the tip must move by more
  // than 1 cm.
  expect(Math.hypot(late[1] - early[1], late[2] - early[2])).toBeGreaterThan(0.01);
});
