import { Camera, Matrix4, type PerspectiveCamera, Vector3, WebGPUCoordinateSystem } from 'three';
import { createViewFrameBlock, type FrameBlock } from '../../gpu/frameBlock.ts';

/** Looks along the light in standard depth, which is how shadow passes are told from others. */
export class ShadowCamera extends Camera {
  readonly isShadowCamera = true;
  near = 0;
  far = 1;
  override coordinateSystem = WebGPUCoordinateSystem;

  /** The cascade's fit writes the matrices itself. */
  override updateMatrixWorld() {}
}

/** The part of the view that a cascade covers, in metres ahead of the camera. */
export interface ViewSlice {
  near: number;
  far: number;
}

const NEAR_PLANE = 0.1;
const ORIGIN = new Vector3();
const UP = new Vector3(0, 1, 0);
const SIDE = new Vector3(1, 0, 0);
const centre = new Vector3();
const rotation = new Matrix4();

/** One of the sun's shadow maps: a square along the light around a slice of the view. */
export class SunCascade {
  readonly camera = new ShadowCamera();
  readonly block: FrameBlock;
  readonly viewProj = new Matrix4();
  /** Metres; constant while lens and slice are. */
  radius = 0;
  /** Never fitted yet. */
  dirty = true;

  constructor(index: number) {
    this.block = createViewFrameBlock(`shadowView${index}`);
  }

  /** Metres of depth between the planes. */
  get range(): number {
    return this.camera.far - this.camera.near;
  }

  /** Lays the map around a slice of the view; `lightMargin` metres towards the sun still cast shadows. */
  fit(view: PerspectiveCamera, slice: ViewSlice, sunDir: Vector3, size: number, lightMargin: number) {
    this.radius = sliceSphere(view, slice, centre);
    centre.applyMatrix4(view.matrixWorld);

    const { camera, radius } = this;
    rotation.lookAt(sunDir, ORIGIN, Math.abs(sunDir.y) > 0.99 ? SIDE : UP);
    camera.quaternion.setFromRotationMatrix(rotation);
    // The map moves by whole texels only, or every edge of a shadow would crawl as the player walks.
    const texel = (2 * radius) / size;
    const back = radius + lightMargin;
    rotation.setPosition(camera.position);
    camera.matrixWorldInverse.copy(rotation).invert();
    centre.applyMatrix4(camera.matrixWorldInverse);
    centre.x = Math.round(centre.x / texel) * texel;
    centre.y = Math.round(centre.y / texel) * texel;
    centre.z += back;
    camera.position.copy(centre.applyMatrix4(rotation));

    camera.matrixWorld.copy(rotation).setPosition(camera.position);
    camera.matrixWorldInverse.copy(camera.matrixWorld).invert();
    camera.near = NEAR_PLANE;
    camera.far = back + radius;
    camera.projectionMatrix.makeOrthographic(
      -radius,
      radius,
      radius,
      -radius,
      camera.near,
      camera.far,
      camera.coordinateSystem,
    );
    camera.projectionMatrixInverse.copy(camera.projectionMatrix).invert();
    this.viewProj.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
    this.dirty = false;
  }
}

/**
 * The sphere around a slice of the view, which stays the same however the camera turns: writes its centre
 * in camera space and returns its radius, rounded up so that it can't flicker.
 */
function sliceSphere(view: PerspectiveCamera, { near, far }: ViewSlice, out: Vector3): number {
  const ty = Math.tan((view.fov * Math.PI) / 360);
  const tx = ty * view.aspect;
  const spread = tx * tx + ty * ty;
  const depth = Math.min(far, ((near + far) / 2) * (1 + spread));
  out.set(0, 0, -depth);
  const reach = (z: number) => Math.sqrt(spread * z * z + (depth - z) ** 2);
  return Math.ceil(Math.max(reach(near), reach(far)) * 16) / 16;
}
