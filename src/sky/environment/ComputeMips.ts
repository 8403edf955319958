import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { BindingSpec } from '../../gpu/ShaderModule.ts';
import code from './computeMips.wgsl?raw';

/** The levels that one workgroup makes of its 32 × 32 texels. */
const FINE_LEVELS = 5;

interface Span {
  label: string;
  /** The level that is read. */
  from: number;
  /** The last level that is written. */
  to: number;
  /** The level that a workgroup's threads share, a texel each. */
  shared: number;
  /** Threads along a side of the workgroup. */
  side: number;
}

/** Fills the mip chain of a square texture, or of every layer of one, in at most two dispatches. */
export class ComputeMips {
  /** Texels per side. */
  readonly res: number;
  readonly layers: number;
  readonly kernelA: ComputeKernel;
  /** Makes the levels below 5, where there are more than the first kernel's. */
  readonly kernelB: ComputeKernel | undefined;

  constructor(texture: GpuTexture, label = texture.label) {
    const { width: res, height, depth, mipLevelCount } = texture;
    if (res !== height || res < 32 || res > 512 || !Number.isInteger(Math.log2(res))) {
      throw new Error('ComputeMips: square power-of-two 32..512 only');
    }
    this.res = res;
    this.layers = depth;
    const last = mipLevelCount - 1;
    const fine = Math.min(FINE_LEVELS, last);
    this.kernelA = createKernel(texture, { label: `${label} mips A`, from: 0, to: fine, shared: 2, side: 8 });
    if (last > FINE_LEVELS) {
      const side = res >> FINE_LEVELS;
      this.kernelB = createKernel(texture, {
        label: `${label} mips B`,
        from: FINE_LEVELS,
        to: last,
        shared: FINE_LEVELS,
        side,
      });
    }
  }

  /** Level 0 must be complete; the kernels open passes of their own without one. */
  dispatch(pass?: GPUComputePassEncoder) {
    const groups = this.res / 32;
    this.kernelA.dispatch([groups, groups, this.layers], { pass });
    this.kernelB?.dispatch([1, 1, this.layers], { pass });
  }
}

function createKernel(texture: GpuTexture, { label, from, to, shared, side }: Span): ComputeKernel {
  const view = { dimension: '2d-array', baseMipLevel: from, mipLevelCount: 1 } as const;
  const bindings: Record<string, BindingSpec> = { [`src${from}`]: { texture, view } };
  for (let level = from + 1; level <= to; level++) {
    bindings[`out${level}`] = { storageTexture: texture, viewDimension: '2d-array', mip: level };
  }
  const lower: string[] = [];
  for (let level = shared + 1; level <= to; level++) {
    const block = 2 ** (level - shared);
    const width = `${side / block}u`;
    lower.push(`if (all(at < vec2u(${width}))) {
    textureStore(out${level}, group.xy * ${width} + at, group.z, blockMean(at, ${block}u));
  }`);
  }
  return new ComputeKernel({
    label,
    bindings,
    code: code.replace('LOWER_LEVELS', lower.join('\n  ')),
    defines: { FROM_LEVEL: from, TO_LEVEL: to },
    workgroupSize: [side, side],
  });
}
