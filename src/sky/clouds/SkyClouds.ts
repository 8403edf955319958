/*
 * Draws drifting clouds into three results: a shadow map around the camera, a panorama of the sky,
 * and a picture for the current view. Each update first writes cover, wind, camera and light into
 * uniform blocks, and then dispatches the kernels that read them. The work is spread over frames:
 * frameIndex chooses which shadow rows, panorama texels and view pixels are renewed. The view is
 * traced at low resolution and merged with the previous picture, for which two sets of textures
 * alternate. Whatever makes old pixels wrong must clear historyValid before the view is described,
 * because the shaders learn of it there.
 */
import type { PerspectiveCamera } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { Atmosphere } from '../air/Atmosphere.ts';
import type { CloudRenderer } from './CloudRenderer.ts';
import { CLOUD_SHADOW_SIZE, CloudShadowRows } from './CloudShadowRows.ts';
import { createSkyCloudFrame, createSkyCloudSettings } from './cloudBlocks.ts';
import { writeLightTaps } from './cloudLightTaps.ts';
import { createClearMap, createCloudTexture, fillTexture } from './cloudPasses.ts';
import { createCloudPrograms } from './cloudPrograms.ts';
import { createShapeTexture, loadCloudNoise } from './loadCloudNoise.ts';
import { RenderedClouds } from './RenderedClouds.ts';
import { samplingSlots } from './samplingSlots.ts';
import {
  SKY_CLOUDS_BOUNDS_RES,
  SKY_CLOUDS_CONFIG,
  SKY_CLOUDS_PANO_HEIGHT,
  SKY_CLOUDS_PANO_STRIDE,
  SKY_CLOUDS_PANO_WIDTH,
  SKY_CLOUDS_TRACING,
} from './skyCloudsConfig.ts';

const {
  lattice,
  historyDivisor,
  historyWeight,
  stepMeters,
  maxSteps,
  lightTaps,
  fullLightingAlpha,
  lightReuseSteps,
} = SKY_CLOUDS_TRACING;
/**
 * The order in which the pixels of a lattice block are traced, one entry per frame.
 */
const SLOTS = samplingSlots(lattice);
const { evolutionSpeed } = SKY_CLOUDS_CONFIG.wind;
/** A drift this far through the noise makes other clouds (m). */
const RENEWAL = 100;

/** Volumetric clouds that drift and change. Few rays are traced per frame, and the picture gathers them. */
export class SkyClouds extends RenderedClouds implements CloudRenderer {
  /**
   * Rejects when the noise cannot be loaded. update does not look at it, so whoever starts the
   * clouds has to wait for it.
   */
  readonly ready: Promise<void>;
  readonly coverage: { value: number } = { value: SKY_CLOUDS_CONFIG.shape.coverage };

  noise = createShapeTexture(64, 64, 64, 7);
  readonly blue = new GpuTexture({ label: 'cloud blue noise', width: 64, height: 64, format: 'r8unorm' });
  readonly weatherMap = createCloudTexture('weather', SKY_CLOUDS_CONFIG.weather.resolution, 'rgba8unorm');
  readonly weatherBounds = createCloudTexture('weather bounds', SKY_CLOUDS_BOUNDS_RES, 'rgba8unorm');
  /**
   * Starts at full light, as the panorama starts without colour and fully transparent, so both can
   * be read before the first frame.
   */
  readonly shadowMap = createClearMap('shadow', [1, 0, 0, 1], CLOUD_SHADOW_SIZE, 'r32float');
  readonly panorama = createClearMap(
    'panorama',
    [0, 0, 0, 1],
    SKY_CLOUDS_PANO_WIDTH,
    'rgba16float',
    SKY_CLOUDS_PANO_HEIGHT,
  );
  readonly source = createCloudTexture('radiance', lattice);
  readonly sourceMeta = createCloudTexture('depth + cost', lattice);
  /** Two pictures take turns: one is read as the history of the other. */
  readonly colors = [createCloudTexture('history A', lattice), createCloudTexture('history B', lattice)];
  readonly metas = [
    createCloudTexture('history meta A', lattice),
    createCloudTexture('history meta B', lattice),
  ];
  viewTex = this.colors[0];

  readonly module: ShaderModule;
  readonly shadowModule: ShaderModule;
  /** The WGSL module `skyCloudsMarch`: the clouds' density, and rays through them. */
  readonly marchModule: ShaderModule;
  readonly weatherKernel: ComputeKernel;
  readonly boundsKernel: ComputeKernel;
  readonly traceKernel: ComputeKernel;
  readonly temporalKernel: ComputeKernel;
  readonly panoKernel: ComputeKernel;
  readonly shadowKernel: ComputeKernel;
  protected readonly _kernels: readonly ComputeKernel[];

  sourceWidth = 1;
  sourceHeight = 1;
  historyWidth = 1;
  historyHeight = 1;
  /**
   * Counts drawn frames only: it stands still while kernels compile.
   */
  frameIndex = 0;
  historyValid = false;
  /** The weather is still to be made. */
  weatherDirty = true;
  /** The whole panorama is due. */
  panoWarm = true;

  private readonly _settings = createSkyCloudSettings();
  private readonly _frame = createSkyCloudFrame();
  private readonly _shadows: CloudShadowRows;
  /** Metres that the shapes have moved through their noise. */
  private _evolution = 0;
  /**
   * Differs from any cover of 0 or more, so the first update writes the cover and marks everything
   * as due.
   */
  private _lastCover = -1;
  /** Which of the two pictures is drawn next. */
  private _next = 0;

  constructor(atmosphere: Atmosphere) {
    super();
    this.ready = this._loadNoise();

    const programs = createCloudPrograms({
      atmosphere,
      params: this._params,
      settings: this._settings,
      frame: this._frame,
      // A function, because the texture object itself is exchanged after the programs are made.
      noise: () => this.noise,
      blue: this.blue,
      weatherMap: this.weatherMap,
      weatherBounds: this.weatherBounds,
      source: this.source,
      sourceMeta: this.sourceMeta,
      // These read _next when they are called, so they follow the exchange of the pictures: with
      // _next at 0, picture 1 is the history and picture 0 is written.
      previousColor: () => this.colors[1 - this._next],
      previousMeta: () => this.metas[1 - this._next],
      nextColor: () => this.colors[this._next],
      nextMeta: () => this.metas[this._next],
      view: () => this.viewTex,
      panorama: this.panorama,
      shadowMap: this.shadowMap,
    });
    this.module = programs.module;
    this.shadowModule = programs.shadowModule;
    this.marchModule = programs.marchModule;
    this.weatherKernel = programs.weatherKernel;
    this.boundsKernel = programs.boundsKernel;
    this.traceKernel = programs.traceKernel;
    this.temporalKernel = programs.temporalKernel;
    this.panoKernel = programs.panoKernel;
    this.shadowKernel = programs.shadowKernel;
    // The programs hold shader modules too. Picking kernels by class means that a kernel added
    // there is also waited for.
    this._kernels = Object.values(programs).filter(program => program instanceof ComputeKernel);
    // The vector is shared: what CloudShadowRows sets in it lands in the frame block.
    this._shadows = new CloudShadowRows(this.shadowKernel, this._params, this._frame.values.shadow);
  }

  /**
   * The follow steps come before _describeView, since size, cover, camera and light can each end
   * the history. The shadows come after them, as they need the new camera position and the isDue
   * flag.
   */
  update(dt: number, camera: PerspectiveCamera) {
    if (!this._isCompiled) return;
    if (this._followSize()) this._allocate(this._lastSize.x, this._lastSize.y);
    this._followCover();
    this._followWind(dt);
    this._followCamera(camera);
    this._followLight();
    this._describeView();
    if (this.weatherDirty) {
      this.weatherDirty = false;
      fillTexture(this.weatherKernel, this.weatherMap);
      fillTexture(this.boundsKernel, this.weatherBounds);
    }
    this._shadows.update(this._camera.position, this.frameIndex);
    this._renderPanorama();
    // Shadows and panorama go on under water, but no view is drawn. The history is dropped because
    // it would be outdated when the camera surfaces.
    if (sharedUniforms.cameraUnderwater.value > 0.5) {
      this.viewValid.value = 0;
      this.resetHistory();
    } else {
      this._renderView();
    }
    this.frameIndex++;
  }

  resetHistory() {
    this.historyValid = false;
  }

  /**
   * For changes that alter the clouds everywhere; resetHistory alone renews just the view.
   */
  invalidate() {
    this.resetHistory();
    this.panoWarm = true;
    this._shadows.isDue = true;
  }

  private async _loadNoise() {
    const { shape, blue } = await loadCloudNoise();
    this.noise.destroy();
    this.noise = shape;
    this.blue.upload(blue);
  }

  /**
   * The traced size is rounded up first and then multiplied, so the history always consists of
   * whole lattice blocks: 67.5 becomes 68, and 68 x 4 = 272. A side never falls below one traced
   * pixel, even for an empty output.
   */
  private _allocate(width: number, height: number) {
    const scale = this.resolutionScale / historyDivisor / lattice;
    this.sourceWidth = Math.max(1, Math.ceil(width * scale));
    this.sourceHeight = Math.max(1, Math.ceil(height * scale));
    this.historyWidth = this.sourceWidth * lattice;
    this.historyHeight = this.sourceHeight * lattice;
    for (const texture of [this.source, this.sourceMeta]) {
      texture.resize(this.sourceWidth, this.sourceHeight);
    }
    for (const texture of [...this.colors, ...this.metas]) {
      texture.resize(this.historyWidth, this.historyHeight);
    }
    this.resetHistory();
  }

  private _followCover() {
    const { value } = this.coverage;
    if (value === this._lastCover) return;
    this._lastCover = value;
    this._settings.values.shell.w = value;
    this.invalidate();
  }

  /**
   * The old pose must be saved before the new one is read, or both would be equal and no jump
   * would be seen. In frame 0 there is no earlier pose to compare.
   */
  private _followCamera(camera: PerspectiveCamera) {
    const { _camera: now, _lastCamera: last } = this;
    last.copy(now);
    now.read(camera);
    if (this.frameIndex === 0 || !now.isNear(last)) this.resetHistory();
  }

  private _followWind(dt: number) {
    const drift = this._drift;
    drift.update(dt);
    const evolved = evolutionSpeed * drift.seconds;
    this._evolution += evolved;
    const { wind } = this._settings.values;
    wind.x = drift.direction.x;
    wind.y = drift.direction.y;
    const { values } = this._frame;
    values.wind.set(drift.offset.x, drift.offset.y, this._evolution, 0);
    values.windDelta.set(drift.step.x, drift.step.y, 0, 0);
    // The changed share is capped at 1: 5 m of evolution in a frame give 0.05, and 100 m or more
    // give 1.
    values.temporal.set(historyWeight, Math.min(1, evolved / RENEWAL), 0, 0);
  }

  /**
   * A jump of the key light renews shadows, panorama and view. A jump of the sky's light leaves
   * the shadow map alone.
   */
  private _followLight() {
    const light = this._light;
    light.update();
    if (light.keyJumped) this.invalidate();
    if (light.skyJumped) {
      this.panoWarm = true;
      // Pixels that wait for their turn would keep the day's light: at night, as bright blocks round each cloud.
      this.resetHistory();
    }
    const { lightOffsets, lightLods } = this._frame.values;
    writeLightTaps(sharedUniforms.sunDir.value, lightOffsets, lightLods);
  }

  private _describeView() {
    const { _camera: now, _lastCamera: last, frameIndex } = this;
    const { values } = this._frame;
    values.position.copy(now.position);
    values.right.copy(now.right);
    values.up.copy(now.up);
    values.forward.copy(now.forward);
    values.previousPosition.copy(last.position);
    values.previousRight.copy(last.right);
    values.previousUp.copy(last.up);
    values.previousForward.copy(last.forward);

    const { x, y, z: scale } = this._lastSize;
    values.viewport.set(x * scale, y * scale, this.historyWidth, this.historyHeight);
    const slot = SLOTS[frameIndex % SLOTS.length];
    values.sampling.set(slot.x, slot.y, lattice, this.historyValid ? 1 : 0);
    // Runs from 0 to 4095 and starts again, which keeps the number small in the shader.
    values.clock.x = frameIndex % 4096;
    values.march.set(stepMeters, maxSteps, lightTaps, fullLightingAlpha);
    values.display.y = lightReuseSteps;
  }

  /**
   * Renews one texel of every stride x stride block, so a full round takes stride² frames. With a
   * stride of 4, part 6 is column 2, row 1 of each block. When warm, the stride is 1 and every
   * texel is drawn at once.
   */
  private _renderPanorama() {
    const { pano } = this._frame.values;
    const stride = this.panoWarm ? 1 : SKY_CLOUDS_PANO_STRIDE;
    const part = this.frameIndex % (stride * stride);
    pano.set(part % stride, Math.floor(part / stride), stride, 0);
    this.panoKernel.dispatch(
      this.panoKernel.groups(SKY_CLOUDS_PANO_WIDTH / stride, SKY_CLOUDS_PANO_HEIGHT / stride),
    );
    this.panoWarm = false;
  }

  /**
   * The trace must come first, as its result is what the temporal pass merges with the history.
   * viewTex is set before _next flips, so it names the picture just drawn, which serves as history
   * in the next frame.
   */
  private _renderView() {
    fillTexture(this.traceKernel, this.source);
    fillTexture(this.temporalKernel, this.colors[this._next]);
    this.viewTex = this.colors[this._next];
    this._next = 1 - this._next;

    this._publishView();
    this.historyValid = true;
  }
}
