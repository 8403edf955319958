/*
 * Draws the sunlit and shadowed air at reduced size and offers WGSL modules that lay it over the
 * scene. In each frame `update()` sets the uniforms, then `render()` marches through the shadows,
 * blends the march with the frames before it and draws the rays. Two history textures take turns,
 * and `_newest` tells the shaders which one to read. The textures need a `setSize()` first; the
 * passes are made on the first `build()` or `render()`.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { sunShadowModule } from '../../render/shadows/sunShadowModule.ts';
import type { Atmosphere } from '../../sky/air/Atmosphere.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import type { Sky } from '../../sky/Sky.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import type { HazePartner } from '../BeautyPass.ts';
import { GodRays } from '../godRays/GodRays.ts';
import code from './haze.wgsl?raw';
import applyCode from './hazeApply.wgsl?raw';
import historyCode from './hazeHistory.wgsl?raw';
import marchCode from './hazeMarch.wgsl?raw';
import { createHazeParams } from './hazeParams.ts';

/**
 * The optional parts are fixed at construction: each one given switches on a define and adds its
 * module to the shaders that need it. Just the `module` is asked for, so a test can hand in a
 * small stand-alone one.
 */
export interface HazeOptions {
  /** The scene's final depth: reversed, 0 in the sky. */
  depthTexture: GpuTexture;
  atmosphere: Pick<Atmosphere, 'module'>;
  /** Lights the air by night. */
  sky?: Pick<Sky, 'module'>;
  clouds?: Pick<CloudRenderer, 'module'>;
  terrain?: Pick<TerrainGPU, 'module'>;
}

interface HazePasses {
  readonly march: FullscreenPass;
  readonly history: FullscreenPass;
}

/** The noise begins anew after so many frames. */
const NOISE_LENGTH = 1024;

/** The air between the eye and the scene: far things pale in it, and the sun draws shafts and rays through it. */
export class Haze implements HazePartner {
  readonly uniforms = createHazeParams();
  readonly density: UniformHandle<number>;
  readonly shafts: UniformHandle<number>;
  readonly enabled: UniformHandle<number>;
  /**
   * Writes to the same uniform block, so it must stay below `uniforms`: field initialisers run
   * from top to bottom.
   */
  readonly rays = new GodRays(this.uniforms);
  /**
   * A shader that takes in `compositeModule` is compiled with these too, as the haze tests do.
   */
  readonly defines: Defines;
  /** The WGSL module `haze`: the air and the way through it. */
  readonly module: ShaderModule;
  readonly compositeModule: ShaderModule;
  /**
   * Set it before `update()`, which copies its presence into `hasMedium`.
   */
  mediumTexture: GpuTexture | null = null;

  /** The frame's own march through the shadows. */
  readonly march = new RenderTarget(1, 1, { label: 'hazeShafts' });
  /** The march as it settles over frames; one is read while the other is written. */
  readonly history = [0, 1].map(index => new RenderTarget(1, 1, { label: `hazeShaftsHistory${index}` }));
  private readonly _options: HazeOptions;
  private _newest = 0;
  /**
   * False after a resize and after a frame without shafts, so that the next blend does not draw on
   * stale light.
   */
  private _hasHistory = false;
  private _scale = 1;
  private _passes: HazePasses | undefined;

  constructor(options: HazeOptions) {
    const { depthTexture, atmosphere, sky, clouds, terrain } = options;
    const { density, shafts, enabled } = this.uniforms.fields;
    this._options = options;
    this.density = density;
    this.shafts = shafts;
    this.enabled = enabled;
    this.defines = { HZ_CLOUDS: !!clouds, HZ_TERRAIN: !!terrain, HZ_MOON: !!sky };
    this.module = new ShaderModule({
      name: 'haze',
      deps: [commonModule],
      uniforms: this.uniforms,
      bindings: { hazeDepth: { texture: depthTexture } },
      code,
    });
    // A WebGPU binding cannot stay empty, so this one is bound while there is no medium.
    const noMedium = new GpuTexture({ label: 'noMedium', format: 'r8unorm' });
    // `hazeLight` and `hazeMedium` are functions because their textures change: the history swaps
    // in each `render()`, and the medium can come and go.
    this.compositeModule = new ShaderModule({
      name: 'haze-composite',
      deps: [this.module, atmosphere.module, sky?.module],
      bindings: {
        hazeLight: { texture: () => this.history[this._newest].texture },
        hazeRays: { texture: this.rays.texture },
        hazeMedium: { texture: () => this.mediumTexture ?? noMedium },
      },
      code: applyCode,
    });
  }

  /**
   * Changes no texture by itself; the next `setSize()` applies it.
   */
  setScale(scale: number) {
    this._scale = scale;
  }

  /**
   * At scale 1, a picture of 1920 by 1080 gets a march and a history of 960 by 540, and rays of
   * 480 by 270.
   */
  setSize(width: number, height: number) {
    const half = 0.5 * this._scale;
    for (const target of [this.march, ...this.history]) {
      target.setSize(Math.round(width * half), Math.round(height * half));
    }
    this.rays.setSize(Math.round(0.5 * width * half), Math.round(0.5 * height * half));
    this._hasHistory = false;
  }

  build() {
    this._passes ??= this._createPasses();
  }

  update() {
    const { frame, ssFade, hasMedium } = this.uniforms.fields;
    // Runs up to 1023, then starts again at 0.
    frame.value = (frame.value + 1) % NOISE_LENGTH;
    this.rays.aim();
    // Comes after `aim()`, so that under water or without shafts the fade ends at 0 whatever the
    // aim was.
    if (sharedUniforms.cameraUnderwater.value > 0.5 || !this._drawsShafts()) ssFade.value = 0;
    hasMedium.value = this.mediumTexture ? 1 : 0;
  }

  render() {
    this.build();
    const drawsShafts = this._drawsShafts();
    this.uniforms.fields.histValid.value = this._hasHistory && drawsShafts ? 1 : 0;
    this._passes?.march.render({ colorViews: this.march.textures });
    // Reads `history[_newest]` and writes the other, since a texture cannot be sampled while it is
    // drawn to. The index must flip after this draw: with `_newest` at 0, the pass reads 0 and
    // writes 1, and then 1 is the newest.
    this._passes?.history.render({ colorViews: this.history[1 - this._newest].textures });
    this._newest = 1 - this._newest;
    // Without shafts the passes still run, but the first frame after the shafts return starts with
    // `histValid` at 0.
    this._hasHistory = drawsShafts;
    this.rays.render();
  }

  private _drawsShafts(): boolean {
    return this.enabled.value > 0.5 && this.shafts.value > 0;
  }

  private _createPasses(): HazePasses {
    const { module, defines } = this;
    const { clouds, terrain } = this._options;
    // The rays get the same defines and clouds as the march, so both see the same air.
    this.rays.build([module, clouds?.module], defines);
    return {
      march: new FullscreenPass({
        label: 'haze march',
        modules: [module, sunShadowModule, terrain?.module, clouds?.module],
        defines,
        code: marchCode,
      }),
      history: new FullscreenPass({
        label: 'haze shafts temporal',
        modules: [module],
        bindings: {
          hazeShafts: { texture: this.march.texture },
          hazeBefore: { texture: () => this.history[this._newest].texture },
        },
        code: historyCode,
      }),
    };
  }
}
