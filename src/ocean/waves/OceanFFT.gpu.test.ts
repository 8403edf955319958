/*
 * Runs the whole wave simulation on the GPU and reads its textures back to compare statistics and
 * single texels with known values. The tests share one sea and pass a time step of zero, so its
 * clock stands still and the numbers can be repeated. The storm test changes the conditions of
 * that sea and doesn't restore them, so tests that expect the starting waves must run before it.
 */
import { DataUtils } from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { wrapCell } from '../../math/numbers.ts';
import { FFT_N, OceanFFT } from './OceanFFT.ts';

let sea: OceanFFT;

beforeAll(async () => {
  await GPU.init();
  sea = new OceanFFT();
  sea.update(0);
  await read(sea.displacementTexture, 0, 0);
});

/** One channel of a layer. */
async function read(texture: GpuTexture, layer: number, channel: number, mip = 0): Promise<Float32Array> {
  // A texel holds four half floats, so every fourth one belongs to the wanted channel; at level 0,
  // column x of row y ends up at y * FFT_N + x.
  const { data } = await readTexture(texture, { layer, mip });
  const halves = new Uint16Array(data.buffer).filter((_, i) => i % 4 === channel);
  return Float32Array.from(halves, DataUtils.fromHalfFloat);
}

function mean(values: Float32Array): number {
  return values.reduce((a, b) => a + b, 0) / values.length;
}

/**
 * The means are not subtracted, which suits waves that swing around zero. Dividing by both
 * magnitudes removes the scale, so slopes and plain height differences can be compared without
 * converting units.
 */
function correlation(a: Float32Array, b: Float32Array): number {
  const product = (x: Float32Array, y: Float32Array) => mean(x.map((value, i) => value * y[i]));
  return product(a, b) / Math.sqrt(product(a, a) * product(b, b));
}

/** Significant height of the waves, and the share of texels with whitecaps in each layer. */
async function seaState() {
  let variance = 0;
  const foam: number[] = [];
  for (let layer = 0; layer < sea.cascades; layer++) {
    const heights = await read(sea.displacementTexture, layer, 1);
    // The cascades carry separate bands of wavelengths, so their variances add up to that of the
    // whole sea; significant height is four standard deviations.
    variance += mean(heights.map(height => height ** 2));
    const cover = await read(sea.displacementTexture, layer, 3);
    foam.push(cover.filter(value => value > 0).length / cover.length);
  }
  return { height: 4 * Math.sqrt(variance), foam };
}

/**
 * The wind and swell values reach the GPU only through `updateSpectrumUniforms`, so they are set
 * before it, and the `update` after it draws the new spectrum. Choppiness and foam bias are
 * uniform handles already.
 */
function setConditions(wind: number, fetch: number, choppiness: number, swell: number, foamBias: number) {
  Object.assign(sea.local, { windSpeed: wind, fetch });
  sea.swell.scale = swell;
  sea.choppiness.value = choppiness;
  sea.foamBias.value = foamBias;
  sea.updateSpectrumUniforms();
  sea.update(0);
}

test('the sea starts with its known waves', async () => {
  sea.update(0);
  const cascades = [
    { deviation: 0.787, displacement: [-0.428, 0.307, -0.213] },
    { deviation: 0.217, displacement: [0.187, -0.124, 0.052] },
    { deviation: 0.0479, displacement: [-0.0502, 0.0727, -0.011] },
    { deviation: 0.00902, displacement: [] },
  ];
  for (const [layer, { deviation, displacement }] of cascades.entries()) {
    const heights = await read(sea.displacementTexture, layer, 1);
    expect(Math.sqrt(mean(heights.map(height => height ** 2))) / deviation).toBeCloseTo(1, 2);
    for (const [axis, value] of displacement.entries()) {
      const texels = await read(sea.displacementTexture, layer, axis);
      // The texel is column 100 of row 37. One percent is allowed, but at least 0.003: about
      // 0.0043 for -0.428, and 0.003 for 0.052.
      expect(Math.abs(texels[37 * FFT_N + 100] - value)).toBeLessThan(
        Math.max(0.003, 0.01 * Math.abs(value)),
      );
    }
    // Level 8 of a 256-texel side is a single texel, so it must hold the mean of the whole layer.
    const [coarsest] = await read(sea.displacementTexture, layer, 1, 8);
    expect(coarsest).toBeCloseTo(mean(heights), 4);
  }
  expect((await seaState()).foam).toEqual([0, 0, 0, 0]);
});

test('slopes belong to the heights', async () => {
  sea.update(0);
  const heights = await read(sea.displacementTexture, 0, 1);
  const slopes = await read(sea.derivativeTexture, 0, 0);
  const differences = heights.map((_, i) => {
    const row = i - (i % FFT_N);
    // The tile repeats, so the neighbours wrap within the row: column 255 is compared with columns
    // 0 and 254.
    return heights[row + wrapCell(i + 1, FFT_N)] - heights[row + wrapCell(i - 1, FFT_N)];
  });
  expect(correlation(slopes, differences)).toBeGreaterThan(0.999);
});

test('a storm raises white horses, a calm lays the sea', async () => {
  setConditions(20, 900, 1.2, 1, 0.78);
  const storm = await seaState();
  expect(storm.height).toBeCloseTo(10.4, 0);
  [0.046, 0.03, 0.032, 0.041].forEach((share, layer) => {
    expect(Math.abs(storm.foam[layer] - share)).toBeLessThan(0.002);
  });

  setConditions(3.5, 40, 0.75, 0.28, 0.497);
  const calm = await seaState();
  expect(calm.height).toBeCloseTo(2.2, 1);
  expect(calm.foam).toEqual([0, 0, 0, 0]);
});

test('waves rise also when their kernels have compiled only after the first frames', async () => {
  // With no pipeline to be had, the first `update` must keep its request for a spectrum; the
  // second one, after the getter is restored, has to fulfil it.
  const compiling = vi.spyOn(ComputeKernel.prototype, 'pipeline', 'get').mockReturnValue(null);
  const late = new OceanFFT();
  late.update(0);
  compiling.mockRestore();
  late.update(0);
  const heights = await read(late.displacementTexture, 0, 1);
  expect(Math.sqrt(mean(heights.map(height => height ** 2)))).toBeCloseTo(0.787, 1);
});
