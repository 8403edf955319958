/*
 * Runs small WGSL snippets against one shared TerrainGPU and checks the floats or pixels read back
 * against the CPU terrain or fixed numbers. The tests share that object's state and lean on their
 * order. The first shadow check needs a terrain that has never been traced, and the shore check
 * needs one that was never given a field.
 */
import { Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { computeFloats } from '../testing/computeFloats.ts';
import { drawPixel } from '../testing/drawPixel.ts';
import { TerrainData } from './TerrainData.ts';
import { TerrainGPU } from './TerrainGPU.ts';
import { terrainShadingModule } from './terrainShadingModule.ts';

let terrain: TerrainData;
let gpu: TerrainGPU;

beforeAll(async () => {
  await GPU.init();
  terrain = new TerrainData();
  gpu = new TerrainGPU(terrain);
});
// WebGPU doesn't throw on a validation error, so each test runs in its own error scope and fails
// if popping it yields anything but null.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

test('shaders stand on the same ground as the game', async () => {
  const count = 1000;
  // The remainders scatter the points from -1050 m to about 1075 m, far enough for some to get the
  // -90 counted below. Each position is returned with its height, so the CPU is asked at the very
  // same 32-bit place.
  const statements = `
    for (var i = 0u; i < ${count}u; i++) {
      let p = (vec2f(f32((i * 7919u) % 1009u), f32((i * 104729u) % 1013u)) - 500.0) * 2.1;
      result[3u * i] = p.x;
      result[3u * i + 1u] = p.y;
      result[3u * i + 2u] = terrainHeightAt(p);
    }`;
  const values = await computeFloats(statements, 3 * count, { modules: [gpu.module] });
  let outside = 0;
  let worst = 0;
  for (let k = 0; k < values.length; k += 3) {
    const height = terrain.heightAt(values[k], values[k + 1]);
    if (height === -90) outside++;
    worst = Math.max(worst, Math.abs(values[k + 2] - height));
  }
  expect(worst).toBeLessThan(0.001);
  expect(outside).toBeGreaterThan(0);
});

test('the hills shade the beach when the sun stands behind them, and only a moved sun is traced again', async () => {
  const trace = () =>
    computeFloats(
      `let horizon = textureLoad(terrainSunShadowTex, vec2i(260, 240), 0);
       result[0] = terrainSunShadowAt(vec3f(18.0, 1.5, -62.0));
       result[1] = terrainSunShadowAt(vec3f(18.0, 90.0, -62.0));
       result[2] = horizon.r;
       result[3] = horizon.g;`,
      4,
      { modules: [gpu.module] },
    );
  const sun = sharedUniforms.sunDir.value;
  // Nothing has been traced yet, so `sunBaked` is still 0 and both points count as lit.
  expect([...(await trace()).subarray(0, 2)]).toEqual([1, 1]);

  sun.set(0, 0.5, -1).normalize();
  expect(gpu.updateSunShadow()).toBe(true);
  const [beach, aloft, height, distance] = await trace();
  expect([beach, aloft]).toEqual([0, 1]);
  expect(height).toBeCloseTo(73.9, 0);
  expect(distance).toBeCloseTo(432, 0);

  // One step of 0.001 rad stays under the 0.0015 threshold. The second makes 0.002 since the last
  // trace, because a refused update leaves `sunBake` alone. After that trace the angle is 0 again,
  // so only `force` gets another.
  const step = () => sun.applyAxisAngle(new Vector3(1, 0, 0), 0.001);
  step();
  expect(gpu.updateSunShadow()).toBe(false);
  step();
  expect(gpu.updateSunShadow()).toBe(true);
  expect(gpu.updateSunShadow()).toBe(false);
  expect(gpu.updateSunShadow(true)).toBe(true);

  sun.set(0, 0.5, 1).normalize();
  gpu.updateSunShadow();
  expect((await trace())[0]).toBe(1);
});

test('a shadow whose kernel still compiles comes later, and once more for whoever could not follow', () => {
  // The sun has not moved since the last trace, so `force` is needed to get as far as the pipeline
  // check.
  const compiling = vi.spyOn(gpu.sunShadowKernel, 'pipeline', 'get').mockReturnValue(null);
  expect(gpu.updateSunShadow(true)).toBe(false);
  compiling.mockRestore();
  // The first call answers false, which leaves `_sunBaked` false. The next update therefore traces
  // without `force`, gets true, and the one after it rests.
  gpu.onSunShadow = vi.fn(() => true).mockReturnValueOnce(false);
  expect(gpu.updateSunShadow(true)).toBe(true);
  expect([gpu.updateSunShadow(), gpu.updateSunShadow()]).toEqual([true, false]);
  gpu.onSunShadow = undefined;
});

test('the swell field is one far value until it is given', async () => {
  const sample = () =>
    computeFloats(`result[0] = terrainShoreSample(vec2f(-900.0, 900.0)).x;`, 1, { modules: [gpu.module] });
  expect((await sample())[0]).toBe(10000);
  // Two by two texels of four floats each make 16.
  const data = new Float32Array(16).fill(7);
  gpu.setShoreField({ res: 2, data });
  expect((await sample())[0]).toBe(7);
});

test('an average meadow is plain green, and stone is wet and mossless below the water', async () => {
  const modules = [terrainShadingModule()];
  const pixel = (value: string) =>
    drawPixel({
      modules,
      code: `
        fn rockAt(h: f32) -> RockSurface {
          let p = vec3f(3.0, h, 5.0);
          return terrainRockSurface(p, vec3f(0.0, 1.0, 0.0), h, 0.5, 0.5, 1.0);
        }
        @fragment fn fs() -> @location(0) vec4f { return ${value}; }`,
    });
  const meadow = 'terrainMeadowTone(0.5, 0.5, 0.0, 0.0, 0.0, false)';
  const [r, g, b, dry] = await pixel(`vec4f(${meadow}.tone, ${meadow}.dry + ${meadow}.lush)`);
  expect([r, g, b].map(value => value.toFixed(7))).toEqual(['0.0508761', '0.0835351', '0.0100228']);
  expect(dry).toBe(0);
  expect(await pixel('vec4f(rockAt(-2.0).wet, rockAt(-2.0).moss, rockAt(6.0).wet, 0.0)')).toEqual([
    1, 0, 0, 0,
  ]);
});
