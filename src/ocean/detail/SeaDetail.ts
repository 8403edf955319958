/*
 * Holds the noise texture and the uniforms from which the `seaDetail` shader makes large-scale
 * unevenness. The noise is built once on the CPU in the constructor; after that `update` merely
 * moves an offset with the wind.
 */
import { Vector2 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import seaDetailCode from './seaDetail.wgsl?raw';
import { buildSeaDetailNoise } from './seaDetailNoise.ts';

/** Share of the wind's speed at which gusts drift over the sea. */
const GUST_DRIFT = 0.7;

/** Gusts, glassy slicks and windrows: the sea's unevenness over hundreds of metres. */
export class SeaDetail {
  readonly texture: GpuTexture;
  readonly uniforms = new UniformBlock('SeaDetailParams', {
    /** Drift of the gusts, metres. */
    offset: ['vec2f', new Vector2()],
    gustAmount: ['f32', 1],
    slickAmount: ['f32', 1],
    streakAmount: ['f32', 0.3],
  });
  /**
   * These are the block's own fields, so setting their `value` changes what the shader gets.
   */
  readonly offset = this.uniforms.fields.offset;
  readonly gustAmount = this.uniforms.fields.gustAmount;
  readonly slickAmount = this.uniforms.fields.slickAmount;
  readonly streakAmount = this.uniforms.fields.streakAmount;
  /** The WGSL module `seaDetail`. */
  readonly module: ShaderModule;

  constructor(readonly size = 256) {
    // The sampler repeats the texture, which shows no seams because the noise is tileable.
    this.texture = new GpuTexture({
      label: 'seaDetailNoise',
      width: size,
      height: size,
      format: 'rgba16float',
      usage: ['sample', 'copyDst'],
      sampler: 'linearRepeat',
      data: buildSeaDetailNoise(size),
    });
    this.module = new ShaderModule({
      name: 'seaDetail',
      deps: [commonModule],
      uniforms: this.uniforms,
      bindings: { seaDetailNoise: { texture: this.texture } },
      code: seaDetailCode,
    });
  }

  update(dt: number) {
    // Adds to the vector in place. With a wind of 10 m/s and a `windDir` of length 1, a frame of
    // 0.1 s moves the gusts by 0.7 m.
    this.offset.value.addScaledVector(
      sharedUniforms.windDir.value,
      GUST_DRIFT * sharedUniforms.windSpeed.value * dt,
    );
  }
}
