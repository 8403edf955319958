import { Vector3 } from 'three';
import type { BirdPose } from './BirdPose.ts';
import { setYawPitchRoll } from './poseBody.ts';

const hip = new Vector3();
const target = new Vector3();
const direction = new Vector3();
const bend = new Vector3();

/** Reaches with a leg from its hip for a point, as far as it can; the knee bends backwards. */
export function solveLegIK(
  knee: Vector3,
  foot: Vector3,
  from: Readonly<Vector3>,
  to: Readonly<Vector3>,
  tibia: number,
  tarsus: number,
) {
  direction.subVectors(to, from);
  const reach = Math.min(direction.length(), (tibia + tarsus) * 0.999);
  direction.setLength(reach);
  foot.addVectors(from, direction);
  const p = Math.max(reach, 1e-6);
  direction.divideScalar(p);
  const along = (tibia * tibia - tarsus * tarsus + reach * reach) / (2 * p);
  const out = Math.sqrt(Math.max(0, tibia * tibia - along * along));
  bend.set(0, 0, -1).addScaledVector(direction, direction.z).normalize();
  knee.copy(from).addScaledVector(direction, along).addScaledVector(bend, out);
}

/** Legs in the air: `down` lowers them from 0, hidden in the plumage, to 1, ready to land. */
export function poseFlightLegs(pose: BirdPose, down = 0) {
  const { legs } = pose.sp;
  const [x, y, z] = legs.hip;
  if (down <= 0.001) {
    pose.kneeL.set(x, y, z);
    pose.footL.set(x, y, z);
    pose.kneeR.set(-x, y, z);
    pose.footR.set(-x, y, z);
    return;
  }
  const reach = (legs.tibia + legs.tarsus) * (0.55 + 0.4 * down);
  const footZ = z + reach * (0.35 * down - 0.4 * (1 - down));
  for (let side = 1; side >= -1; side -= 2) {
    reachFor(pose, side, y - 0.85 * reach, footZ);
  }
}

/**
 * Stands or walks on the ground at a point, the body so high above it (at scale 1). A positive pitch lifts the
 * bill. The feet step with `phase`, a `stride` apart, each lifted by `lift` at the top of its step.
 */
export function poseStandingBird(
  pose: BirdPose,
  x: number,
  y: number,
  z: number,
  yaw: number,
  pitch: number,
  height: number,
  phase = 0,
  stride = 0,
  lift = 0,
) {
  const { legs } = pose.sp;
  pose.pos.set(x, y + height * pose.scale, z);
  setYawPitchRoll(pose.q, yaw, pitch);
  const c = Math.cos(pitch);
  const s = Math.sin(pitch);
  const neutral = legs.hip[2] * c + 0.25 * legs.tarsus * s;
  for (let side = 1; side >= -1; side -= 2) {
    const step = side > 0 ? phase : phase + Math.PI;
    const forward = neutral + Math.sin(step) * stride * 0.5;
    const up = -height + Math.max(0, Math.cos(step)) * lift;
    reachFor(pose, side, up * c - forward * s, up * s + forward * c);
  }
}

/** Puts a foot down in the body's frame: the left one for side 1, the right one for −1. */
function reachFor(pose: BirdPose, side: number, y: number, z: number) {
  const { legs } = pose.sp;
  hip.set(side * legs.hip[0], legs.hip[1], legs.hip[2]);
  target.set(side * 0.9 * legs.hip[0], y, z);
  const knee = side > 0 ? pose.kneeL : pose.kneeR;
  const foot = side > 0 ? pose.footL : pose.footR;
  solveLegIK(knee, foot, hip, target, legs.tibia, legs.tarsus);
}
