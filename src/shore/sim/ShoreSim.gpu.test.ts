/*
 * Runs the shore simulation on the GPU over a small beach and reads single texels back to check
 * their four channels. Each test builds its own simulation with `createSim`, uploads a uniform
 * state with `fill`, advances it with `run` and reads the texture that is then current. The step
 * length lives in the shared `frameBlock`, so a value set by one test outlasts it, and each test
 * that steps sets its own first.
 */
import { beforeAll, expect, test } from 'vitest';
import { frameBlock } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { ShoreWaves } from '../waves/ShoreWaves.ts';
import { testBeach } from '../waves/testBeach.ts';
import { ShoreSim } from './ShoreSim.ts';

beforeAll(() => GPU.init());

/** A few texels of 1 m over the test beach: row j lies at z = middle - 4 + j + 0.5, where 15 m are one metre deep. */
function createSim(middle: number) {
  const shore = new ShoreWaves({ ...testBeach, shoreField: { res: 2, data: new Float32Array(16) } });
  shore.enabled.value = 0;
  return new ShoreSim({
    terrainGPU: testBeach,
    shore,
    center: { x: 0, y: middle },
    size: 8,
    res: 8,
  });
}

/**
 * Writes into the texture that the next step reads, so it also works between runs. `i % 4` repeats
 * the four channels for each texel.
 */
function fill(sim: ShoreSim, state: readonly number[]) {
  const texels = new Float32Array(4 * sim.res ** 2).map((_, i) => state[i % 4]);
  sim.state.upload(texels);
}

function run(sim: ShoreSim, seconds: number, rate: number) {
  frameBlock.fields.dt.value = 1 / rate;
  for (let step = 0; step < Math.round(seconds * rate); step++) sim.update();
}

test('foam fades on the water', async () => {
  const sim = createSim(15);
  fill(sim, [0.25, 0, 0, 0]);
  run(sim, 2.6, 30);
  const state = await readTexels(sim.state);
  // 0.172 is 0.25 · exp(-2.6 / 7), the decay for the default `surfFoamLife` of 7 s.
  expect(state(4, 3)[0]).toBeCloseTo(0.172, 3);
  expect(state(4, 3)[1]).toBe(1);
});

test('wet sand dries at every frame rate', async () => {
  const sim = createSim(-12);
  // At 240 steps a second a wet texel loses about 1 / (240 · 28) = 0.00015 a step, less than half
  // the spacing of half floats just below 1, so such a format would round each step away.
  for (const rate of [20, 240]) {
    fill(sim, [0, 1, 0, 0]);
    run(sim, rate < 100 ? 28 : 2, rate);
    const wetness = (await readTexels(sim.state))(4, 4)[1];
    expect(wetness).toBeCloseTo(Math.exp(rate < 100 ? -1 : -2 / 28), 2);
  }
});

test('foam strands where the water leaves the sand', async () => {
  const sim = createSim(-12);
  fill(sim, [0.3, 1, 0, 0]);
  run(sim, 0.1, 20);
  const [foam, , residue] = (await readTexels(sim.state))(4, 4);
  expect(foam).toBeLessThan(0.3);
  expect(residue).toBeGreaterThan(0.6);
});

test('fallen spray becomes foam, but not over deep water', async () => {
  for (const [middle, added] of [
    [15, 0.2],
    [120, 0],
  ]) {
    const sim = createSim(middle);
    // With the square's corner at (-4, middle - 4), this point falls into texel (4, 4); 10 drops
    // at a `depositGain` of 0.02 make 0.2.
    await computeFloats(`shoreSimDepositAt(vec2f(0.5, ${middle}.5), 10u);`, 1, {
      modules: [sim.depositModule],
    });
    // Without time no foam decays, so the second update shows that drops count only once: it must
    // not reach 0.4.
    frameBlock.fields.dt.value = 0;
    sim.update();
    expect((await readTexels(sim.state))(4, 4)[0]).toBeCloseTo(added, 5);
    sim.update();
    expect((await readTexels(sim.state))(4, 4)[0]).toBeCloseTo(added, 5);
  }
});

test('the state fades out at the border of the square', async () => {
  const sim = createSim(0);
  fill(sim, [1, 1, 1, 1]);
  // The square ends at x = 4. The second point is 0.08 m inside, where half the foam is left; the
  // third is outside and must give exactly 0.
  const samples = await computeFloats(
    `result[0] = shoreSimSample(vec2f(0.0, 0.0)).x;
    result[1] = shoreSimSample(vec2f(3.92, 0.0)).x;
    result[2] = shoreSimSample(vec2f(5.0, 0.0)).x;`,
    3,
    { modules: [sim.module] },
  );
  expect(samples[0]).toBeCloseTo(1, 5);
  expect(samples[1]).toBeCloseTo(0.5, 1);
  expect(samples[2]).toBe(0);
});
