/*
 * Asks the browser's WebGPU adapter whether one shader stage may sample 32 textures.
 */
import { expect, test } from 'vitest';

test('the browser offers the textures that a lit material needs', async () => {
  const adapter = await navigator.gpu.requestAdapter();
  expect(adapter?.limits.maxSampledTexturesPerShaderStage).toBeGreaterThanOrEqual(32);
});
