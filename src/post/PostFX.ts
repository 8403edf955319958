import {
  frameBlock,
  sharedUniforms,
  UW_STRADDLE,
  type ViewCamera,
  writeCameraUniforms,
} from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';
import type { SceneRenderer } from '../render/drawing/SceneRenderer.ts';
import { SpatialAA } from './antialiasing/SpatialAA.ts';
import { TAAU } from './antialiasing/TAAU.ts';
import { BeautyPass, type HazePartner, type UnderwaterPartner } from './BeautyPass.ts';
import { AutoExposure } from './grading/AutoExposure.ts';
import { Bloom } from './grading/Bloom.ts';
import { FinalPass } from './grading/FinalPass.ts';
import { LastView } from './LastView.ts';
import { LensDroplets } from './lens/LensDroplets.ts';
import { LensFlare, type LensFlareOptions } from './lens/LensFlare.ts';
import { MotionBlur } from './motionBlur/MotionBlur.ts';
import { AmbientOcclusion } from './occlusion/AmbientOcclusion.ts';
import { createPostParams } from './postParams.ts';

/** The water counts as near the lens from this height above its surface on (m). */
const SHAFTS_FROM = UW_STRADDLE + 1;

/** The modes in which frames add to each other. */
const TEMPORAL_MODES: ReadonlySet<string> = new Set(['taa', 'smaataa']);

export interface PostFXOptions {
  sceneRenderer: SceneRenderer;
  camera: ViewCamera;
  /** None: the world is seen through air alone. */
  underwater?: UnderwaterPartner;
  /** None: the air is clear. */
  haze?: HazePartner;
  clouds?: LensFlareOptions['clouds'];
  /** Toward the true sun; without it the lens throws no flare. */
  sunDir?: LensFlareOptions['sunDir'];
}

/**
 * Turns what the scene passes have drawn into the picture on the screen. The world may be drawn at a part of
 * the output's resolution; the anti-aliasing step brings it to full size.
 */
export class PostFX {
  /** Share of the output's resolution in which the world is drawn. */
  scale = 1;
  /** In place of the canvas. */
  outputTexture: GpuTexture | null = null;
  readonly outputFormat: GPUTextureFormat = GPU.context ? GPU.format : 'rgba8unorm';
  readonly uniforms = createPostParams();
  readonly params = this.uniforms.fields;
  /** "taa", "smaataa", "fxaa" or "smaa"; all others leave the edges as they are. */
  aaMode = 'taa';
  readonly sceneRenderer: SceneRenderer;
  readonly camera: ViewCamera;
  readonly underwater: UnderwaterPartner | undefined;
  readonly haze: HazePartner | undefined;
  readonly motionBlur: MotionBlur;
  readonly flare: LensFlare | undefined;
  readonly lens = new LensDroplets();
  readonly aoPass: AmbientOcclusion;
  readonly beauty: BeautyPass;
  /** Holds the anti-aliased light of the scene at output size: bloom, metering and grading start from it. */
  readonly taau: TAAU;
  readonly aa: SpatialAA;
  readonly bloom: Bloom;
  readonly meter: AutoExposure;

  _built = false;
  /** The sizes that the targets have; 0 makes the next frame size them anew. */
  _outW = 0;
  private _outH = 0;
  private _inW = 0;
  private _inH = 0;
  /** What the frames add up from in mode "smaataa". */
  private readonly _smoothed = new RenderTarget(1, 1, { label: 'smaaBeforeTAA' });
  private _final: FinalPass | undefined;
  private readonly _lastView = new LastView();

  constructor(
    /** Its size is the output's. */
    readonly renderer: { readonly width: number; readonly height: number },
    { sceneRenderer, camera, underwater, haze, clouds, sunDir }: PostFXOptions,
  ) {
    this.sceneRenderer = sceneRenderer;
    this.camera = camera;
    this.underwater = underwater;
    this.haze = haze;
    const opaqueDepth = sceneRenderer.opaqueCopy.depth;
    const finalDepth = sceneRenderer.sceneRT.depth;
    this.aoPass = new AmbientOcclusion({ opaqueDepth, finalDepth });
    this.beauty = new BeautyPass({
      scene: sceneRenderer.sceneRT.texture,
      opaqueDepth,
      finalDepth,
      ao: this.aoPass,
      params: this.uniforms,
      underwater,
      haze,
    });
    this.bloom = new Bloom(() => this.taau.texture);
    this.meter = new AutoExposure(this.bloom.meterTexture);
    this.aa = new SpatialAA({ src: this.beauty.target.texture, exposure: this.meter.exposure });
    this.taau = new TAAU({
      beauty: () => (this.aaMode === 'smaataa' ? this._smoothed : this.beauty.target).texture,
      depth: finalDepth,
      velocity: sceneRenderer.velocityTexture,
      waterMask: sceneRenderer.waterMaskTexture,
      exposure: this.meter.exposure,
    });
    this.motionBlur = new MotionBlur({
      velocityTexture: sceneRenderer.velocityTexture,
      depthTexture: finalDepth,
      color: () => this.taau.output,
    });
    this.flare = sunDir && new LensFlare({ depthTexture: finalDepth, clouds, sunDir });
  }

  /** Holds the one factor that adapts the picture to its brightness; it never leaves the GPU. */
  get exposure() {
    return this.meter.exposure;
  }

  get aeUniforms() {
    return this.meter.uniforms;
  }

  /** Creates the passes, once all partners are attached. */
  _build() {
    this._built = true;
    this.aoPass.build();
    this.beauty.build();
    this.aa.build();
    this.taau.build();
    this.bloom.build();
    this.meter.build();
    this._final = new FinalPass({
      format: this.outputFormat,
      params: this.uniforms,
      resolved: () => this.taau.output,
      bloom: this.bloom.texture,
      half: this.bloom.halfTexture,
      depth: this.sceneRenderer.sceneRT.depth,
      exposure: this.exposure,
      motionBlur: this.motionBlur,
      flare: this.flare,
      lens: this.lens,
    });
  }

  /** Takes effect with the next frame. */
  setScale(scale: number) {
    if (scale === this.scale) return;
    this.scale = scale;
    this.haze?.setScale(scale);
  }

  /** Comes before the scene passes: sizes every target and describes the camera to the shaders. */
  beginFrame() {
    if (!this._built) {
      this._build();
      this._outW = 0;
    }
    this._resize();
    this.camera.updateMatrixWorld();
    const last = this._lastView.leadsTo(this.camera) ? this._lastView : undefined;
    if (!last) this.taau.restart();
    const jitter = TEMPORAL_MODES.has(this.aaMode) ? this.taau.aim(this._inW) : undefined;
    writeCameraUniforms(this.camera, this._inW, this._inH, {
      // The picture moves against its samples, and clip space has y up.
      jitterX: jitter && -jitter.x,
      jitterY: jitter?.y,
      prevViewProj: last?.viewProj,
      prevCameraPos: last?.cameraPos,
    });
    frameBlock.fields.outputResolution.value.set(this._outW, this._outH);
  }

  /** Comes after the scene passes. */
  render() {
    if (!this._built) this.beginFrame();
    this.motionBlur.compute(this._outW, this._outH);
    this.aoPass.render();
    this.beauty.render(this._isNearWater());
    this._antialias();
    this.bloom.render();
    const output = this.outputTexture ?? GPU.context?.getCurrentTexture().createView();
    if (output) this._final?.render(output);
    // Last, so that every pass of a frame uses the exposure that the frame before has left.
    this.meter.measure();
  }

  /** The next frame measures its motion from this one. */
  endFrame() {
    this._lastView.keep();
    this.taau.endFrame();
  }

  private _antialias() {
    const { aaMode, taau, aa } = this;
    if (!TEMPORAL_MODES.has(aaMode)) {
      aa.render(aaMode, taau.spareTexture);
      taau.adoptSpare();
      return;
    }
    if (aaMode === 'smaataa') {
      this._smoothed.setSize(this._inW, this._inH);
      aa.render('smaa', this._smoothed.texture);
    }
    taau.render();
  }

  private _isNearWater(): boolean {
    return frameBlock.fields.cameraPos.value.y < sharedUniforms.cameraWaterHeight.value + SHAFTS_FROM;
  }

  private _resize() {
    const { width: outW, height: outH } = this.renderer;
    const inW = Math.max(1, Math.round(outW * this.scale));
    const inH = Math.max(1, Math.round(outH * this.scale));
    if (outW === this._outW && outH === this._outH && inW === this._inW && inH === this._inH) return;
    this._outW = outW;
    this._outH = outH;
    this._inW = inW;
    this._inH = inH;
    this.sceneRenderer.setSize(inW, inH);
    this.aoPass.setSize(Math.round(outW * 0.5 * this.scale), Math.round(outH * 0.5 * this.scale));
    this.beauty.setSize(inW, inH);
    this.haze?.setSize(outW, outH);
    this.taau.setSize(outW, outH);
    this.bloom.setSize(outW, outH);
    this.flare?.setDepthHeight(inH);
    this.lens.aspect.value = outW / outH;
  }
}
