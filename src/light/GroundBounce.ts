import { Vector3 } from 'three';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { commonModule } from '../gpu/commonModule.ts';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { UniformBlock } from '../gpu/UniformBlock.ts';
import { linearColorWgsl, wgslFloat, wgslNumbers } from '../gpu/wgslText.ts';
import { lightingHooks } from '../render/lighting/lightingHooks.ts';
import type { CloudRenderer } from '../sky/clouds/CloudRenderer.ts';
import { ENV_GROUND_ALBEDO } from '../sky/environment/SkyEnvironment.ts';
import type { TerrainGPU } from '../terrain/TerrainGPU.ts';
import bakeCode from './groundBounceBake.wgsl?raw';
import blurCode from './groundBounceBlur.wgsl?raw';
import hookCode from './groundBounceHook.wgsl?raw';

/** Texels per side, over the whole island. */
const RES = 512;
const GAIN = 0.6;

/** As seen by the eye, in sRGB. */
const GROUND_COLORS = {
  LOW_VEGETATION: [0.3, 0.36, 0.16],
  JUNGLE: [0.12, 0.17, 0.07],
  DRY_SAND: [0.86, 0.79, 0.66],
  SEABED_SAND: [0.62, 0.58, 0.48],
  SEABED_GRASS: [0.25, 0.3, 0.22],
} as const;

const CONSTANTS = [
  // The sky's own light already holds this much of the ground's, per unit of the key light's height.
  wgslNumbers({ RES, SKY_TERM: ENV_GROUND_ALBEDO }),
  ...Object.entries(GROUND_COLORS).map(([name, color]) => `const ${name} = ${linearColorWgsl(color)};`),
].join('\n');

/**
 * Sunlight that sand, grass and shallow water throw back up: it lights the undersides and shaded sides of all that
 * stands on them. The map is drawn anew whenever the hills' shadow is.
 */
export class GroundBounce {
  readonly uniforms = new UniformBlock(
    'GroundBounceParams',
    { sun: ['vec3f', new Vector3(0, 1, 0)], strength: ['f32', 1], ready: ['f32', 0] },
    { label: 'groundBounce' },
  );
  readonly strength = this.uniforms.fields.strength;
  /** The light that leaves the ground, and the ground's height. */
  readonly map = createMap('groundBounce');
  private readonly _raw = createMap('groundBounceRaw');
  private readonly _bake: ComputeKernel;
  private readonly _blur: ComputeKernel;

  constructor({ terrain, clouds }: { terrain: TerrainGPU; clouds?: CloudRenderer }) {
    this._bake = new ComputeKernel({
      label: 'Ground Bounce Bake',
      modules: [commonModule, terrain.module],
      bindings: {
        groundBounceParams: { uniform: this.uniforms },
        gbRawOut: { storageTexture: this._raw, access: 'write' },
      },
      workgroupSize: [8, 8],
      code: `${CONSTANTS}\n${bakeCode}`,
    });
    this._blur = new ComputeKernel({
      label: 'Ground Bounce Blur',
      bindings: {
        gbRaw: { texture: this._raw, sampleType: 'unfilterable-float' },
        gbMapOut: { storageTexture: this.map, access: 'write' },
      },
      workgroupSize: [8, 8],
      code: blurCode,
    });
    terrain.onSunShadow = () => this.bake();
    lightingHooks.set(
      'bounce',
      new ShaderModule({
        name: 'hook-bounce',
        deps: [commonModule, terrain.module, clouds?.shadowModule],
        uniforms: this.uniforms,
        uniformName: 'groundBounceParams',
        bindings: { groundBounceMap: { texture: this.map, sampleType: 'unfilterable-float' } },
        code: hookCode
          .replaceAll('BOUNCE_RES', wgslFloat(RES))
          .replaceAll('BOUNCE_GAIN', wgslFloat(GAIN))
          .replace('CLOUD_SHADOW', clouds ? 'cloudsShadow(P.xz)' : '1.0'),
      }),
    );
  }

  /** Reads the hills' shadow that was traced in the same frame. False while its own kernels still compile. */
  bake(): boolean {
    if (!this._bake.pipeline || !this._blur.pipeline) return false;
    this.uniforms.set('sun', sharedUniforms.sunDir.value);
    const groups = this._bake.groups(RES, RES);
    this._bake.dispatch(groups);
    this._blur.dispatch(groups);
    this.uniforms.set('ready', 1);
    return true;
  }
}

function createMap(label: string): GpuTexture {
  return new GpuTexture({
    label,
    width: RES,
    height: RES,
    format: 'rgba16float',
    usage: ['sample', 'storage'],
  });
}
