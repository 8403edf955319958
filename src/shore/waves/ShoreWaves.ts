import { Vector2 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { GRAVITY, sharedUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import breakingWaveCode from '../breakers/breakingWave.wgsl?raw';
import { buildShoreEvaluate } from './buildShoreEvaluate.ts';
import { type Square, sampleDirections } from './shoreDirections.ts';
import shoreSampleCode from './shoreSample.wgsl?raw';
import shoreWavesCode from './shoreWaves.wgsl?raw';
import swashCode from './swash.wgsl?raw';

const constants: Readonly<Record<string, number>> = {
  GRAVITY,
  TAU: 2 * Math.PI,
  /** Waves come in sets of seven. */
  SET_STEP: Math.PI / 7,
  /** Rise of the beach face per metre. */
  BEACH_SLOPE: 0.066,
  /** Shares of the period that the uprush and the backwash take. */
  SWASH_UP: 0.4,
  SWASH_DOWN: 0.55,
  /** Metres by which the sheet on the mesh reaches past its front, where the pixels cut it off. */
  SWASH_OVERSHOOT: 1.2,
};

/** The island's ground and the swell's arrival at it. */
export interface ShoreTerrain {
  readonly module: ShaderModule;
  /** Corner of the terrain's square, for x and z alike. */
  readonly origin: number;
  readonly size: number;
  /** The swell's arrival, where the terrain keeps it for the CPU. */
  readonly shoreField?: { readonly data: ArrayLike<number>; readonly res: number };
}

export interface DirTextureOptions extends Square {
  /** Texels per side. */
  res?: number;
}

/**
 * The surf: each wave of the swell shoals, breaks by the depth, rolls on as a bore and runs up the sand. It keeps
 * no state: every shader that includes `module` works out the same waves from the frame's time.
 */
export class ShoreWaves {
  readonly uniforms = new UniformBlock(
    'ShoreParams',
    {
      /** Seconds from wave to wave. */
      period: ['f32', 9],
      /** Half the waves' height. */
      amplitude: ['f32', 0.34],
      /** How much the waves differ, from each other and along their crests. */
      variation: ['f32', 0.55],
      /** A wave breaks where its height reaches this share of the depth. */
      gamma: ['f32', 0.78],
      /** Width of the breaking zone, as a share of the depth there. */
      breakSpan: ['f32', 0.13],
      /** How far the breaking wave plunges instead of just steepening. */
      curl: ['f32', 1],
      runup: ['f32', 1],
      enabled: ['f32', 1],
      /** Sand and bubbles that the surf stirs up. */
      turbidity: ['f32', 0.16],
      /** The square that the direction texture covers. */
      dirMin: ['vec2f', new Vector2()],
      dirSize: ['f32', 1],
      dirOn: ['f32', 0],
    },
    { label: 'shoreParams' },
  );
  readonly period = this.uniforms.fields.period;
  readonly amplitude = this.uniforms.fields.amplitude;
  readonly variation = this.uniforms.fields.variation;
  readonly gamma = this.uniforms.fields.gamma;
  readonly breakSpan = this.uniforms.fields.breakSpan;
  readonly curl = this.uniforms.fields.curl;
  readonly runup = this.uniforms.fields.runup;
  readonly enabled = this.uniforms.fields.enabled;
  readonly turbidity = this.uniforms.fields.turbidity;
  readonly dirMin = this.uniforms.fields.dirMin;
  readonly dirSize = this.uniforms.fields.dirSize;
  /** The shaders' clock. */
  readonly time = sharedUniforms.time;

  dirTexture: GpuTexture | undefined;
  dirRes: number | undefined;
  /** The WGSL module `shore`. */
  readonly module: ShaderModule;

  private readonly _noDirections = new GpuTexture({
    label: 'shoreDirPlaceholder',
    format: 'rgba32float',
    data: new Float32Array([1, 0, 0, 1]),
  });

  constructor(readonly terrain: ShoreTerrain) {
    this.module = new ShaderModule({
      name: 'shore',
      deps: [commonModule, terrain.module],
      uniforms: this.uniforms,
      uniformName: 'shoreP',
      bindings: {
        shoreDirTex: {
          texture: () => this.dirTexture ?? this._noDirections,
          sampleType: 'unfilterable-float',
        },
      },
      code: [
        ...Object.entries(constants).map(([name, value]) => `const SHORE_${name} = ${wgslFloat(value)};`),
        shoreWavesCode,
        breakingWaveCode,
        swashCode,
        shoreSampleCode,
        buildShoreEvaluate('shoreEvaluate', 'normal'),
        buildShoreEvaluate('shoreEvaluateNoNormal', 'plain'),
        buildShoreEvaluate('shoreEvaluateWorld', 'world'),
      ].join('\n'),
    });
  }

  /** Keeps the waves' directions over a square in a small texture of their own. */
  buildDirTexture({ min, size, res = 128 }: DirTextureOptions): GpuTexture | undefined {
    const { shoreField, origin, size: fieldSize } = this.terrain;
    if (!shoreField) {
      console.warn(
        'ShoreWaves.buildDirTexture: no shore field data on the terrain; using terrainShoreSample instead',
      );
      return undefined;
    }
    const data = sampleDirections({ ...shoreField, origin, size: fieldSize }, { min, size }, res);
    this.dirTexture = new GpuTexture({
      label: 'shoreDir',
      width: res,
      height: res,
      format: 'rgba32float',
      data,
    });
    this.dirRes = res;
    this.dirMin.value.set(min.x, min.y);
    this.dirSize.value = size;
    this.uniforms.set('dirOn', 1);
    return this.dirTexture;
  }
}
