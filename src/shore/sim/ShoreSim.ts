import { Vector2 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { TerrainWetnessHook } from '../../terrain/TerrainMesh.ts';
import { getSurfLaceTexture, SURF_LACE_TILE } from '../foam/surfLace.ts';
import type { ShoreTerrain, ShoreWaves } from '../waves/ShoreWaves.ts';
import shoreSimCode from './shoreSim.wgsl?raw';
import shoreSimDepositCode from './shoreSimDeposit.wgsl?raw';
import shoreSimStepCode from './shoreSimStep.wgsl?raw';
import terrainWetnessCode from './terrainWetness.wgsl?raw';

export interface ShoreSimOptions {
  terrainGPU: ShoreTerrain;
  shore: ShoreWaves;
  /** Middle of the simulated square, world x and z. */
  center?: { x: number; y: number };
  /** Metres per side. */
  size?: number;
  /** Texels per side. */
  res?: number;
}

function createParams(min: Vector2, size: number) {
  return new UniformBlock(
    'ShoreSimParams',
    {
      min: ['vec2f', min],
      size: ['f32', size],
      /** Seconds in which wet sand dries to a third; the lives of foam likewise. */
      dryTime: ['f32', 28],
      /** Of thin foam on the swash, and farther out. */
      foamLife: ['f32', 4.5],
      surfFoamLife: ['f32', 7],
      /** Of the foam left on the sand. */
      residueLife: ['f32', 5],
      foamGen: ['f32', 1],
      /** Foam for each drop of spray that falls into the water. */
      depositGain: ['f32', 0.02],
    },
    { label: 'shoreSim' },
  );
}

/** The memory of the main beach: the foam that drifts on the water, the wet sand and the foam stranded on it. */
export class ShoreSim {
  readonly terrain: ShoreTerrain;
  readonly shore: ShoreWaves;
  readonly res: number;
  readonly uniforms: ReturnType<typeof createParams>;
  readonly uMin;
  readonly uSize;
  readonly dryTime;
  readonly foamLife;
  readonly surfFoamLife;
  readonly residueLife;
  readonly foamGen;
  readonly depositGain;
  readonly lace = getSurfLaceTexture();
  /** They take turns: each step reads one and writes the other. */
  private readonly _states: readonly [GpuTexture, GpuTexture];
  private _current: 0 | 1 = 0;
  /** Drops that fell into the water since the last step. */
  readonly deposit: StorageBuffer;
  /** The WGSL module `shoreSim`. */
  readonly module: ShaderModule;
  /** The WGSL module `shoreSimDeposit`, for spray. */
  readonly depositModule: ShaderModule;
  /** Tells the terrain how wet it is. */
  readonly terrainWetness: TerrainWetnessHook;
  readonly kernel: ComputeKernel;

  constructor({ terrainGPU, shore, center = { x: 10, y: -25 }, size = 380, res = 768 }: ShoreSimOptions) {
    const min = new Vector2(center.x - size / 2, center.y - size / 2);
    this.terrain = terrainGPU;
    this.shore = shore;
    this.res = res;
    this.uniforms = createParams(min, size);
    const { fields } = this.uniforms;
    this.uMin = fields.min;
    this.uSize = fields.size;
    this.dryTime = fields.dryTime;
    this.foamLife = fields.foamLife;
    this.surfFoamLife = fields.surfFoamLife;
    this.residueLife = fields.residueLife;
    this.foamGen = fields.foamGen;
    this.depositGain = fields.depositGain;
    shore.buildDirTexture({ min, size });

    this._states = [this._createState('shoreStateA'), this._createState('shoreStateB')];
    this.deposit = new StorageBuffer({ label: 'shoreDeposit', count: res * res, type: 'u32' });
    this.module = this._createModule();
    this.depositModule = new ShaderModule({
      name: 'shoreSimDeposit',
      deps: [this.module],
      bindings: {
        shoreSimDepositA: { storage: this.deposit, access: 'read_write', type: 'atomic<u32>' },
      },
      code: shoreSimDepositCode,
    });
    this.terrainWetness = { modules: [this.module], code: terrainWetnessCode };
    this.kernel = new ComputeKernel({
      label: 'Shore Sim',
      modules: [this.module, shore.module, terrainGPU.module],
      bindings: {
        shoreSimOut: { storageTexture: () => this._states[1 - this._current] },
        shoreSimDeposit: { storage: this.deposit, access: 'read_write' },
        shoreSimLace: { texture: this.lace },
      },
      code: shoreSimStepCode,
      workgroupSize: [8, 8],
    });
  }

  /** What everybody reads. */
  get state(): GpuTexture {
    return this._states[this._current];
  }

  /** One step of the frame's length; everything drawn later in the frame sees it. */
  update() {
    const { res } = this;
    this.kernel.dispatch(this.kernel.groups(res, res));
    this._current = this._current === 0 ? 1 : 0;
  }

  private _createState(label: string): GpuTexture {
    return new GpuTexture({
      label,
      width: this.res,
      height: this.res,
      // Half floats would lose the small steps of drying sand at high frame rates: it would never dry.
      format: 'rgba32float',
      usage: ['sample', 'storage', 'copySrc', 'copyDst'],
    });
  }

  private _createModule(): ShaderModule {
    const { lace, res } = this;
    return new ShaderModule({
      name: 'shoreSim',
      deps: [commonModule],
      uniforms: this.uniforms,
      uniformName: 'shoreSimP',
      bindings: {
        shoreSimStateTex: { texture: () => this.state, sampleType: 'unfilterable-float' },
        shoreSimLaceNearest: { texture: lace.nearest },
      },
      code: `const SHORE_SIM_RES = ${wgslFloat(res)};
const SHORE_SIM_LACE_TILE = ${wgslFloat(SURF_LACE_TILE)};
const SHORE_SIM_LACE_RES = ${wgslFloat(lace.size)};
${shoreSimCode}`,
    });
  }
}
