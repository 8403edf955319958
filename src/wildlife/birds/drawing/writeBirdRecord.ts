import type { Quaternion, Vector3 } from 'three';
import type { BirdPose } from '../../flight/BirdPose.ts';

/** Writes the sixteen rows of a bird that `birdPose.wgsl` reads. */
export function writeBirdRecord(pose: BirdPose, out: Float32Array, at: number) {
  writePoint(pose.pos, pose.scale, out, at);
  writeTurn(pose.q, out, at + 4);
  writeTurn(pose.QA, out, at + 8);
  writeTurn(pose.QB, out, at + 12);
  writeTurn(pose.QC, out, at + 16);
  writeTurn(pose.qH, out, at + 20);
  writePoint(pose.headOff, pose.fold, out, at + 24);
  writePoint(pose.kneeL, pose.tailPitch, out, at + 28);
  writePoint(pose.footL, pose.tailSpread, out, at + 32);
  writePoint(pose.kneeR, pose.species, out, at + 36);
  writePoint(pose.footR, pose.seed, out, at + 40);
  writePoint(pose.pPos, pose.pScale, out, at + 44);
  writeTurn(pose.pQ, out, at + 48);
  writeTurn(pose.pQA, out, at + 52);
  writeTurn(pose.pQB, out, at + 56);
  writeTurn(pose.pQC, out, at + 60);
}

function writePoint(point: Vector3, extra: number, out: Float32Array, at: number) {
  out[at] = point.x;
  out[at + 1] = point.y;
  out[at + 2] = point.z;
  out[at + 3] = extra;
}

function writeTurn(q: Quaternion, out: Float32Array, at: number) {
  out[at] = q.x;
  out[at + 1] = q.y;
  out[at + 2] = q.z;
  out[at + 3] = q.w;
}
