import type { Vector2 } from 'three';
import { catmullRomModule } from '../../gpu/catmullRomModule.ts';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { frameBlock, UW_STRADDLE } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { Source } from '../../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { SubPixelJitter } from './SubPixelJitter.ts';
import colorCode from './taauColor.wgsl?raw';
import historyCode from './taauHistory.wgsl?raw';
import { createTaauParams } from './taauParams.ts';
import resolveCode from './taauResolve.wgsl?raw';

/** What `debugView` can show in place of the picture, by its value. */
export const DEBUG_VIEWS = [
  'Off',
  'Locks (green: holding, blue: new)',
  'Luma instability (red)',
  'Clamped (red) / kept (green)',
  'New frame weight',
  'Motion (px / frame)',
  'Resampling blur (blue)',
  'Still pixels kept (yellow)',
] as const;

export interface TAAUOptions {
  /** The frame's light, at the size in which the world is drawn. */
  beauty: Source<GpuTexture>;
  depth: GpuTexture;
  velocity: GpuTexture;
  waterMask?: GpuTexture;
  exposure: StorageBuffer;
}

/**
 * Gathers the frames, each of which samples other points of the scene, into one picture at output size. It
 * follows the published scheme of FSR 2, and treats still pixels and the water's surface in its own way.
 */
export class TAAU {
  /** Points that a still picture is sampled at; 0 chooses by the render scale. */
  jitterPhaseOverride = 8;
  readonly jitter = new SubPixelJitter();
  /** An index of `DEBUG_VIEWS`. */
  debugView = 0;
  readonly uniforms;
  readonly settings;
  /** They take turns: one is read while the other is written. */
  readonly history = [createHistory(), createHistory()] as const;
  private readonly _options: TAAUOptions;
  private readonly _prevDepth = new GpuTexture({
    label: 'taauPrevDepth',
    format: 'depth32float',
    usage: ['sample', 'copyDst'],
  });
  private _current: 0 | 1 = 0;
  private _restart = true;
  private _hasLastFrame = false;
  private _pass: FullscreenPass | undefined;
  private _debug: { pass: FullscreenPass; target: RenderTarget } | undefined;

  constructor(options: TAAUOptions) {
    this._options = options;
    this.uniforms = createTaauParams(!!options.waterMask);
    this.settings = this.uniforms.fields;
  }

  /** The picture as it was last resolved. */
  get texture(): GpuTexture {
    return this.history[this._current].texture;
  }

  /** What the screen is to show. */
  get output(): GpuTexture {
    return this.debugView > 0 && this._debug ? this._debug.target.texture : this.texture;
  }

  /** For a picture that is resolved without a look at earlier frames. `adoptSpare` makes it the current one. */
  get spareTexture(): GpuTexture {
    return this.history[1 - this._current].texture;
  }

  adoptSpare() {
    this._flip();
    this.restart();
  }

  /** The next frame finds no history. */
  restart() {
    this._restart = true;
  }

  build() {
    this._pass ??= this._createPass(false);
  }

  /** Of the output. */
  setSize(width: number, height: number) {
    let isResized = false;
    for (const history of this.history) isResized = history.setSize(width, height) || isResized;
    this._restart ||= isResized;
  }

  /** Chooses where this frame samples its pixels, and returns the offset from their centres, with y down. */
  aim(drawnWidth: number): Vector2 {
    const ratio = this.history[0].width / drawnWidth;
    const phases = this.jitterPhaseOverride || Math.max(1, Math.ceil(8 * ratio ** 2));
    this.settings.jitterPhases.value = phases;
    return this.jitter.aim(this.settings.jitterOffset.value, phases);
  }

  render() {
    const { settings, _options: options, _prevDepth: prevDepth } = this;
    const { near, far, invViewProj } = frameBlock.fields;
    const { width, height } = options.depth;
    if (prevDepth.width !== width || prevDepth.height !== height) {
      prevDepth.resize(width, height);
      this._restart = true;
    }
    settings.cameraNearFar.value.set(near.value, far.value);
    if (!this._hasLastFrame) settings.prevInvViewProj.value.copy(invViewProj.value);
    settings.reset.value = this._restart ? 1 : 0;
    settings.debugView.value = this.debugView;
    this._restart = false;

    const next = this.history[1 - this._current];
    if (this.debugView > 0) this._renderDebug(next);
    else {
      this.build();
      this._pass?.render({ colorViews: next.textures });
    }
    this._flip();
    GPU.getEncoder().copyTextureToTexture(
      { texture: options.depth.getGPU() },
      { texture: prevDepth.getGPU() },
      [width, height],
    );
  }

  /** The next frame looks back at this one. */
  endFrame() {
    this.settings.prevInvViewProj.value.copy(frameBlock.fields.invViewProj.value);
    this._hasLastFrame = true;
    this.jitter.advance();
  }

  private _flip() {
    this._current = this._current === 0 ? 1 : 0;
  }

  private _renderDebug(next: RenderTarget) {
    this._debug ??= { pass: this._createPass(true), target: new RenderTarget(1, 1, { label: 'taauDebug' }) };
    const { pass, target } = this._debug;
    target.setSize(next.width, next.height);
    pass.render({ colorViews: [...next.textures, target.texture] });
  }

  private _createPass(isDebug: boolean): FullscreenPass {
    const { beauty, depth, velocity, waterMask, exposure } = this._options;
    const { formats } = this.history[0];
    const read = (index: number) => () => this.history[this._current].textures[index];
    return new FullscreenPass({
      label: isDebug ? 'TAAU debug' : 'TAAU',
      bindings: {
        taau: { uniform: this.uniforms },
        taauBeauty: { texture: beauty },
        taauDepth: { texture: depth },
        taauPrevDepth: { texture: this._prevDepth },
        taauVelocity: { texture: velocity },
        // Without a mask its place must be filled all the same.
        taauMask: { texture: waterMask ?? velocity },
        taauHistory: { texture: read(0) },
        taauLock: { texture: read(1) },
        taauLumaHistory: { texture: read(2) },
        taauExposure: { storage: exposure },
      },
      modules: [catmullRomModule],
      defines: { DEBUG: isDebug },
      code: `const UW_STRADDLE = ${UW_STRADDLE};\n${colorCode}${historyCode}${resolveCode}`,
      colorFormats: isDebug ? [...formats, 'rgba16float'] : formats,
    });
  }
}

function createHistory() {
  return new RenderTarget(1, 1, {
    label: 'taauHistory',
    colors: [
      /** Light of the scene, not exposed. */
      { name: 'color', format: 'rgba16float' },
      /** Lifetime of a lock, the luma it was taken at, how changeable the pixel is (below 0: it flew), blur. */
      { name: 'lock', format: 'rgba16float' },
      /** Luma in the last four frames. */
      { name: 'lumaHistory', format: 'rgba8unorm' },
    ],
  });
}
