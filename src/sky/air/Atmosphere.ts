import { Vector3 } from 'three';
import { BufferReadback } from '../../gpu/BufferReadback.ts';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { type ModuleList, ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import atmosphereCode from './atmosphere.wgsl?raw';
import coreCode from './atmosphereCore.wgsl?raw';
import multiScatCode from './atmosphereMultiScat.wgsl?raw';
import {
  ATMO_RG,
  atmosphereConstants,
  createLutTexture,
  MULTISCAT_LUT_SIZE,
  SKY_VIEW_LUT_HEIGHT,
  SKY_VIEW_LUT_WIDTH,
  TRANSMITTANCE_LUT_HEIGHT,
  TRANSMITTANCE_LUT_WIDTH,
} from './atmosphereTables.ts';
import transmittanceCode from './atmosphereTransmittance.wgsl?raw';
import multiScatTableCode from './multiScatTable.wgsl?raw';
import scatteringCode from './scattering.wgsl?raw';
import skyIrradianceCode from './skyIrradiance.wgsl?raw';
import skyViewTableCode from './skyViewTable.wgsl?raw';
import transmittanceTableCode from './transmittanceTable.wgsl?raw';
import { viewHeightAt } from './viewHeight.ts';

export type Rgb = readonly [r: number, g: number, b: number];

/** Seconds between two measurements of the sky's light. */
const IRRADIANCE_INTERVAL = 0.25;
/** A measurement that has not arrived after so many seconds is lost. */
const READBACK_PATIENCE = 1;
/** A sun that has moved farther since (radians) was set to another hour, and its light is measured at once. */
const SUN_JUMP = 0.05;

function createParams() {
  return new UniformBlock(
    'AtmosphereParams',
    {
      rayleighScale: ['f32', 1],
      mieScale: ['f32', 1],
      /** How far forward haze scatters. */
      mieG: ['f32', 0.8],
      ozoneScale: ['f32', 1],
      groundAlbedo: ['vec3f', new Vector3(0.06, 0.08, 0.1)],
      /** Distance from the planet's centre (km). */
      viewHeight: ['f32', ATMO_RG + 0.002],
      sunIlluminance: ['vec3f', new Vector3(11, 11, 11)],
      pad0: ['f32', 0],
      sunDir: ['vec3f', new Vector3(0.3, 0.6, -0.7).normalize()],
      pad1: ['f32', 0],
    },
    { label: 'atmosphere' },
  );
}

/** The air around the planet: what colour it gives the sky, the sun and everything that they light. */
export class Atmosphere {
  readonly transmittanceLUT = createLutTexture(
    TRANSMITTANCE_LUT_WIDTH,
    TRANSMITTANCE_LUT_HEIGHT,
    'atmoTransmittance',
  );
  readonly multiScatLUT = createLutTexture(MULTISCAT_LUT_SIZE, MULTISCAT_LUT_SIZE, 'atmoMultiScat');
  readonly skyViewLUT = createLutTexture(SKY_VIEW_LUT_WIDTH, SKY_VIEW_LUT_HEIGHT, 'atmoSkyView');

  readonly params = createParams();
  readonly rayleighScale: UniformHandle<number>;
  readonly mieScale: UniformHandle<number>;
  readonly mieG: UniformHandle<number>;
  readonly ozoneScale: UniformHandle<number>;
  readonly groundAlbedo: UniformHandle<Vector3>;
  readonly viewHeight: UniformHandle<number>;
  readonly sunIlluminance: UniformHandle<Vector3>;
  /** Toward the true sun, also below the horizon. */
  readonly sunDir: UniformHandle<Vector3>;

  readonly coreModule: ShaderModule;
  readonly transmittanceModule: ShaderModule;
  readonly multiScatModule: ShaderModule;
  /** The WGSL module `atmosphere`. */
  readonly module: ShaderModule;

  readonly irrBuffer = new StorageBuffer({ label: 'atmoIrr', count: 4 });
  readonly readback = new BufferReadback({ label: 'atmoIrrReadback', byteLength: 48 });
  /** The sky's irradiance divided by π. Null, like the next two, until the first measurement arrives. */
  skyIrradiance: Rgb | null = null;
  /** Share of the sunlight that reaches the sea. */
  sunTransmittance: Rgb | null = null;
  /** Radiance just above the horizon. */
  horizon: Rgb | null = null;
  onIrradiance: ((atmosphere: Atmosphere) => void) | null = null;

  readonly skyViewKernel: ComputeKernel;
  private readonly _transmittanceKernel: ComputeKernel;
  private readonly _multiScatKernel: ComputeKernel;
  private readonly _irradianceKernel: ComputeKernel;

  /** The tables that depend on the air alone are due. */
  needsStatic = true;
  /** The parameters that the sky-view table was built with. */
  private readonly _builtWith: Uint32Array;
  private _irradianceTimer = 0;
  private readonly _measuredSun = new Vector3();
  /** Seconds for which the measurement on its way is still waited for. */
  private _awaiting = 0;

  constructor() {
    const { fields } = this.params;
    this.rayleighScale = fields.rayleighScale;
    this.mieScale = fields.mieScale;
    this.mieG = fields.mieG;
    this.ozoneScale = fields.ozoneScale;
    this.groundAlbedo = fields.groundAlbedo;
    this.viewHeight = fields.viewHeight;
    this.sunIlluminance = fields.sunIlluminance;
    this.sunDir = fields.sunDir;
    this._builtWith = new Uint32Array(this.params.u32.length);

    this.coreModule = new ShaderModule({
      name: 'atmosphereCore',
      deps: [commonModule],
      uniforms: this.params,
      code: atmosphereConstants + coreCode,
    });
    this.transmittanceModule = new ShaderModule({
      name: 'atmosphereTransmittance',
      deps: [this.coreModule],
      bindings: { atmosphereTransmittanceLUT: { texture: this.transmittanceLUT } },
      code: transmittanceCode,
    });
    this.multiScatModule = new ShaderModule({
      name: 'atmosphereMultiScat',
      deps: [this.coreModule],
      bindings: { atmosphereMultiScatLUT: { texture: this.multiScatLUT } },
      code: multiScatCode,
    });
    this.module = new ShaderModule({
      name: 'atmosphere',
      deps: [this.transmittanceModule],
      bindings: { atmosphereSkyViewLUT: { texture: this.skyViewLUT } },
      code: atmosphereCode,
    });

    const scattering = new ShaderModule({
      name: 'atmosphereScattering',
      deps: [this.transmittanceModule],
      code: scatteringCode,
    });
    this._transmittanceKernel = createTableKernel(
      'Atmosphere Transmittance',
      this.transmittanceLUT,
      [this.coreModule],
      transmittanceTableCode,
    );
    this._multiScatKernel = createTableKernel(
      'Atmosphere MultiScat',
      this.multiScatLUT,
      [scattering],
      multiScatTableCode,
    );
    this.skyViewKernel = createTableKernel(
      'Atmosphere SkyView',
      this.skyViewLUT,
      [scattering, this.multiScatModule],
      skyViewTableCode,
    );
    this._irradianceKernel = new ComputeKernel({
      label: 'Atmosphere Irradiance',
      modules: [this.module],
      bindings: { irr: { storage: this.irrBuffer, access: 'read_write' } },
      code: skyIrradianceCode,
      workgroupSize: [1],
    });
    this.readback.onData = data => this._receive(new Float32Array(data));
  }

  /** Brings the tables up to date for the frame; `cameraY` in metres above the sea. */
  update(dt: number, cameraY: number) {
    this.viewHeight.value = viewHeightAt(cameraY);
    this._fillTables();
    if (!this.needsStatic) this._measureLight(dt);
  }

  private _fillTables() {
    // A table whose kernel still compiles would stay black: all of them wait for it.
    if (!this._transmittanceKernel.pipeline || !this._multiScatKernel.pipeline) return;
    if (!this.skyViewKernel.pipeline) return;
    const rebuild = this.needsStatic;
    if (rebuild) {
      this.needsStatic = false;
      fillTable(this._transmittanceKernel, this.transmittanceLUT);
      fillTable(this._multiScatKernel, this.multiScatLUT);
    }
    if (this._parametersChanged() || rebuild) {
      this._builtWith.set(this.params.u32);
      fillTable(this.skyViewKernel, this.skyViewLUT);
    }
  }

  /** The next update rebuilds every table, as the air itself has changed. */
  invalidate() {
    this.needsStatic = true;
  }

  private _parametersChanged(): boolean {
    this.params.upload();
    const words = this.params.u32;
    for (let i = 0; i < words.length; i++) if (words[i] !== this._builtWith[i]) return true;
    return false;
  }

  private _measureLight(dt: number) {
    this._irradianceTimer -= dt;
    this._awaiting -= dt;
    const sun = this.sunDir.value;
    const due = this._irradianceTimer <= 0 || sun.angleTo(this._measuredSun) > SUN_JUMP;
    // While its kernel still compiles there is nothing to read but darkness.
    if (!due || this._awaiting > 0 || !this._irradianceKernel.pipeline) return;
    this._irradianceTimer = IRRADIANCE_INTERVAL;
    this._measuredSun.copy(sun);
    this._irradianceKernel.dispatch(1);
    if (this.readback.request(this.irrBuffer)) this._awaiting = READBACK_PATIENCE;
  }

  private _receive(floats: Float32Array) {
    this.skyIrradiance = [floats[0], floats[1], floats[2]];
    this.sunTransmittance = [floats[4], floats[5], floats[6]];
    this.horizon = [floats[8], floats[9], floats[10]];
    this._awaiting = 0;
    this.onIrradiance?.(this);
  }
}

function createTableKernel(label: string, table: GpuTexture, modules: ModuleList, code: string) {
  const bindings = { outLUT: { storageTexture: table } };
  return new ComputeKernel({ label, modules, bindings, code, workgroupSize: [8, 8] });
}

function fillTable(kernel: ComputeKernel, { width, height }: GpuTexture) {
  kernel.dispatch(kernel.groups(width, height));
}
