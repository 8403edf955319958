/*
 * Runs the clouds' frame: it follows time, screen size, camera, light and cover, writes what the
 * shaders need into one shared layer block, and then renders shadow map, panorama and main
 * picture. Sudden changes discard gathered samples, while small ones are absorbed by renewing a
 * share of the texels in each frame. The steps of an update depend on their order, since the later
 * ones read the block and the flags that the earlier ones set.
 */
import { type PerspectiveCamera, Vector2, Vector3 } from 'three';
import type { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { clamp } from '../../math/numbers.ts';
import type { Atmosphere } from '../air/Atmosphere.ts';
import { ATMO_RG } from '../air/atmosphereTables.ts';
import type { CloudRenderer } from '../clouds/CloudRenderer.ts';
import { CLOUD_SHADOW_SIZE, CloudShadowRows } from '../clouds/CloudShadowRows.ts';
import { createClearMap, createCloudKernel } from '../clouds/cloudPasses.ts';
import { createCloudModules } from '../clouds/createCloudModules.ts';
import { RenderedClouds } from '../clouds/RenderedClouds.ts';
import { samplingSlots } from '../clouds/samplingSlots.ts';
import { CloudDistances } from './CloudDistances.ts';
import { CloudNoiseMaps } from './CloudNoiseMaps.ts';
import { CloudPicture } from './CloudPicture.ts';
import panoramaCode from './cloudPanorama.wgsl?raw';
import shadowMapCode from './cloudShadowMap.wgsl?raw';
import { createCloudField, createCloudMarch, PANORAMA_MARCH, VIEW_MARCH } from './createCloudField.ts';
import { createCloudLayer } from './oldCloudBlocks.ts';
import readViewCode from './readView.wgsl?raw';

const SLOTS = samplingSlots(4);
/** One texel of each block of this size is renewed per frame. */
const PANORAMA_BLOCK = [8, 4] as const;
/** Metres that the shadow map covers. */
const SHADOW_SIZE = 8000;
/** The cirrus drifts so much faster. */
const HIGH_WIND = 1.6;
/** The camera stays so far below the clouds (m), wherever it is. */
const CLEARANCE = 50;

// In one frame the camera may move (m), turn (radians) and zoom by this much without a new picture.
const JUMP = 8;
const TURN = 0.5;
/**
 * Relative to the present tangent of the view, so 0.001 means a change of a thousandth.
 */
const ZOOM = 0.001;

/** Fair-weather clouds over the island, towers far out, and a veil of cirrus. */
export class OldClouds extends RenderedClouds implements CloudRenderer {
  readonly coverage: UniformHandle<number>;
  readonly cirrus: UniformHandle<number>;

  readonly shadowMap = createClearMap('shadow', [1, 0, 0, 1], CLOUD_SHADOW_SIZE);
  readonly panorama = createClearMap('panorama', [0, 0, 0, 1], 1024, 'rgba16float', 320);
  readonly noise = new CloudNoiseMaps();
  readonly distances: CloudDistances;
  readonly picture: CloudPicture;

  readonly module: ShaderModule;
  readonly shadowModule: ShaderModule;
  /** The WGSL module `cloudsCore`. */
  readonly coreModule: ShaderModule;
  readonly panoramaKernel: ComputeKernel;
  protected readonly _kernels: readonly ComputeKernel[];

  /** The whole panorama is due. */
  panoWarm = true;
  /**
   * Counts only the updates that got past the compile check; it also picks the panorama's texels.
   */
  frame = 0;

  private readonly _layer = createCloudLayer();
  private readonly _shadows: CloudShadowRows;
  /**
   * Starts at zero, so the first update with any cover or cirrus invalidates everything.
   */
  private readonly _lastCover = new Vector2();
  private readonly _moved = new Vector3();
  private readonly _movedHigh = new Vector3();

  constructor(atmosphere: Atmosphere) {
    super();
    const { _params: params, _layer: layer } = this;
    this.coverage = layer.fields.coverage;
    this.cirrus = layer.fields.cirrus;
    this.shadowSize.value = SHADOW_SIZE;

    const { module, shadowModule } = createCloudModules({
      params,
      shadowMap: this.shadowMap,
      panorama: this.panorama,
      // A function, because the picture is created further down and its two textures swap with
      // every trace.
      view: () => this.viewTex,
      readView: readViewCode,
    });
    this.module = module;
    this.shadowModule = shadowModule;

    const { noise } = this;
    this.distances = new CloudDistances(layer, noise.weather);
    // The angle is written into the shader code as a constant, so the wind direction must be set
    // before the clouds are constructed.
    const { x, y } = sharedUniforms.windDir.value;
    const windAngle = Math.atan2(y, x);
    const core = createCloudField({
      atmosphere,
      layer,
      noise,
      distances: this.distances.field,
      windAngle,
    });
    this.coreModule = core;
    this.picture = new CloudPicture(createCloudMarch(core, VIEW_MARCH), layer);
    this.panoramaKernel = createCloudKernel(
      'Clouds Panorama',
      createCloudMarch(core, PANORAMA_MARCH),
      panoramaCode,
      { outTex: { storageTexture: this.panorama } },
    );
    const shadowKernel = createCloudKernel('Cloud Shadow', core, shadowMapCode, {
      outTex: { storageTexture: this.shadowMap },
    });
    this._kernels = [this.panoramaKernel, shadowKernel, ...this.distances.kernels, ...this.picture.kernels];
    // Gets the layer's own shadow vector, not a copy, so that the shadow kernel reads what is set
    // there.
    this._shadows = new CloudShadowRows(shadowKernel, params, layer.values.shadow);
  }

  get viewTex(): GpuTexture {
    return this.picture.current;
  }

  update(dt: number, camera: PerspectiveCamera) {
    // The frame count stays at 0 until the kernels are compiled. The noise is therefore made in
    // the first frame that renders, before the distances read the weather map.
    if (!this._isCompiled) return;
    if (this.frame === 0) this.noise.generate();
    this._drift.update(dt);
    if (this._followSize()) {
      const { x, y, z: scale } = this._lastSize;
      this.picture.resize(x * scale, y * scale);
    }
    this._followCamera(camera);
    this._light.update();
    if (this._light.keyJumped) this.invalidate();
    if (this._light.skyJumped) {
      this.panoWarm = true;
      // Pixels that wait for their turn would show the old light as a grid.
      this.resetHistory();
    }
    this._followCover();
    this.distances.update();
    this._choosePanoramaTexels();

    // A block has one state in all dispatches of a frame: it is complete here.
    this._shadows.update(this._camera.position, this.frame);
    this._renderPanorama();
    // Under water the main picture is not traced, though shadows and panorama go on. Its history
    // is dropped, so it begins anew when the camera comes up.
    if (sharedUniforms.cameraUnderwater.value > 0.5) {
      this.viewValid.value = 0;
      this.resetHistory();
    } else {
      this.picture.update(this._lastCamera, this._camera, this._moved, this._movedHigh);
      // Must follow the picture's update, which changes the texture that is current.
      this._publishView();
    }
    this.frame++;
  }

  resetHistory() {
    this.picture.reset();
  }

  /**
   * For changes that make all three results stale; `resetHistory` concerns the main picture alone.
   */
  invalidate() {
    this.resetHistory();
    this.panoWarm = true;
    this._shadows.isDue = true;
  }

  /** Pixels that wait for their turn would show the old cover as a mosaic. */
  private _followCover() {
    const { coverage, cirrus, _lastCover: last } = this;
    if (coverage.value === last.x && cirrus.value === last.y) return;
    last.set(coverage.value, cirrus.value);
    this.invalidate();
  }

  private _followCamera(camera: PerspectiveCamera) {
    const { _camera: now, _lastCamera: last, _drift: drift, _moved: moved } = this;
    last.copy(now);
    now.read(camera);
    const { x, y, z, w: tangent } = now.position;
    moved.set(x - last.position.x, y - last.position.y, z - last.position.z);
    // Judged by the camera's own movement, before the drift is taken off, so wind alone never
    // starts a new picture.
    const isNew =
      moved.length() > JUMP ||
      now.turnFrom(last) > TURN ||
      Math.abs(tangent - last.position.w) > ZOOM * tangent;
    if (isNew) this.resetHistory();
    // Has to come before the next two lines, which change `moved` in place. Both vectors end up as
    // movement relative to their clouds: a camera that moves along with the drift has not moved
    // among the lower ones.
    this._movedHigh.set(moved.x - HIGH_WIND * drift.step.x, moved.y, moved.z - HIGH_WIND * drift.step.y);
    moved.x -= drift.step.x;
    moved.z -= drift.step.y;

    const { values } = this._layer;
    // With the default bottom of 750 m the shaders see a height between 1 and 700 m, even if the
    // real camera is higher.
    values.camY = clamp(y, 1, values.bottom - CLEARANCE);
    // The horizon dips by about the root of twice the height over the planet's radius, so a camera
    // four times as high sees it twice as low.
    values.horizonY = -Math.sqrt((2 * values.camY) / (ATMO_RG * 1000));
    values.camXZ.set(x, z);
    values.windN.copy(drift.direction);
    values.drifted.set(x, z).sub(drift.offset);
    values.highDrifted.set(x, z).addScaledVector(drift.offset, -HIGH_WIND);
    values.camRight.copy(now.right);
    values.camUp.copy(now.up);
    values.camFwd.copy(now.forward);
    values.camTan.set(tangent * now.right.w, tangent);
  }

  /**
   * Must run before the panorama is rendered, which takes its number of groups from `pano` and
   * clears `panoWarm`.
   */
  private _choosePanoramaTexels() {
    const { pano } = this._layer.values;
    const [width, height] = PANORAMA_BLOCK;
    if (this.panoWarm) {
      pano.set(0, 0, 1, 1);
      return;
    }
    const slot = SLOTS[this.frame % SLOTS.length];
    const half = Math.floor(this.frame / SLOTS.length) % 2;
    // The 4 by 4 slots are stretched over blocks 8 wide: x is doubled, and `half` switches between
    // even and odd columns after each round. Slot (3, 2) gives texel (6, 2) in one round and (7,
    // 2) in the next, so all 32 texels take 32 frames.
    pano.set(2 * slot.x + half, slot.y, width, height);
  }

  private _renderPanorama() {
    const { pano } = this._layer.values;
    const { width, height } = this.panorama;
    // A share of 8 by 4 leaves 128 by 80 of the 1024 by 320 texels to compute; a stride of 1
    // covers them all.
    this.panoramaKernel.dispatch(this.panoramaKernel.groups(width / pano.z, height / pano.w));
    this.panoWarm = false;
  }
}
