import { beforeAll, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { readFloats } from '../../testing/readFloats.ts';
import { createTestBoat } from '../testBoat.ts';
import { Wake } from './Wake.ts';
import { wakeGrid } from './wakeGrid.ts';

const { n, cell } = wakeGrid;
const DT = 1 / 30;

let wake: Wake;
let boat: ReturnType<typeof createTestBoat>['boat'];

beforeAll(async () => {
  await GPU.init();
  boat = createTestBoat().boat;
  // A flat floor: the sea level says how deep it lies.
  const terrain = new ShaderModule({
    name: 'terrain',
    code: 'fn terrainHeightAt(xz: vec2f) -> f32 { return 0.0; }',
  });
  wake = new Wake({ boat, terrainGPU: { module: terrain } });
  sharedUniforms.seaLevel.value = 30;
});

function step(dt = DT) {
  GPU.beginFrame();
  wake.update(dt);
  GPU.submit();
}

/** Begins anew with the boat at a place in cells, moving just enough, and without her pressure on the water. */
function start(x = 0, z = 0) {
  boat.position.set(x * cell, 0, z * cell);
  boat.velocity.set(0, 0, 0.6);
  wake.sleeping = true;
  wake.sourceGain = 0;
  step();
}

/** Fills the window, whose first cell is (−n/2, −n/2) after `start()`, and whose texels begin at cell 0. */
function seed(
  stateOf: (x: number, z: number) => readonly [h: number, w: number, foam: number, eddies: number],
) {
  const state = new Float32Array(4 * n * n);
  for (let i = 0; i < n * n; i++) state.set(stateOf(i % n, Math.floor(i / n)), 4 * i);
  wake.field.state.write(state);
}

test.each([
  { waves: 16, depth: 30, period: 2.864 },
  { waves: 16, depth: 1.8, period: 3.402 },
  { waves: 4, depth: 6, period: 7.23 },
])('$waves waves across $depth m of water swing in $period s', async ({ waves, depth, period }) => {
  sharedUniforms.seaLevel.value = depth;
  start();
  const k = (2 * Math.PI * waves) / n;
  seed(x => [0.1 * Math.cos(k * x), 0, 0, 0]);
  step();
  const state = await readFloats(wake.field.state);
  // Over whole waves in the middle of the window, far from its calm edges; texel 0 is the middle.
  let height = 0;
  for (let x = 0; x < n; x++) if (x < n / 4 || x >= (3 * n) / 4) height += state[4 * x] * Math.cos(k * x);
  const share = height / (0.1 * (n / 4));
  // In the first step water that swings with ω falls back by ω²·dt² of its height.
  expect((2 * Math.PI * DT) / Math.sqrt(1 - share)).toBeCloseTo(period, 1);
  sharedUniforms.seaLevel.value = 30;
});

test('the window follows the boat, and what was laid in the water stays there', async () => {
  const foamOf = (x: number, z: number) => 0.2 + 0.1 * Math.sin(0.3 * x + 0.7 * z);
  const run = async (boatX: number) => {
    seed((x, z) => [0, 0, foamOf(x, z), foamOf(z, x)]);
    boat.position.x = boatX * cell;
    step();
    const state = await readFloats(wake.field.state);
    return (x: number, z: number) => [
      ...state.subarray(4 * ((z & (n - 1)) * n + (x & (n - 1))) + 2).subarray(0, 2),
    ];
  };
  start();
  const still = await run(0);
  const moved = await run(200);
  // 200 cells ahead of the middle are 30 too many.
  for (const [x, z] of [
    [-225, 10],
    [-100, -200],
    [0, 0],
    [254, 99],
  ])
    expect(moved(x, z)).toEqual(still(x, z));
  expect(still(-240, 10)[0]).toBeGreaterThan(0.05);
  expect(moved(272, 10)).toEqual([0, 0]);
  // Too far for the window to follow: the water there is fresh.
  const fresh = await run(950);
  expect(fresh(900, 10)).toEqual([0, 0]);
});

test('the boat lies in a hollow that the sea under her does not show', async () => {
  start();
  wake.sourceGain = 0.72;
  wake.sleeping = true;
  step();
  const atRest = await readFloats(wake.field.state);
  const heights = atRest.filter((_, i) => i % 4 === 0);
  const speeds = atRest.filter((_, i) => i % 4 === 1);
  const hollow = heights.reduce((sum, h) => sum + h) * cell * cell;
  expect(hollow / boat.model.lines.canoeVolume).toBeCloseTo(-0.72, 1);
  expect(speeds.reduce((high, w) => Math.max(high, Math.abs(w)), 0)).toBeLessThan(1e-5);

  boat.velocity.set(0, 0, 8);
  for (let i = 0; i < 10; i++) {
    boat.position.z += 8 * DT;
    step();
  }
  const look = (code: string) =>
    computeFloats(`let boat = vec2f(${boat.position.x}, ${boat.position.z});\n${code}`, 4, {
      modules: [wake.module],
    });
  const [shown, pressed, foam, hash] = await look(`
    result[0] = wakeHeight(boat);
    result[1] = wakeSample(boat).x;
    result[2] = wakeFragment(boat - vec2f(0.0, 5.0)).foam;
    result[3] = wakeHash(-3, 7);`);
  expect(Math.abs(shown)).toBeLessThan(0.02);
  expect(pressed).toBeLessThan(-0.1);
  expect(foam).toBeGreaterThan(0.1);
  expect(hash).toBeCloseTo(0.9029037, 6);

  boat.velocity.set(0, 0, 0);
  const pass = vi.spyOn(GPU, 'computePass');
  step(41);
  expect(pass).not.toHaveBeenCalled();
  pass.mockRestore();
  expect([
    ...(await look('result[0] = wakeSample(boat).x + wakeFragment(boat - vec2f(0.0, 5.0)).foam;')),
  ]).toEqual([0, 0, 0, 0]);
});
