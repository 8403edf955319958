/*
 * Runs the WGSL of `ShoreWaves` in compute shaders and compares the floats that come back with
 * recorded values, with CPU formulas or with each other. Each test builds its own `ShoreWaves` and
 * passes its `module` to the shader, which writes to `result`, either through `evaluate` or in a
 * loop over many points. The waves depend on the frame's time alone, so a test that needs a
 * certain moment sets the shared clock before it runs the shader. The device has to be ready
 * before the first test.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { ShoreWaves } from './ShoreWaves.ts';
import { testBeach } from './testBeach.ts';
import { waveHash } from './waveHash.ts';

beforeAll(() => GPU.init());
afterEach(() => {
  // The clock is shared by all instances, so a time left over from one test would move the waves
  // of the next.
  sharedUniforms.time.value = 0;
});

/** Fills `result` with the listed WGSL expressions. */
function evaluate(shore: ShoreWaves, expressions: readonly string[], setup = '') {
  const writes = expressions.map((expression, i) => `result[${i}] = f32(${expression});`);
  return computeFloats(`${setup}\n${writes.join('\n')}`, expressions.length, { modules: [shore.module] });
}

function expectClose(actual: Float32Array, expected: readonly number[]) {
  expect(actual).toHaveLength(expected.length);
  expected.forEach((value, i) => {
    // Soft expectations let the loop go on after a miss, so one run reports every value that is
    // off. A NaN fails too, since it is not less than the tolerance.
    expect
      .soft(Math.abs(actual[i] - value), `value ${i}: ${actual[i]}, expected ${value}`)
      .toBeLessThan(2e-3);
  });
}

test('a wave plunges and turns into a bore as the water shallows', async () => {
  const shore = new ShoreWaves(testBeach);
  const params = (d: number) => `shoreBreakParams(0.34, ${d})`;
  // The keys are the WGSL expressions themselves, and keys and values come out in the same order.
  // The recorded `b` fits the share of the breaking zone that has been crossed: (1.42 - 1.3) /
  // (0.13 * 1.42) = 0.65 at a depth of 1.3 m. At 1.17 m it has passed 1 and the wave is a bore.
  const values = {
    [`${params(1.3)}.db`]: 1.42,
    [`${params(1.3)}.b`]: 0.6499,
    [`${params(1.3)}.H`]: 1.3816,
    [`${params(1.3)}.Wt`]: 0.6637,
    [`${params(1.3)}.wBore`]: 0,
    [`${params(1.17)}.b`]: 1.3541,
    [`${params(1.17)}.Hb`]: 0.8511,
    [`${params(1.17)}.Xc`]: 0.6667,
    [`${params(1.17)}.wBore`]: 1,
    [`${params(0)}.Hb`]: 0,
    [`${params(0)}.Xc`]: 0,
  };
  expectClose(await evaluate(shore, Object.keys(values)), Object.values(values));
});

test('the cross-section has a crest, a face and white water in their places', async () => {
  const shore = new ShoreWaves(testBeach);
  // `u` is measured in wavelengths from the crest: 0 is the crest itself, and -0.5 and 0.5 are the
  // two ends where neighbouring waves join.
  const profile = (u: number, d: number, lam = 29.56) =>
    `shoreProfile(${u}, ${lam}, shoreBreakParams(0.34, ${d}), true)`;
  const values = {
    [`${profile(0, 1.1)}.x`]: 0.6987,
    [`${profile(0, 1.1)}.y`]: 0.5545,
    // The white water has reached the foot long since, and climbs to the crest.
    [`${profile(-0.09, 1.1)}.foam`]: 1,
    [`${profile(0, 1.1)}.foam`]: 0.2593,
    [`${profile(0, 0.95)}.foam`]: 1,
    [`${profile(-0.045, 1.1)}.x`]: -0.2252,
    [`${profile(-0.045, 1.1)}.y`]: 0.3129,
    [`${profile(0.2, 0.95)}.foam`]: 0.031,
    [`${profile(0, 10)}.y`]: 0.3369,
    [`${profile(0, 10)}.foam`]: 0,
    // It meets the next wave without a jump.
    [`${profile(-0.5, 1.3)}.y - ${profile(0.5, 1.3)}.y`]: 0,
  };
  expectClose(await evaluate(shore, Object.keys(values)), Object.values(values));
});

test('waves are numbered and differ the same way on the GPU and the CPU, also below zero', async () => {
  const shore = new ShoreWaves(testBeach);
  const numbers = [-230, -1, 0, 1, 103];
  const hashes = await evaluate(
    shore,
    numbers.map(m => `shoreHash1(${m}.0)`),
  );
  numbers.forEach((m, i) => {
    expect(hashes[i]).toBeCloseTo(waveHash(m), 6);
  });

  // Without variation the height depends on the place in the set of seven. Wave -7 gets the factor
  // 0.55, and wave -3 gets 0.55 + 0.6 * 0.975 = 1.135, with a positive sine although its number is
  // negative.
  shore.variation.value = 0;
  const heights = await evaluate(shore, [
    'shoreWaveAmp(-7.0, 0.0)',
    'shoreWaveAmp(-3.0, 0.0)',
    'shoreBar(0.0).k',
  ]);
  expect(heights[0]).toBeCloseTo(0.34 * 0.55 * heights[2], 4);
  expect(heights[1]).toBeCloseTo(0.34 * (0.55 + 0.6 * Math.sin((3 * Math.PI) / 7)) * heights[2], 4);
});

test('the sheet runs up the sand and drains back', async () => {
  const shore = new ShoreWaves(testBeach);
  // Metres of run-up, before the front's lobes, of a wave that gets 10.82 m far.
  const table = { 0.1: 3.49, 0.4: 10.52, 0.6: 8.37, 0.95: 0.35 };
  for (const [tau, runup] of Object.entries(table)) {
    const count = 128;
    // The first number of each pair is the front's distance from the smooth run-up, as a share of
    // what its lobes may add. At 10.52 m that allowance is 0.07 * 10.52 + 0.35 = 1.09 m. The table
    // holds for a reach of 10.8182 m, so `scale` adapts it to the reach the shader reports.
    const rows = await computeFloats(
      `for (var i = 0u; i < ${count}u; i++) {
        let along = f32(i) * 3.7;
        let start = frame.time / shoreP.period + shoreWobble(along);
        let r = shoreSwashRunup(vec4f(0.0, 0.0, -1.0, (start - 2.0 - ${tau}) * shoreP.period), along, 0.66);
        let scale = r.RhMax / 10.8182;
        let smooth_ = (${runup} + 0.3) * scale - 0.3;
        result[2 * i] = (r.Rt - smooth_) / (0.07 * max(smooth_, 0.0) + 0.35);
        result[2 * i + 1] = r.inland;
      }`,
      2 * count,
      { modules: [shore.module] },
    );
    const lobes = rows.filter((_, i) => i % 2 === 0);
    expect(rows[1]).toBeCloseTo(10, 3);
    // Uprush and backwash take 0.4 + 0.55 = 0.95 of the period, so at the last entry the sheet has
    // just drained and its lobes are not compared.
    if (Number(tau) < 0.9) {
      expect(Math.max(...lobes.map(Math.abs))).toBeLessThan(1.05);
      expect(Math.abs(lobes.reduce((a, b) => a + b) / count)).toBeLessThan(0.2);
    }
  }
});

test('the three evaluations see one sea', async () => {
  const shore = new ShoreWaves(testBeach);
  sharedUniforms.time.value = 3000;
  const count = 200;
  // The points run along z from -10 to 89.5 m, four numbers for each. The first adds up absolute
  // differences, which can't cancel out, so one small maximum bounds them all.
  const rows = await computeFloats(
    `for (var i = 0u; i < ${count}u; i++) {
      let xz = vec2f(40.0, f32(i) * 0.5 - 10.0);
      let ground = terrainHeightAt(xz);
      let a = shoreEvaluate(xz, -ground, ground);
      let b = shoreEvaluateNoNormal(xz, -ground, ground);
      let c = shoreEvaluateWorld(xz, -ground, ground);
      result[4 * i] = distance(a.disp.xz, b.disp.xz) + abs(a.foam - b.foam) + abs(a.runup - c.runup);
      result[4 * i + 1] = a.nShore.y;
      result[4 * i + 2] = c.disp.y;
      result[4 * i + 3] = length(a.disp) + a.foam + a.face + a.roller;
    }`,
    4 * count,
    { modules: [shore.module] },
  );
  const column = (k: number) => rows.filter((_, i) => i % 4 === k);
  expect(Math.max(...column(0))).toBeLessThan(1e-4);
  expect(Math.min(...column(1))).toBeGreaterThan(0);
  expect(Math.max(...column(2))).toBeGreaterThan(0.3);
  expect(Math.min(...column(2))).toBeLessThan(-0.1);

  shore.enabled.value = 0;
  // With the surf switched off the water has to be exactly flat: nothing is added, and the normal
  // points straight up.
  const calm = await evaluate(
    shore,
    ['length(s.disp) + s.foam + s.face + s.roller + s.runup + s.swashCovered', 's.nShore.y'],
    'let s = shoreEvaluate(vec2f(40.0, 18.0), 1.2, -1.2);',
  );
  expect([...calm]).toEqual([0, 1]);
});

test('a crest turns white soon after it has broken', async () => {
  const shore = new ShoreWaves(testBeach);
  // At 3.5 m/s a crest needs 4.57 s for 16 m, and 900 s is 100 periods of 9 s. The loop then moves
  // each point to the nearest whole phase: a phase of 4.9 shifts it by 0.1 * 3.5 * 9 = 3.15 m.
  sharedUniforms.time.value = 900 - 16 / 3.5;
  const count = 600;
  // All along the crest of the wave that is 16 m off the beach.
  const rows = await computeFloats(
    `for (var i = 0u; i < ${count}u; i++) {
      let x = 2.3 * f32(i);
      let s = shorePhaseAt(vec2f(x, 16.0)).s;
      let xz = vec2f(x, 16.0 + (round(s) - s) * 3.5 * shoreP.period);
      let ground = terrainHeightAt(xz);
      let wave = shoreEvaluate(xz, -ground, ground);
      result[2 * i] = wave.breaking;
      result[2 * i + 1] = wave.foam;
    }`,
    2 * count,
    { modules: [shore.module] },
  );
  const whiteness = (from: number, to: number) => {
    // Odd entries are foam, and the entry before each is how far that point has broken. A range
    // without any points makes `reduce` throw, so it can't pass unnoticed.
    const foams = [...rows].filter((_, i) => i % 2 === 1 && rows[i - 1] >= from && rows[i - 1] < to);
    return foams.reduce((a, b) => a + b) / foams.length;
  };
  expect(whiteness(0.5, 0.85)).toBeLessThan(0.01);
  expect(whiteness(1, 1.35)).toBeGreaterThan(0.2);
  expect(whiteness(2, 3)).toBeGreaterThan(0.5);
});

test('a ray leaves a thin crest through its back, and only there', async () => {
  const shore = new ShoreWaves(testBeach);
  shore.variation.value = 0;
  // A plunging crest stands 19.5 m off the beach.
  sharedUniforms.time.value = 21;
  const path = (z: number, ray: string) => `shoreCrestPath(vec2f(40.0, ${z}), ${z / 15}, normalize(${ray}))`;
  const seaward = 'vec3f(0.0, -0.02, 1.0)';
  const [lowOnFace, highOnFace, trough, shoreward] = await evaluate(shore, [
    path(18.4, seaward),
    path(19.2, seaward),
    path(12, seaward),
    path(19.2, 'vec3f(0.0, -0.02, -1.0)'),
  ]);
  // Zero digits allow a difference of just under 0.5 m.
  expect(highOnFace).toBeCloseTo(2.5, 0);
  // Farther down the water is 6.2 m thick, and counts as more so that the end of the thin crest doesn't show.
  expect(lowOnFace).toBeGreaterThan(6.2);
  expect(lowOnFace).toBeLessThan(100);
  // 10000 is the answer for a ray that doesn't leave through a thin crest, here from the trough or
  // towards the beach.
  expect([trough, shoreward]).toEqual([10000, 10000]);
});

test('directions come from their own texture once it is built', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const plain = new ShoreWaves(testBeach);
  expect(plain.buildDirTexture({ min: { x: -10, y: -10 }, size: 20 })).toBeUndefined();
  expect(warn).toHaveBeenCalledOnce();
  // The calls are counted before this, as restoring the spy also forgets them.
  warn.mockRestore();
  expect([...(await evaluate(plain, ['d.x', 'd.y', 'd.z'], 'let d = shoreDirAt(vec2f(3.0, 4.0));'))]).toEqual(
    [0, -1, 1],
  );

  // A field that turns from +x at its left edge to +z at its right.
  const res = 4;
  // The left two columns point along +x and the right two along +z, both with length 0.5. The
  // stored exposure is therefore 1.4 * 0.5 = 0.7.
  const data = Array.from({ length: res * res }, (_, i) => [
    0,
    i % res < 2 ? 0.5 : 0,
    i % res < 2 ? 0 : 0.5,
    0,
  ]);
  const shore = new ShoreWaves({ ...testBeach, shoreField: { res, data: data.flat() } });
  shore.buildDirTexture({ min: { x: -250, y: -250 }, size: 500, res: 2 });
  // Both places lie outside the square, which ends at 250 m, so they get the texels at its edges.
  const ends = await evaluate(
    shore,
    ['a.x', 'a.y', 'a.z', 'b.y'],
    'let a = shoreDirAt(vec2f(-400.0, 0.0)); let b = shoreDirAt(vec2f(400.0, 0.0));',
  );
  expectClose(ends, [1, 0, 0.7, 1]);
});
