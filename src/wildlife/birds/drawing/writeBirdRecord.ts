/*
 * Packs a pose into 64 consecutive floats, four to a row, starting at `at`. The layout is fixed by
 * position, so a row moved here must move in the shader too.
 */
import type { Vector3 } from 'three';
import type { BirdPose } from '../../flight/BirdPose.ts';

/** Writes the sixteen rows of a bird that `birdPose.wgsl` reads. */
export function writeBirdRecord(pose: BirdPose, out: Float32Array, at: number) {
  writePoint(pose.pos, pose.scale, out, at);
  pose.q.toArray(out, at + 4);
  pose.QA.toArray(out, at + 8);
  pose.QB.toArray(out, at + 12);
  pose.QC.toArray(out, at + 16);
  pose.qH.toArray(out, at + 20);
  writePoint(pose.headOff, pose.fold, out, at + 24);
  writePoint(pose.kneeL, pose.tailPitch, out, at + 28);
  writePoint(pose.footL, pose.tailSpread, out, at + 32);
  writePoint(pose.kneeR, pose.species, out, at + 36);
  writePoint(pose.footR, pose.seed, out, at + 40);
  writePoint(pose.pPos, pose.pScale, out, at + 44);
  pose.pQ.toArray(out, at + 48);
  pose.pQA.toArray(out, at + 52);
  pose.pQB.toArray(out, at + 56);
  pose.pQC.toArray(out, at + 60);
}

/**
 * A point needs three floats of its row, so the fourth carries a single number: `fold` travels
 * with `headOff` at `at + 27`.
 */
function writePoint(point: Vector3, extra: number, out: Float32Array, at: number) {
  point.toArray(out, at);
  out[at + 3] = extra;
}
