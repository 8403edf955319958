import { Matrix4, type Object3D } from 'three';
import {
  createViewFrameBlock,
  frameBlock,
  type ViewCamera,
  writeCameraUniforms,
} from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { MeshRenderer, PassOptions } from '../../render/drawing/MeshRenderer.ts';
import { RenderLayer, SCENE_DEPTH_FORMAT } from '../../render/drawing/renderLayers.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import type { DrawnMesh } from '../../render/SceneMesh.ts';
import { DrawnBounds } from './DrawnBounds.ts';
import { REFRACTION_GUARD, refractionGuardMatrix } from './refractionGuard.ts';

/** Metres above the sea level up to which the image shows the world. */
export const REFRACTION_CLIP_MARGIN = 0.4;

/** Pixels that the scene is drawn with. */
interface SceneSize {
  readonly width: number;
  readonly height: number;
}

export interface RefractionPassOptions {
  meshRenderer: MeshRenderer;
  scene: Object3D;
  /** The main camera. */
  camera: ViewCamera;
  sceneRenderer: SceneSize;
  /** Size of the image's pixels against the scene's. */
  scale?: number;
}

/**
 * The world below the sea as the water shows it. The opaque scene can't serve: piers and boats cover what a
 * refracted ray reaches, and near the lower edge that lies outside the screen.
 */
export class RefractionPass {
  readonly meshRenderer: MeshRenderer;
  readonly scene: Object3D;
  readonly camera: ViewCamera;
  readonly sceneRenderer: SceneSize;
  readonly scale: number;
  /** False leaves the image empty; the water then looks into the opaque scene. */
  enabled = true;
  readonly guard = REFRACTION_GUARD;
  readonly block = createViewFrameBlock('refraction');
  readonly target = new RenderTarget(1, 1, {
    label: 'refraction',
    colors: ['rgba16float'],
    depth: SCENE_DEPTH_FORMAT,
  });
  readonly texture: GpuTexture;
  readonly depthTexture: GpuTexture;

  private readonly _viewCamera = new ReversedDepthCamera();
  private readonly _prevViewProj = new Matrix4();
  private readonly _bounds = new DrawnBounds();
  private _clipHeight = 0;
  private _pass: PassOptions | undefined;

  constructor({ meshRenderer, scene, camera, sceneRenderer, scale = 0.5 }: RefractionPassOptions) {
    this.meshRenderer = meshRenderer;
    this.scene = scene;
    this.camera = camera;
    this.sceneRenderer = sceneRenderer;
    this.scale = scale;
    this.texture = this.target.texture;
    this.depthTexture = this.target.depth;
    this._viewCamera.matrixAutoUpdate = false;
  }

  render(seaLevel: number) {
    const { target, guard, scale, sceneRenderer } = this;
    const isResized = target.setSize(
      Math.max(1, Math.round(sceneRenderer.width * scale * guard.sx)),
      Math.max(1, Math.round(sceneRenderer.height * scale * guard.sy)),
    );
    if (isResized || !this._pass) this._pass = this._createPass();
    this._pass.layerMask = this.enabled ? 1 << RenderLayer.OPAQUE : 0;
    this._clipHeight = seaLevel + REFRACTION_CLIP_MARGIN;
    this._aim();
    this.meshRenderer.render(this.scene, this._pass);
  }

  /** Has the pipelines compiled that the image needs. */
  prepare() {
    this.meshRenderer.prepare(this.scene, { ...this._createPass(), layerMask: 1 << RenderLayer.OPAQUE });
  }

  /** For the target's current size. */
  private _createPass(): PassOptions {
    return {
      label: 'refraction',
      kind: 'color',
      camera: this._viewCamera,
      frameBlock: this.block,
      colorViews: [this.texture.view()],
      colorFormats: this.target.formats,
      clearColors: [[0, 0, 0, 0]],
      depthView: this.depthTexture.view(),
      depthFormat: SCENE_DEPTH_FORMAT,
      clearDepth: 0,
      filter: this._isSubmerged,
      defines: { REFRACTION_CLIP: 1, REFRACTION_CLIP_MARGIN },
    };
  }

  /** Looks as the main camera does, jitter included, through the wider frame of the guard band. */
  private _aim() {
    const { camera, target, guard } = this;
    const { jitter, prevViewProjNoJitter, prevCameraPos } = frameBlock.fields;
    const view = this._viewCamera;
    camera.updateMatrixWorld();
    view.matrix.copy(camera.matrixWorld);
    view.matrixWorldNeedsUpdate = true;
    view.near = camera.near;
    view.far = camera.far;
    view.projectionMatrix.multiplyMatrices(refractionGuardMatrix, camera.projectionMatrix);
    view.projectionMatrixInverse.copy(view.projectionMatrix).invert();
    writeCameraUniforms(view, target.width, target.height, {
      jitterX: ((jitter.value.x / guard.sx) * target.width) / 2,
      jitterY: ((jitter.value.y / guard.sy) * target.height) / 2,
      prevViewProj: this._prevViewProj.multiplyMatrices(refractionGuardMatrix, prevViewProjNoJitter.value),
      prevCameraPos: prevCameraPos.value,
      block: this.block,
    });
  }

  private readonly _isSubmerged = (mesh: DrawnMesh, everything: boolean): boolean => {
    const material = Array.isArray(mesh.material) ? mesh.material[0] : mesh.material;
    if (material.underwaterLighting === 'none' || 'isWaterMaterial' in material) return false;
    // What is dry now may get below the surface later, and then needs its pipeline. It is measured all the
    // same: otherwise the first frame that sees it would have to.
    return this._bounds.lowestPoint(mesh) < this._clipHeight || everything;
  };
}
