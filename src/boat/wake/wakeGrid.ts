import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import wakeNoiseCode from './wakeNoise.wgsl?raw';

/**
 * The square of sea that is simulated. World cell (i, j) begins at (i, j)·`cell` and always lies in the same texel,
 * its indices modulo `n`: the square moves on without copying anything.
 */
export const wakeGrid = {
  /** Cells per side, a power of two. */
  n: 512,
  /** Metres. */
  cell: 0.4,
  size: 204.8,
} as const;

/** A picture of the water close to the hull that moves along with the boat, in her frame. */
export const nearField = {
  width: 32,
  height: 88,
  /** Metres. */
  texel: 0.1,
  x0: -1.6,
  z0: -4.4,
} as const;

/** The WGSL module `wakeCommon`: the grids, and noise that lies still in the water. */
export const wakeCommonModule = new ShaderModule({
  name: 'wakeCommon',
  deps: [commonModule],
  code: `const WAKE_N = ${wakeGrid.n};
const WAKE_HALF = ${wakeGrid.n / 2};
const WAKE_MASK = ${wakeGrid.n - 1};
const WAKE_CELL = ${wakeGrid.cell};
const WAKE_SIZE = ${wakeGrid.size};
const WAKE_NEAR_SIZE = vec2i(${nearField.width}, ${nearField.height});
const WAKE_NEAR_TEXEL = ${nearField.texel};
const WAKE_NEAR_ORIGIN = vec2f(${wgslFloat(nearField.x0)}, ${wgslFloat(nearField.z0)});
${wakeNoiseCode}`,
});
