import { type Object3D, type PerspectiveCamera, Vector3 } from 'three';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { MeshRenderer, PassOptions } from '../drawing/MeshRenderer.ts';
import { SunCascade, type ViewSlice } from './SunCascade.ts';
import { setSunShadowTexture, shadowParams } from './sunShadowModule.ts';

export interface SunShadowOptions {
  /** Texels per side of a cascade. */
  size?: number;
  /** Far edge of each cascade in metres ahead of the camera; at most four. */
  splits?: readonly number[];
  /** Metres towards the sun from which things still cast shadows into a cascade. */
  lightMargin?: number;
  /** Metres by which receivers are pushed off their surface, per cascade. */
  normalBias?: readonly number[];
  /** In depth units. */
  bias?: number;
  /** Cascades below this index have penumbras that grow with the occluder's distance. */
  pcssCascades?: number;
}

const ALL_LAYERS = 0xffffffff;
const DEFAULT_NORMAL_BIAS = 0.05;
/** A leap of the sun between two frames (radians): the clock running at its usual speed stays well below. */
const SUN_STEP = 1e-3;
/** Lowest height of the sun's direction at which it still casts shadows. */
const SUNSET = -0.05;

/** The sun's shadows: a few depth maps, finer near the camera, the far ones refreshed less often. */
export class SunShadowMaps {
  readonly size: number;
  readonly splits: readonly number[];
  readonly lightMargin: number;
  readonly normalBias: readonly number[];
  readonly count: number;
  /** Frames between two refreshes of each cascade. */
  readonly periods: readonly number[];
  readonly texture: GpuTexture;
  readonly cascades: readonly SunCascade[];
  enabled = true;
  /** Layers that cast shadows. */
  layerMask = ALL_LAYERS;
  frame = 0;
  readonly lastSun = new Vector3(0, -2, 0);
  private readonly _slices: ViewSlice[];
  private readonly _refitted: number[] = [];
  private _passes: PassOptions[] | undefined;

  constructor(options: SunShadowOptions = {}) {
    const { size = 2048, splits = [10, 60, 400], lightMargin = 200 } = options;
    const { normalBias = [0.015, 0.06, 0.3], bias = 2e-5, pcssCascades = 1 } = options;
    this.size = size;
    this.splits = splits;
    this.lightMargin = lightMargin;
    this.normalBias = normalBias;
    this.count = splits.length;
    this.periods = splits.map((_, i) => Math.min(2 ** i, 4));
    this.cascades = splits.map((_, i) => new SunCascade(i));
    this._slices = splits.map(() => ({ near: 0, far: 0 }));
    this.texture = new GpuTexture({
      label: 'sunShadowMap',
      width: size,
      height: size,
      depth: this.count,
      dimension: '2d-array',
      format: 'depth32float',
      usage: ['sample', 'render'],
    });
    setSunShadowTexture(this.texture);
    const { fields } = shadowParams;
    fields.count.value = this.count;
    fields.mapSize.value = size;
    fields.bias.value = bias;
    fields.pcssCascades.value = pcssCascades;
    fields.enabled.value = 1;
  }

  /** Refits the cascades that are due and returns their numbers; the list is valid until the next call. */
  update(camera: PerspectiveCamera, sunDir: Vector3): readonly number[] {
    this.frame++;
    this._refitted.length = 0;
    shadowParams.fields.enabled.value = this.enabled && sunDir.y > SUNSET ? 1 : 0;
    if (!this.enabled) return this._refitted;

    camera.updateMatrixWorld();
    const sunLeapt = this.lastSun.angleTo(sunDir) > SUN_STEP;
    this.lastSun.copy(sunDir);
    for (let i = 0; i < this.count; i++) {
      const due = (this.frame + i) % this.periods[i] === 0;
      if (!sunLeapt && !due && !this.cascades[i].dirty) continue;
      this._fit(i, camera, sunDir);
      this._refitted.push(i);
    }
    return this._refitted;
  }

  /** Has the pipelines compiled that shadow casters need; those of all cascades are the same. */
  prepare(scene: Object3D, meshRenderer: MeshRenderer) {
    meshRenderer.prepare(scene, { ...this._createPass(this.cascades[0], 0), layerMask: this.layerMask });
  }

  /** Draws the shadow casters into the listed cascades. */
  render(scene: Object3D, meshRenderer: MeshRenderer, list: readonly number[]) {
    this._passes ??= this.cascades.map((cascade, i) => this._createPass(cascade, i));
    for (const i of list) {
      const { camera, block } = this.cascades[i];
      writeCameraUniforms(camera, this.size, this.size, { block });
      this._passes[i].layerMask = this.layerMask;
      meshRenderer.render(scene, this._passes[i]);
    }
  }

  /** Metres over which two cascades blend at a split. */
  private _margin(split: number): number {
    const last = this.splits[this.count - 1];
    const n = split / last;
    return Math.max(0.25 * n * n, 0.25 * n) * last;
  }

  private _fit(i: number, camera: PerspectiveCamera, sunDir: Vector3) {
    const near = i > 0 ? this.splits[i - 1] : 0;
    const far = this.splits[i];
    const nearBand = this._margin(near);
    const farBand = this._margin(far);
    const slice = this._slices[i];
    slice.near = Math.max(camera.near, near - nearBand / 2);
    slice.far = i === this.count - 1 ? far : far + farBand / 2;

    const cascade = this.cascades[i];
    cascade.fit(camera, slice, sunDir, this.size, this.lightMargin);
    const { matrices, cascades, blend } = shadowParams.fields;
    const texel = (2 * cascade.radius) / this.size;
    matrices.value[i].copy(cascade.viewProj);
    cascades.value[i].set(slice.far, texel, this.normalBias[i] ?? DEFAULT_NORMAL_BIAS, cascade.range);
    blend.value[i].set(near, far, nearBand, farBand);
  }

  private _createPass({ camera, block }: SunCascade, i: number): PassOptions {
    return {
      kind: 'depth',
      label: `shadow cascade ${i}`,
      camera,
      frameBlock: block,
      depthView: this.texture.view({ dimension: '2d', baseArrayLayer: i, arrayLayerCount: 1 }),
      depthFormat: 'depth32float',
      clearDepth: 1,
      depthCompare: 'less-equal',
      depthBias: 2,
      depthBiasSlopeScale: 1.5,
    };
  }
}
