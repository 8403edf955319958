/*
 * Simulates a square, wrapping grid of water in three compute kernels that share one WGSL module
 * and its buffers. A step works through the rows, then the columns, then the inverse, with the
 * hull's depth, the piles and, where given, the terrain as inputs. The row kernel also fills the
 * display and aeration textures, and the column kernel derives the near field with that display at
 * hand. The water stays on the graphics card between steps, so the values in `params` must be set
 * before `step` is called.
 */
import { DataUtils } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { fftLines } from '../../gpu/fftLines.ts';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { preprocess } from '../../gpu/preprocess.ts';
import { type BindingSpecs, ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { HULL_MAP_COLUMNS, HULL_MAP_ROWS, type HullMap } from './hullMap.ts';
import type { PileMap } from './pileMap.ts';
import wakeColumnsCode from './wakeColumns.wgsl?raw';
import { nearField, wakeCommonModule, wakeGrid } from './wakeGrid.ts';
import wakeHeadCode from './wakeHead.wgsl?raw';
import wakeInverseCode from './wakeInverse.wgsl?raw';
import wakeNearFieldCode from './wakeNearField.wgsl?raw';
import type { WakeStepParams } from './wakeParams.ts';
import wakeRowsCode from './wakeRows.wgsl?raw';
import wakeSimCode from './wakeSim.wgsl?raw';
import wakeWhiteWaterCode from './wakeWhiteWater.wgsl?raw';

/** Eight values a thread: a line needs few barriers. The columns come in pairs. */
const VALUES = 8;
/**
 * The side must be a multiple of 8. A side of 512, say, gives 64 threads for one line and 128 for
 * a pair.
 */
const LINE_THREADS = wakeGrid.n / VALUES;
const PAIR_THREADS = 2 * LINE_THREADS;
/**
 * As many as there are pairs of a column k and its mirror n − k, where 0 and n/2 are their own
 * mirrors: for n = 8 these are 0, 1+7, 2+6, 3+5 and 4, so five.
 */
const COLUMN_PAIRS = wakeGrid.n / 2 + 1;
const NEAR_TEXELS = nearField.width * nearField.height;

export interface WakeFieldOptions {
  /**
   * Held for the life of the field: the caller changes the values in place before each step.
   */
  params: WakeStepParams;
  hull: HullMap;
  /** Where the transom stands in the boat's frame. */
  zAft: number;
  piles: PileMap;
  /** The open sea has none. */
  terrain?: ShaderModule;
}

/**
 * The water of the wake on the graphics card: linear waves that run as fast as their length and the depth let them,
 * pressed by the hull, and the white water on them.
 */
export class WakeField {
  /** Height (m), vertical speed (m/s), foam and turbulence of each cell. */
  readonly state = gridBuffer('wakeState', 'vec4f');
  /** Height, its slopes, and foam. */
  readonly display = gridTexture('wakeDisplay', 'linearRepeat');
  /** Bubbles in the water, in red. */
  readonly aeration = gridTexture('wakeAeration', 'nearestRepeat');
  /** Mean height beside the hull, and how far she covers the water. */
  readonly near = new GpuTexture({
    label: 'wakeNearField',
    width: nearField.width,
    height: nearField.height,
    format: 'rgba16float',
    usage: ['sample', 'storage'],
    sampler: 'nearestClamp',
  });

  private readonly _rows: ComputeKernel;
  private readonly _columns: ComputeKernel;
  private readonly _inverse: ComputeKernel;

  constructor(options: WakeFieldOptions) {
    const sim = this._createModule(options);
    const oneLine = new ShaderModule({
      name: 'wakeLine',
      code: fftLines({ size: wakeGrid.n, values: VALUES, lines: 1 }),
    });
    this._rows = new ComputeKernel({
      label: 'Wake Rows',
      modules: [sim, oneLine],
      bindings: {
        wakePileTex: { texture: createPileTexture(options.piles) },
        wakeDisplayOut: { storageTexture: this.display },
        wakeAerOut: { storageTexture: this.aeration },
      },
      code: `${wakeHeadCode}\n${wakeWhiteWaterCode}\n${wakeRowsCode}`,
      workgroupSize: [LINE_THREADS],
    });
    // Created once and bound for reading and writing, so the mean beside the hull can build up
    // over many steps.
    const nearMean = new StorageBuffer({ label: 'wakeNearMean', count: NEAR_TEXELS, type: 'f32' });
    this._columns = new ComputeKernel({
      label: 'Wake Columns',
      modules: [
        sim,
        new ShaderModule({
          name: 'wakeLinePair',
          code: fftLines({ size: wakeGrid.n, values: VALUES, lines: 2 }),
        }),
      ],
      bindings: {
        wakeDisplayTex: { texture: this.display },
        wakeNearBuf: { storage: nearMean, access: 'read_write' },
        wakeNearOut: { storageTexture: this.near },
      },
      code: `${wakeNearFieldCode}\n${wakeColumnsCode}`,
      workgroupSize: [PAIR_THREADS],
    });
    this._inverse = new ComputeKernel({
      label: 'Wake Inverse',
      modules: [sim, oneLine],
      code: wakeInverseCode,
      workgroupSize: [LINE_THREADS],
    });
  }

  /** Moves the water on by the time that the parameters hold. */
  step() {
    GPU.computePass('Wake', this._record);
  }

  /**
   * An arrow function, because `step` hands it over bare and it still needs `this`. The order
   * matters: the columns read the display that the rows have just written, and WebGPU lets a
   * texture change from storage to sampled use between dispatches of one pass, but not within a
   * dispatch.
   */
  private readonly _record = (pass: GPUComputePassEncoder) => {
    this._rows.dispatch(wakeGrid.n, { pass });
    // One dispatch serves two jobs: a workgroup for each pair of columns, then enough more to give
    // every near texel a thread. With 128 threads, 1000 texels take 8 groups, the last partly
    // idle. The shader has to split the groups at the same count.
    this._columns.dispatch(COLUMN_PAIRS + Math.ceil(NEAR_TEXELS / PAIR_THREADS), { pass });
    this._inverse.dispatch(wakeGrid.n, { pass });
  };

  /**
   * Called once, so that all three kernels bind the same buffers; a second call would create
   * separate scratch, spectrum and aeration buffers. It reads `state`, which exists by then
   * because field initialisers run before the constructor's body.
   */
  private _createModule({ params, hull, zAft, terrain }: WakeFieldOptions): ShaderModule {
    const shared = (buffer: StorageBuffer) => ({ storage: buffer, access: 'read_write' }) as const;
    const bindings: BindingSpecs = {
      wakeState: shared(this.state),
      wakeScratch: shared(gridBuffer('wakeScratch', 'vec4f')),
      wakeSpec: shared(gridBuffer('wakeSpectrum', 'vec4f')),
      wakeAerA: shared(gridBuffer('wakeAer', 'f32')),
      wakeAerB: shared(gridBuffer('wakeAerNext', 'f32')),
      wakeHullTex: { texture: createHullTexture(hull) },
    };
    // The hull's extent and the transom become constants in the shader text, so another hull needs
    // a new field. Without terrain the `TERRAIN` branch is switched off, as there is no module to
    // supply the floor's height.
    return new ShaderModule({
      name: 'wakeSim',
      deps: [wakeCommonModule, terrain],
      uniforms: params,
      uniformName: 'wk',
      bindings,
      code: `const WAKE_GRAVITY = ${wgslFloat(GRAVITY)};
const WAKE_HULL_X1 = ${wgslFloat(hull.halfWidth)};
const WAKE_HULL_Z0 = ${wgslFloat(hull.z0)};
const WAKE_HULL_Z1 = ${wgslFloat(hull.z1)};
const WAKE_Z_AFT = ${wgslFloat(zAft)};
${preprocess(wakeSimCode, { TERRAIN: !!terrain })}`,
    });
  }
}

function gridBuffer(label: string, type: string): StorageBuffer {
  return new StorageBuffer({ label, type, count: wakeGrid.n ** 2 });
}

/**
 * Sampling repeats because cells keep their texels as the window moves: cell −1 lies in the last
 * texel, and nothing has to be shifted.
 */
function gridTexture(label: string, sampler: 'linearRepeat' | 'nearestRepeat'): GpuTexture {
  return new GpuTexture({
    label,
    width: wakeGrid.n,
    height: wakeGrid.n,
    format: 'rgba16float',
    usage: ['sample', 'storage', 'copySrc'],
    sampler,
  });
}

function createHullTexture({ depths }: HullMap): GpuTexture {
  return createMap('wakeHull', HULL_MAP_COLUMNS, HULL_MAP_ROWS, depths);
}

function createPileTexture({ columns, rows, cover }: PileMap): GpuTexture {
  return createMap('wakePiles', columns, rows, cover);
}

/**
 * `values` must hold width × height numbers, row by row.
 */
function createMap(label: string, width: number, height: number, values: Float32Array): GpuTexture {
  // The texture takes the bit patterns of half floats, so 1 is stored as 15360. `Uint16Array.from`
  // converts before it stores; `values.map` would put the patterns back into a Float32Array.
  // Depths between 0.5 and 1 m keep steps of about 0.5 mm.
  const data = Uint16Array.from(values, value => DataUtils.toHalfFloat(value));
  return new GpuTexture({ label, width, height, format: 'r16float', data });
}
