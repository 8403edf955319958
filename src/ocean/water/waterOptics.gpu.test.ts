/*
 * Evaluates the water's WGSL functions on the GPU and compares them with fixed numbers. A test
 * lists its calls as expressions, `evaluate` turns them into one compute shader, and the floats
 * come back in the order of the list. Results and expectations are paired by index alone, so both
 * lists must keep the same order.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { OceanFFT } from '../waves/OceanFFT.ts';
import { WaterSurface } from './WaterSurface.ts';
import { waterFresnelModule } from './waterOptics.ts';

beforeAll(async () => {
  await GPU.init();
});

/** f32 expressions, computed on the GPU. */
function evaluate(modules: ShaderModule[], expressions: readonly string[]) {
  // The second expression becomes `result[ 1 ] = …;`, so an expression's place in the list is also
  // the place of its value.
  const statements = expressions.map((expression, i) => `result[ ${i} ] = ${expression};`).join('\n');
  return computeFloats(statements, expressions.length, { modules });
}

test('the surface mirrors more at grazing angles, and wholly from below beyond the critical one', async () => {
  const air = [1, 0.5, 0.2, 0.1].map(cos => `fresnelDielectric( ${cos}, 1.333 )`);
  // From below, total reflection begins where the sine is 1 / 1.333 = 0.750, a cosine of 0.661:
  // 0.7 still lets light out, 0.66 no longer does.
  const water = [0.7, 0.66].map(cos => `fresnelDielectric( ${cos}, 1.0 / 1.333 )`);
  const values = await evaluate([waterFresnelModule], [...air, ...water]);
  [0.0204, 0.0597, 0.298, 0.54, 0.163, 1].forEach((value, i) => {
    expect(values[i]).toBeCloseTo(value, 3);
  });
});

test('long waves fade far from the shore, short ones near the waterline', async () => {
  const surface = new WaterSurface({
    fft: new OceanFFT(),
    cdlod: new CdlodGrid({}),
    foamTexture: new GpuTexture({}),
  });
  const left = [
    { depth: 0, cascades: [0, 0, 0, 0] },
    { depth: 0.3, cascades: [0.0002, 0.0266, 0.156, 0.657] },
    { depth: 5, cascades: [0.043, 0.382, 1, 1] },
    { depth: 20, cascades: [0.5, 1, 1, 1] },
  ];
  // Four cascades for each depth give 16 values, with cascade c of row r at 4 * r + c, the order
  // in which `cascades` is flattened below.
  const values = await evaluate(
    [surface.attenuationModule],
    left.flatMap(({ depth }) => [0, 1, 2, 3].map(c => `waterSurfaceCascadeAttenuation( ${c}, ${depth} )`)),
  );
  left
    .flatMap(({ cascades }) => cascades)
    .forEach((share, i) => {
      expect(values[i]).toBeCloseTo(share, 3);
    });
});
