import type { BufferGeometry, Camera, Object3D } from 'three';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { SceneMesh } from '../SceneMesh.ts';
import { HullMasks } from './HullMasks.ts';
import type { MeshRenderer, PassOptions } from './MeshRenderer.ts';
import { RenderLayer, SCENE_COLOR_FORMATS, SCENE_DEPTH_FORMAT } from './renderLayers.ts';

export { RenderLayer, SCENE_COLOR_FORMATS, SCENE_DEPTH_FORMAT } from './renderLayers.ts';

/** Fills the sky into the open opaque pass, where the depth is still 0. */
export interface SceneBackground {
  draw(pass: GPURenderPassEncoder): void;
}

interface ScenePasses {
  opaque: PassOptions;
  late: PassOptions;
  hullMask: PassOptions;
}

const ZERO: GPUColor = [0, 0, 0, 0];
const OPAQUE_MASK = 1 << RenderLayer.OPAQUE;
const LATE_MASK = (1 << RenderLayer.WATER) | (1 << RenderLayer.TRANSPARENT);

const DEPTH_HALF = `
fn fragment(in: FSIn) -> vec4f {
  return vec4f(textureLoad(srcDepth, vec2i(in.pos.xy), 0), 0.0, 0.0, 1.0);
}`;

/**
 * Draws the camera's view: solid things and the sky, copies of them for whatever is looked through, then
 * the water and all that is transparent.
 */
export class SceneRenderer {
  readonly meshRenderer: MeshRenderer;
  readonly scene: Object3D;
  readonly camera: Camera;
  /** The render scale, kept here by post-processing. */
  scale = 1;
  readonly sceneRT = new RenderTarget(1, 1, {
    label: 'scene',
    colors: ['color', 'velocity', 'waterMask'].map((name, i) => ({ name, format: SCENE_COLOR_FORMATS[i] })),
    depth: SCENE_DEPTH_FORMAT,
  });
  /** The scene before water and transparent things. */
  readonly opaqueCopy = new RenderTarget(1, 1, { label: 'opaqueCopy', depth: SCENE_DEPTH_FORMAT });
  /** Its depth in half precision, at full size. */
  readonly opaqueDepthHalf = new RenderTarget(1, 1, { label: 'opaqueDepthHalf', colors: ['r16float'] });
  /** Metres to the nearest face of a hull, 0 where there is none. */
  readonly hullMaskRT = new RenderTarget(1, 1, {
    label: 'hullMask',
    colors: ['r16float'],
    depth: SCENE_DEPTH_FORMAT,
  });
  background: SceneBackground | undefined;
  clearColor: [number, number, number, number] = [0, 0, 0, 1];
  /** Called when the copies are ready and the water is still to come. */
  onBeforeWater: (() => void) | undefined;
  private readonly _hullMasks = new HullMasks();
  private _depthHalf: FullscreenPass | undefined;
  /** Made for the targets' current size. */
  private _passes: ScenePasses | undefined;

  constructor(meshRenderer: MeshRenderer, scene: Object3D, camera: Camera) {
    this.meshRenderer = meshRenderer;
    this.scene = scene;
    this.camera = camera;
  }

  get width(): number {
    return this.sceneRT.width;
  }
  get height(): number {
    return this.sceneRT.height;
  }

  /** Screen motion since the last frame, in texture coordinates. */
  get velocityTexture(): GpuTexture {
    return this.sceneRT.textures[1];
  }
  get waterMaskTexture(): GpuTexture {
    return this.sceneRT.textures[2];
  }

  /** 1 while `hullMaskRT` holds this frame's hulls. */
  get hullMaskActive(): { value: number } {
    return this._hullMasks.active;
  }

  setSize(width: number, height: number) {
    this.sceneRT.setSize(width, height);
    this.opaqueCopy.setSize(width, height);
    this.opaqueDepthHalf.setSize(width, height);
    this.hullMaskRT.setSize(width, height);
    this._passes = undefined;
  }

  /** Keeps the sea out of a closed volume that moves with `object`. */
  addHullMask(geometry: BufferGeometry, object: Object3D): SceneMesh {
    return this._hullMasks.add(geometry, object);
  }

  /** Records the frame's passes. */
  render() {
    this._passes ??= this._createPasses();
    const { opaque, late } = this._passes;
    opaque.clearColors = [this.clearColor, ZERO, ZERO];
    this.meshRenderer.render(this.scene, opaque);
    this._copyOpaque();
    if (this._hullMasks.count > 0 && this._hullMasks.update(this.camera)) this.renderHullMasks();
    this.onBeforeWater?.();
    this.meshRenderer.render(this.scene, late);
  }

  /** Has the pipelines compiled that the frame's passes need. */
  prepare() {
    const { opaque, late } = this._createPasses();
    this.meshRenderer.prepare(this.scene, opaque);
    this.meshRenderer.prepare(this.scene, late);
    this._depthHalf ??= this._createDepthHalf();
  }

  /** Draws the hulls that are shown; `render` does it, and whoever compiles pipelines ahead. */
  renderHullMasks() {
    if (this._hullMasks.count === 0) return;
    this._passes ??= this._createPasses();
    this.meshRenderer.render(this._hullMasks.scene, this._passes.hullMask);
  }

  private _createPasses(): ScenePasses {
    const { camera, sceneRT, hullMaskRT } = this;
    const common: PassOptions = {
      kind: 'main',
      camera,
      colorViews: sceneRT.textures.map(texture => texture.view()),
      colorFormats: SCENE_COLOR_FORMATS,
      depthView: sceneRT.depth.view(),
      depthFormat: SCENE_DEPTH_FORMAT,
    };
    return {
      opaque: {
        ...common,
        label: 'opaque',
        layerMask: OPAQUE_MASK,
        clearDepth: 0,
        after: pass => this.background?.draw(pass),
      },
      late: { ...common, label: 'water + transparent', layerMask: LATE_MASK, late: true },
      hullMask: {
        kind: 'color',
        label: 'hull mask',
        camera,
        colorViews: [hullMaskRT.texture.view()],
        colorFormats: hullMaskRT.formats,
        clearColors: [ZERO],
        depthView: hullMaskRT.depth.view(),
        depthFormat: SCENE_DEPTH_FORMAT,
        clearDepth: 0,
        cull: false,
      },
    };
  }

  private _copyOpaque() {
    const { sceneRT, opaqueCopy, width, height } = this;
    copyTexture(sceneRT.texture, opaqueCopy.texture, width, height);
    copyTexture(sceneRT.depth, opaqueCopy.depth, width, height);
    this._depthHalf ??= this._createDepthHalf();
    this._depthHalf.render({ colorViews: this.opaqueDepthHalf.textures, clear: ZERO });
  }

  private _createDepthHalf(): FullscreenPass {
    return new FullscreenPass({
      label: 'opaque depth half',
      bindings: { srcDepth: { texture: () => this.opaqueCopy.depth } },
      colorFormats: this.opaqueDepthHalf.formats,
      code: DEPTH_HALF,
    });
  }
}

function copyTexture(from: GpuTexture, to: GpuTexture, width: number, height: number) {
  GPU.getEncoder().copyTextureToTexture({ texture: from.getGPU() }, { texture: to.getGPU() }, [
    width,
    height,
  ]);
}
