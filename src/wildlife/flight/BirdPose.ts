import { Quaternion, Vector3 } from 'three';
import type { BirdKind } from '../birds/BirdKind.ts';
import { birdSpeciesTable } from '../birds/birdSpeciesTable.ts';

/**
 * How a bird holds itself in this frame and, for motion vectors, in the last one. Its own frame has +z forward,
 * +y up and +x to its left; the right wing mirrors the left one.
 */
export class BirdPose {
  readonly sp: (typeof birdSpeciesTable)[number];
  /** World position of the body's origin. */
  readonly pos = new Vector3();
  scale = 1;
  readonly q = new Quaternion();
  /** Upper arm, forearm and hand; each holds the turns of those before it. */
  readonly QA = new Quaternion();
  readonly QB = new Quaternion();
  readonly QC = new Quaternion();
  readonly qH = new Quaternion();
  readonly headOff = new Vector3();
  /** From 0, spread, to 1, the wings laid against the body. */
  fold = 0;
  readonly kneeL = new Vector3();
  readonly footL = new Vector3();
  readonly kneeR = new Vector3();
  readonly footR = new Vector3();
  /** Positive lowers the tip. */
  tailPitch = 0;
  tailSpread = 1;

  readonly pPos = new Vector3();
  pScale = 1;
  readonly pQ = new Quaternion();
  readonly pQA = new Quaternion();
  readonly pQB = new Quaternion();
  readonly pQC = new Quaternion();

  /** Put somewhere anew, and not posed since. */
  fresh = true;

  /** `seed`, from 0 to 1, tells this bird's plumage from the others'. */
  constructor(
    readonly species: BirdKind,
    readonly seed: number,
  ) {
    this.sp = birdSpeciesTable[species];
  }
}

/** Keeps the pose as last frame's. Whoever poses a bird calls this first. */
export function snapshotPose(pose: BirdPose) {
  pose.pPos.copy(pose.pos);
  pose.pScale = pose.scale;
  pose.pQ.copy(pose.q);
  pose.pQA.copy(pose.QA);
  pose.pQB.copy(pose.QB);
  pose.pQC.copy(pose.QC);
  pose.fresh = false;
}
