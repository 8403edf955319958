import { type Camera, type Frustum, Matrix4, WebGPUCoordinateSystem } from 'three';

const viewProjection = new Matrix4();

/** Sets a frustum to what a camera sees, in the camera's own depth convention. */
export function setViewFrustum(frustum: Frustum, camera: Camera): Frustum {
  camera.updateMatrixWorld();
  camera.matrixWorldInverse.copy(camera.matrixWorld).invert();
  viewProjection.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
  return frustum.setFromProjectionMatrix(viewProjection, WebGPUCoordinateSystem, camera.reversedDepth);
}
