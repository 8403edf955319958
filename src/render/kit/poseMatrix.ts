import { Euler, Matrix4, Quaternion, Vector3 } from 'three';

/** How a part is turned and stretched about its own origin. */
export interface Placement {
  rx?: number;
  ry?: number;
  rz?: number;
  sx?: number;
  sy?: number;
  sz?: number;
}

const position = new Vector3();
const scale = new Vector3();
const euler = new Euler();
const quaternion = new Quaternion();

/** Yaw about the vertical, then pitch about the turned x axis, then roll about the turned z axis. */
export function poseMatrix(x: number, y: number, z: number, ry = 0, rx = 0, rz = 0, out = new Matrix4()) {
  return place(out, x, y, z, { rx, ry, rz });
}

export function partMatrix(x: number, y: number, z: number, placement: Placement): Matrix4 {
  return place(new Matrix4(), x, y, z, placement);
}

function place(out: Matrix4, x: number, y: number, z: number, placement: Placement): Matrix4 {
  const { rx = 0, ry = 0, rz = 0, sx = 1, sy = 1, sz = 1 } = placement;
  quaternion.setFromEuler(euler.set(rx, ry, rz, 'YXZ'));
  return out.compose(position.set(x, y, z), quaternion, scale.set(sx, sy, sz));
}
