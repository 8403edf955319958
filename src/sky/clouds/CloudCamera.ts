import { MathUtils, type Matrix4, type PerspectiveCamera, Vector3, Vector4 } from 'three';
import { clamp } from '../../math/numbers.ts';
import type { CloudViewCamera } from './CloudRenderer.ts';

/** The camera moved farther than this (m), or turned more than this cosine allows: a new view. */
const JUMP = 1000;
const TURN = 0.7;
const ZOOM = 0.01;

/** A camera as the cloud shaders see it: place and axes, without matrices. */
export class CloudCamera {
  /** In w the tangent of half the vertical angle. */
  readonly position = new Vector4();
  /** In w the aspect ratio. */
  readonly right = new Vector4();
  readonly up = new Vector4();
  readonly forward = new Vector4();

  read(camera: PerspectiveCamera) {
    camera.updateWorldMatrix(true, false);
    const { matrixWorld } = camera;
    const tangent = Math.tan(MathUtils.degToRad(camera.fov) / 2) / (camera.zoom || 1);
    place.setFromMatrixPosition(matrixWorld);
    this.position.set(place.x, place.y, place.z, tangent);
    readAxis(matrixWorld, 0, 1, this.right).setW(camera.aspect);
    readAxis(matrixWorld, 1, 1, this.up);
    readAxis(matrixWorld, 2, -1, this.forward);
  }

  copy(other: CloudCamera) {
    this.position.copy(other.position);
    this.right.copy(other.right);
    this.up.copy(other.up);
    this.forward.copy(other.forward);
  }

  /** Tells others for which camera a picture was drawn. */
  describe({ right, up, fwd, tan }: CloudViewCamera) {
    right.value.copy(this.right);
    up.value.copy(this.up);
    fwd.value.copy(this.forward);
    tan.value.set(this.position.w * this.right.w, this.position.w);
  }

  /** Angle between the directions of view, in radians. */
  turnFrom({ forward }: CloudCamera): number {
    return Math.acos(clamp(this.forward.dot(forward), -1, 1));
  }

  /** Whether the picture of one camera can become that of the other. */
  isNear({ position, forward }: CloudCamera): boolean {
    const moved = Math.hypot(
      this.position.x - position.x,
      this.position.y - position.y,
      this.position.z - position.z,
    );
    const zoomed = Math.abs(this.position.w - position.w);
    return moved <= JUMP && this.forward.dot(forward) >= TURN && zoomed <= ZOOM;
  }
}

const place = new Vector3();

function readAxis(matrix: Matrix4, column: number, sign: 1 | -1, out: Vector4): Vector4 {
  place.setFromMatrixColumn(matrix, column).normalize().multiplyScalar(sign);
  return out.set(place.x, place.y, place.z, 0);
}
