import { Vector3 } from 'three';
import { commonModule } from '../gpu/commonModule.ts';
import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { UniformBlock, type UniformHandle } from '../gpu/UniformBlock.ts';
import { wgslFloat } from '../gpu/wgslText.ts';
import { SCENE_COLOR_FORMATS } from '../render/drawing/renderLayers.ts';
import type { Atmosphere } from './air/Atmosphere.ts';
import type { CloudRenderer } from './clouds/CloudRenderer.ts';
import skyCode from './sky.wgsl?raw';
import backgroundCode from './skyBackground.wgsl?raw';
import cloudlessCode from './skyCloudless.wgsl?raw';
import cloudyCode from './skyCloudy.wgsl?raw';

const { x, y, z } = new Vector3(0.3, 0.2, 1).normalize();

const CONSTANTS = `
const SUN_ANGULAR_RADIUS = 0.00537625;
const MOON_ANGULAR_RADIUS = 0.0048;
const STAR_CELLS_PER_FACE = 160.0;
// Standard deviation of a faint star's image, in cells.
const STAR_PSF_SIZE = 0.1;
// Pole of the great circle along which the Milky Way runs.
const MILKY_WAY_AXIS = vec3f(${[x, y, z].map(wgslFloat)});
const REFLECTION_STAR_FACTOR = 0.08;
`;

export interface SkyBackground {
  readonly pass: FullscreenPass;
  /** Fills what the scene has left open; takes the open scene pass. */
  draw(pass: GPURenderPassEncoder): void;
}

function createParams() {
  return new UniformBlock(
    'SkyParams',
    {
      moonDir: ['vec3f', new Vector3(-0.3, 0.5, 0.8).normalize()],
      sunDiskIntensity: ['f32', 1],
      starIntensity: ['f32', 0],
    },
    { label: 'sky' },
  );
}

/** All that is seen beyond the world: the air, the sun, the moon and the stars, behind the clouds. */
export class Sky {
  /** Takes part when it is set before the first use of `module`. */
  clouds: Pick<CloudRenderer, 'module'> | null = null;

  readonly params = createParams();
  readonly moonDir: UniformHandle<Vector3>;
  readonly sunDiskIntensity: UniformHandle<number>;
  /** From 0 by day to 1 at night; the moon follows it as well. */
  readonly starIntensity: UniformHandle<number>;

  private _module: ShaderModule | undefined;
  private _background: SkyBackground | undefined;

  constructor(readonly atmosphere: Atmosphere) {
    const { fields } = this.params;
    this.moonDir = fields.moonDir;
    this.sunDiskIntensity = fields.sunDiskIntensity;
    this.starIntensity = fields.starIntensity;
  }

  /** The WGSL module `sky`. */
  get module(): ShaderModule {
    this._module ??= new ShaderModule({
      name: 'sky',
      deps: [commonModule, this.atmosphere.module, this.clouds?.module],
      uniforms: this.params,
      code: CONSTANTS + (this.clouds ? cloudyCode : cloudlessCode) + skyCode,
    });
    return this._module;
  }

  get background(): SkyBackground {
    this._background ??= this._createBackground();
    return this._background;
  }

  private _createBackground(): SkyBackground {
    const pass = new FullscreenPass({
      label: 'sky background',
      modules: [this.module],
      code: backgroundCode,
      colorFormats: SCENE_COLOR_FORMATS,
      depthFormat: 'depth32float',
      // Depth is reversed and cleared to 0: only where nothing was drawn.
      depthCompare: 'equal',
    });
    return { pass, draw: target => pass.draw(target) };
  }
}
