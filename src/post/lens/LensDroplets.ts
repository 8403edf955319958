import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import code from './lensDroplets.wgsl?raw';

/** Seconds in which the lens dries. */
const DURATION = 9;
const PATTERNS = 97;

/** The drops that cling to the lens when one comes up out of the water, dry up and run down. */
export class LensDroplets {
  readonly uniforms = new UniformBlock(
    'LensParams',
    {
      /** From 1 as the eyes come up to 0. */
      wet: ['f32', 0],
      /** Seconds since then. */
      age: ['f32', 100],
      /** Chooses the pattern of the drops. */
      seed: ['f32', 0],
      aspect: ['f32', 16 / 9],
    },
    { label: 'lens' },
  );
  readonly wet: UniformHandle<number>;
  readonly age: UniformHandle<number>;
  readonly seed: UniformHandle<number>;
  readonly aspect: UniformHandle<number>;
  /**
   * The WGSL module `lens` with `lensDroplets(uv)`, which looks with two functions of its host: `lensSharp(uv)`
   * and `lensBlurred(uv)`.
   */
  readonly module = new ShaderModule({
    name: 'lens',
    deps: [commonModule],
    bindings: { lensParams: { uniform: this.uniforms } },
    code,
  });
  private _wasUnderwater = false;

  constructor() {
    const { wet, age, seed, aspect } = this.uniforms.fields;
    this.wet = wet;
    this.age = age;
    this.seed = seed;
    this.aspect = aspect;
  }

  update(dt: number, underwater: boolean) {
    const { wet, age, seed } = this;
    if (underwater) {
      wet.value = 0;
    } else {
      if (this._wasUnderwater) {
        wet.value = 1;
        age.value = 0;
        seed.value = Math.random() * PATTERNS;
      }
      age.value += dt;
      wet.value = Math.max(0, wet.value - dt / DURATION);
    }
    this._wasUnderwater = underwater;
  }
}
