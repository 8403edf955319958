/*
 * Synthesises the sea on the GPU as repeating square tiles, each with its own band of wavelengths.
 * Settings go from two `WaveSpectrumParams` into one uniform block, which the kernels that need it
 * share with the module that samples the waves. Three spectrum kernels prepare the amplitudes, and
 * run again only after `updateSpectrumUniforms` has asked for it. Every `update` advances the
 * time, transforms the rows, transforms the columns into two textures and then builds their mip
 * levels. These passes hand their results on through shared buffers, so their order matters.
 */
import { Vector4 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { fftLines } from '../../gpu/fftLines.ts';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { type BindingSpec, ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import columnsCode from './columns.wgsl?raw';
import conjugateCode from './conjugate.wgsl?raw';
import copyAmplitudesCode from './copyAmplitudes.wgsl?raw';
import mipsCoarseCode from './mipsCoarse.wgsl?raw';
import mipsFineCode from './mipsFine.wgsl?raw';
import oceanCode from './ocean.wgsl?raw';
import rowsCode from './rows.wgsl?raw';
import spectrumCode from './spectrum.wgsl?raw';
import { WaveSpectrumParams } from './WaveSpectrumParams.ts';
import { cascadeCuts, jonswapPeak } from './waveSystems.ts';

/** Texels per side of a cascade. */
export const FFT_N = 256;
/** Tile sides in metres, coarsest first. */
export const defaultCascadeSizes: readonly number[] = [733, 157, 33.3, 7.1];
/**
 * The uniform arrays `sizes` and `cuts` in `createParams` are declared with this length, so the
 * two must change together.
 */
const MAX_CASCADES = 4;

/** The sea of a fresh local wind, and the long waves of a distant one. */
const WIND_SEA = { windSpeed: 7, windDirection: 25, fetch: 120, spreadBlend: 0.85, swell: 0.05 };
const SWELL = {
  scale: 0.48,
  windSpeed: 6,
  windDirection: 5,
  fetch: 1200,
  spreadBlend: 1,
  swell: 0.9,
  shortWavesFade: 0.1,
};

const constantsModule = new ShaderModule({
  name: 'oceanConstants',
  code: `const FFT_N = ${FFT_N}u;
const FFT_HALF = ${FFT_N / 2}u;
const FFT_G = ${wgslFloat(GRAVITY)};`,
});

/** Both halves of a line's eight real fields run side by side; 16 values a thread need one barrier. */
const linesModule = new ShaderModule({
  name: 'oceanFftLines',
  code: fftLines({ size: FFT_N, values: 16, lines: 2 }),
});
/**
 * 2 * 256 / 16 = 32 threads, which together hold the two lines of 256 values that a workgroup
 * transforms.
 */
const LINE_THREADS = (2 * FFT_N) / 16;

export interface OceanOptions {
  /** Number of cascades, at most 4. */
  cascades?: number;
  /**
   * Tile sides in metres, coarsest first. At least as many are needed as there are cascades, since
   * `updateSpectrumUniforms` reads one for each; surplus ones are cut off.
   */
  sizes?: readonly number[];
  /** Depth of the open sea in metres. */
  depth?: number;
  /** In place of the usual wind sea and swell. */
  local?: Partial<WaveSpectrumParams>;
  /**
   * This replaces the usual swell as a whole: fields left out come from the defaults of
   * `WaveSpectrumParams`, so `{ scale: 0.2 }` has a wind of 8 m/s, not 6.
   */
  swell?: Partial<WaveSpectrumParams>;
  /** Scale of the horizontal displacement, which sharpens the crests. */
  choppiness?: number;
}

/**
 * Numbers of workgroups to dispatch, not of threads.
 */
type Groups = [x: number, y: number, z: number];

/**
 * The open sea: four square wave tiles, transformed every frame into two texture arrays (displacement with
 * whitecap foam, and derivatives) that everything riding on the waves samples.
 */
export class OceanFFT {
  readonly cascades: number;
  readonly sizes: number[];
  /**
   * A plain number that reaches the shaders only when `updateSpectrumUniforms` copies it into
   * `uDepth`.
   */
  depth: number;
  /** Multiplier of the frame time. */
  timeScale = 1;
  readonly local: WaveSpectrumParams;
  readonly swell: WaveSpectrumParams;

  /**
   * Holds the values behind the handles below, which are its own fields: writing to a handle's
   * `value` changes what the kernels and `module` are given.
   */
  readonly params;
  readonly choppiness: UniformHandle<number>;
  /** Whitecaps grow where the surface is squeezed below this share of its area. */
  readonly foamBias: UniformHandle<number>;
  readonly foamGain: UniformHandle<number>;
  readonly foamDecay: UniformHandle<number>;
  readonly foamAdd: UniformHandle<number>;
  /**
   * Seconds of sea time, summed up by `update` and already multiplied by `timeScale`.
   */
  readonly time: UniformHandle<number>;
  readonly uDepth: UniformHandle<number>;
  readonly uSeed: UniformHandle<number>;

  readonly displacementTexture: GpuTexture;
  readonly derivativeTexture: GpuTexture;
  /** The WGSL module `ocean`. */
  readonly module: ShaderModule;
  readonly rowKernel: ComputeKernel;
  readonly columnKernel: ComputeKernel;

  /**
   * Listed in the order in which they must run.
   */
  private readonly _spectrumKernels: readonly ComputeKernel[];
  private readonly _mipKernels: readonly (readonly [ComputeKernel, Groups])[];
  private readonly _lineGroups: Groups;
  private _spectrumRequested = true;

  constructor(options: OceanOptions = {}) {
    this.cascades = Math.min(options.cascades ?? MAX_CASCADES, MAX_CASCADES);
    // With two cascades the sides are 733 and 157 m, and the second then takes all the shorter
    // waves too. The slice is a copy, so changing `sizes` later leaves the default list alone.
    this.sizes = (options.sizes ?? defaultCascadeSizes).slice(0, this.cascades);
    this.depth = options.depth ?? 500;
    this.local = new WaveSpectrumParams(options.local ?? WIND_SEA);
    this.swell = new WaveSpectrumParams(options.swell ?? SWELL);
    this.params = createParams(options.choppiness ?? 0.9);
    const { fields } = this.params;
    this.choppiness = fields.choppiness;
    this.foamBias = fields.foamBias;
    this.foamGain = fields.foamGain;
    this.foamDecay = fields.foamDecay;
    this.foamAdd = fields.foamAdd;
    this.time = fields.time;
    this.uDepth = fields.depth;
    this.uSeed = fields.seed;

    // The textures come first, because the module and the kernels below bind them.
    this.displacementTexture = this._createTexture('oceanDisplacement');
    this.derivativeTexture = this._createTexture('oceanDerivatives');
    this.module = this._createModule();

    const texels = FFT_N ** 2 * this.cascades;
    const storage = (label: string, count: number, type = 'vec4f'): BindingSpec => ({
      storage: new StorageBuffer({ label, count, type }),
      access: 'read_write',
    });
    // `tmp` and `mipSrc` hold two vectors a texel; in `mipSrc` they belong to the two textures.
    // `mipMid` has room for level 5 of both, which is 8 by 8 = 64 texels a layer.
    const buffers = {
      h0: storage('fftH0', texels),
      waveData: storage('fftWave', texels),
      tmp: storage('fftTmp', 2 * texels),
      foam: storage('fftFoam', texels, 'f32'),
      mipSrc: storage('fftMipSrc', 2 * texels),
      mipMid: storage('fftMipMid', 2 * 64 * this.cascades),
    };
    this._spectrumKernels = this._buildSpectrumKernels(buffers);
    [this.rowKernel, this.columnKernel] = this._buildLineKernels(buffers);
    // One workgroup for each of the 256 lines of each cascade; rows and columns need the same
    // number, as the tiles are square.
    this._lineGroups = [FFT_N, this.cascades, 1];
    // Within each pair the fine kernel precedes the coarse one, which goes on from what is left in
    // `mipMid`.
    this._mipKernels = [
      ...this._buildMipKernels(this.displacementTexture, 0, buffers),
      ...this._buildMipKernels(this.derivativeTexture, 1, buffers),
    ];
    this.updateSpectrumUniforms();
  }

  /** Call after a change of `local`, `swell`, `sizes` or `depth`; the next `update` draws the new spectrum. */
  updateSpectrumUniforms() {
    const { fields } = this.params;
    // The bands meet without gap or overlap. For the usual sizes the first ends at 12π / 157 =
    // 0.240 rad/m, where the second begins, and that one ends at 12π / 33.3 = 1.13 rad/m.
    const cuts = cascadeCuts(this.sizes);
    for (let c = 0; c < this.cascades; c++) {
      fields.sizes.value[c].set(this.sizes[c], 0, 0, 0);
      fields.cuts.value[c].set(cuts[c][0], cuts[c][1], 0, 0);
    }
    // The place in this list is the index in `sysA` and `sysB`: 0 for the local wind sea, 1 for
    // the swell.
    [this.local, this.swell].forEach((system, s) => {
      const { alpha, peak } = jonswapPeak(system);
      const direction = (system.windDirection * Math.PI) / 180;
      fields.sysA.value[s].set(system.scale, direction, system.spreadBlend, system.swell);
      fields.sysB.value[s].set(alpha, peak, system.peakEnhancement, system.shortWavesFade);
    });
    this.uDepth.value = this.depth;
    // Nothing is dispatched here, so several changes before the next `update` cost one new
    // spectrum.
    this._spectrumRequested = true;
  }

  /** Moves the sea on by `dt` seconds. */
  update(dt: number) {
    // A kernel that still compiles would leave the sea flat until the wind changes.
    if (this._spectrumRequested && this._spectrumKernels.every(kernel => kernel.pipeline)) {
      // The request is dropped only once all three kernels can run; until then each `update` tries
      // again.
      this._spectrumRequested = false;
      // 256 / 16 = 16 groups of 16 threads along each side give one thread a texel. The kernels
      // are dispatched ahead of the pass below, so the same frame already transforms the new
      // amplitudes.
      for (const kernel of this._spectrumKernels) kernel.dispatch([FFT_N / 16, FFT_N / 16, this.cascades]);
    }
    // A `timeScale` of 0 freezes the waves, though the passes still run.
    this.time.value += dt * this.timeScale;
    GPU.computePass('Ocean FFT', this._recordPasses);
  }

  /**
   * An arrow function kept in a field can be handed to `GPU.computePass` without losing `this`,
   * and no new closure is made each frame.
   */
  private readonly _recordPasses = (pass: GPUComputePassEncoder) => {
    this.rowKernel.dispatch(this._lineGroups, { pass });
    this.columnKernel.dispatch(this._lineGroups, { pass });
    for (const [kernel, groups] of this._mipKernels) kernel.dispatch(groups, { pass });
  };

  /**
   * The tiles repeat, hence the repeating sampler. Storage use lets the column and mip kernels
   * write the levels directly.
   */
  private _createTexture(label: string): GpuTexture {
    return new GpuTexture({
      label,
      width: FFT_N,
      height: FFT_N,
      depth: this.cascades,
      dimension: '2d-array',
      format: 'rgba16float',
      mips: true,
      usage: ['sample', 'storage', 'copyDst', 'copySrc'],
      sampler: 'linearRepeat',
    });
  }

  /**
   * The number of cascades is written into the WGSL as a constant, so it can't change during the
   * life of this object.
   */
  private _createModule(): ShaderModule {
    return new ShaderModule({
      name: 'ocean',
      deps: [commonModule],
      uniforms: this.params,
      uniformName: 'ocean',
      bindings: {
        oceanDisplacement: { texture: this.displacementTexture },
        oceanDerivatives: { texture: this.derivativeTexture },
      },
      code: `const OCEAN_CASCADES: i32 = ${this.cascades};
const OCEAN_FFT_SIZE = ${wgslFloat(FFT_N)};
${oceanCode}`,
    });
  }

  private _buildSpectrumKernels({ h0, waveData, tmp, foam }: Buffers): readonly ComputeKernel[] {
    const workgroupSize = [16, 16] as const;
    return [
      new ComputeKernel({
        label: 'Ocean Init Spectrum',
        modules: [commonModule, constantsModule],
        bindings: { ocean: { uniform: this.params }, h0, waveData },
        code: spectrumCode,
        workgroupSize,
      }),
      new ComputeKernel({
        label: 'Ocean Conjugate',
        modules: [constantsModule],
        bindings: { h0, tmp },
        code: conjugateCode,
        workgroupSize,
      }),
      new ComputeKernel({
        label: 'Ocean Copy H0',
        modules: [constantsModule],
        bindings: { h0, tmp, foam },
        code: copyAmplitudesCode,
        workgroupSize,
      }),
    ];
  }

  /**
   * The row kernel leaves its results in `tmp` for the column kernel, which writes the full-size
   * textures and also fills `mipSrc`, from which the mip levels are built.
   */
  private _buildLineKernels(buffers: Buffers): [rows: ComputeKernel, columns: ComputeKernel] {
    const { h0, waveData, tmp, foam, mipSrc } = buffers;
    const ocean = { uniform: this.params };
    const modules = [commonModule, constantsModule, linesModule];
    const workgroupSize = [LINE_THREADS] as const;
    const rows = new ComputeKernel({
      label: 'Ocean FFT Rows',
      modules,
      bindings: { ocean, h0, waveData, tmp },
      code: rowsCode,
      workgroupSize,
    });
    const columns = new ComputeKernel({
      label: 'Ocean FFT Columns',
      modules,
      bindings: {
        ocean,
        tmp,
        foam,
        mipSrc,
        dispOut: { storageTexture: this.displacementTexture },
        derivOut: { storageTexture: this.derivativeTexture },
      },
      code: columnsCode,
      workgroupSize,
    });
    return [rows, columns];
  }

  /** Levels 1 to 5, then 6 to 8; `index` is the texture's place in the interleaved buffers. */
  private _buildMipKernels(texture: GpuTexture, index: number, { mipSrc, mipMid }: Buffers) {
    // Names the bindings `out1`, `out2` and so on after their level, as the WGSL code must call
    // them.
    const levels = (first: number, last: number) => {
      const outputs: Record<string, BindingSpec> = {};
      for (let mip = first; mip <= last; mip++) outputs[`out${mip}`] = { storageTexture: texture, mip };
      return outputs;
    };
    const place = `const MIP_TEXTURE = ${index}u;\n`;
    const fine = new ComputeKernel({
      label: 'Ocean Mips A',
      modules: [constantsModule],
      bindings: { mipSrc, mipMid, ...levels(1, 5) },
      code: place + mipsFineCode,
      workgroupSize: [8, 8],
    });
    const coarse = new ComputeKernel({
      label: 'Ocean Mips B',
      bindings: { mipMid, ...levels(6, 8) },
      code: place + mipsCoarseCode,
      workgroupSize: [4, 4],
    });
    // 8 groups of 8 threads make 64 threads a side, each standing for 4 by 4 texels of the full
    // level; a whole group covers 32 by 32, one texel of level 5.
    const fineGroups: Groups = [8, 8, this.cascades];
    // A single group of 4 by 4 threads matches level 6, which has 4 texels a side.
    const coarseGroups: Groups = [1, 1, this.cascades];
    return [[fine, fineGroups] as const, [coarse, coarseGroups] as const];
  }
}

type Buffers = Readonly<Record<'h0' | 'waveData' | 'tmp' | 'foam' | 'mipSrc' | 'mipMid', BindingSpec>>;

function createParams(choppiness: number) {
  // Each entry needs a vector of its own, because `updateSpectrumUniforms` sets them in place; a
  // shared one would give every cascade the last one's values.
  const vectors = (count: number, x: number) => Array.from({ length: count }, () => new Vector4(x, 0, 0, 0));
  return new UniformBlock(
    'OceanParams',
    {
      sizes: ['vec4f[4]', vectors(4, 1)],
      cuts: ['vec4f[4]', vectors(4, 0)],
      sysA: ['vec4f[2]', vectors(2, 0)],
      sysB: ['vec4f[2]', vectors(2, 0)],
      choppiness: ['f32', choppiness],
      foamBias: ['f32', 0.58],
      foamGain: ['f32', 3],
      foamDecay: ['f32', 0.35],
      foamAdd: ['f32', 2.5],
      time: ['f32', 0],
      depth: ['f32', 500],
      seed: ['u32', 1337],
    },
    { label: 'ocean' },
  );
}
