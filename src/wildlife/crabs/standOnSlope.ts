/*
 * Builds a body's orientation from the ground's gradient and a yaw, in scratch objects that each
 * call overwrites.
 */
import { Matrix4, type Quaternion, Vector3 } from 'three';
import type { Gradient } from '../gradientAt.ts';

const up = new Vector3();
const side = new Vector3();
const forward = new Vector3();
const frame = new Matrix4();

/** Sets a body on sloping ground, facing its yaw. */
export function standOnSlope(q: Quaternion, yaw: number, slope: Readonly<Gradient>): Quaternion {
  up.set(-slope.x, 1, -slope.z).normalize();
  forward.set(Math.sin(yaw), 0, Math.cos(yaw));
  side.crossVectors(up, forward).normalize();
  // Crossed anew, since the level heading isn't square to `up` on a slope.
  forward.crossVectors(side, up);
  return q.setFromRotationMatrix(frame.makeBasis(side, up, forward));
}
