import { Matrix4, type Quaternion, Vector3 } from 'three';

const up = new Vector3();
const side = new Vector3();
const forward = new Vector3();
const frame = new Matrix4();

/** Sets a body on ground that rises by so much per metre along x and z, facing its yaw. */
export function standOnSlope(q: Quaternion, yaw: number, slopeX: number, slopeZ: number): Quaternion {
  up.set(-slopeX, 1, -slopeZ).normalize();
  forward.set(Math.sin(yaw), 0, Math.cos(yaw));
  side.crossVectors(up, forward).normalize();
  forward.crossVectors(side, up);
  return q.setFromRotationMatrix(frame.makeBasis(side, up, forward));
}
