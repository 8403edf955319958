/*
 * Turns crabs and burrows into records for drawing, shrunk to nothing toward the draw distance.
 * Writing a crab also changes it: its height, slope, orientation and fade are brought up to date,
 * and its place is kept as the previous one for the next call. So each crab should be written once
 * a frame; a second call would lose its motion and hasten its fade. Burrows stand still, and their
 * previous pose equals the present one.
 */
import { Quaternion, type Vector3Like } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import type { CritterInstanceRecord } from '../critters/CritterInstanceRecord.ts';
import { CritterKind } from '../critters/CritterKind.ts';
import { sinkToFeet } from '../critters/sinkToFeet.ts';
import { gradientAt } from '../gradientAt.ts';
import type { CrabGround } from './CrabGround.ts';
import type { CrabBurrow } from './CrabHomes.ts';
import type { GhostCrab } from './GhostCrab.ts';
import type { HermitCrab } from './HermitCrab.ts';
import { standOnSlope } from './standOnSlope.ts';

/** From the camera, in metres. */
export const DRAW_DISTANCE = 34;
const BURROW_FADE = 25.5;
/**
 * Full size up to here, then shrinking to 0 at the draw distance; halfway, at 29.24 m, a crab has
 * half its size.
 */
const CRAB_FADE = 24.48;
const BURROW_SIZE = 0.05;
/** Over the ground, whose mesh would else show in some holes (m). */
const BURROW_LIFT = 0.006;

/** Half the width over which the ground's slope is measured. */
const CRAB_SPAN = 0.15;
const BURROW_SPAN = 0.3;

/**
 * The record owns its two quaternions, and the writers copy into them, so one record can be filled
 * again for one animal after another.
 */
export function createCritterRecord(): CritterInstanceRecord {
  return {
    ...{ x: 0, y: 0, z: 0, scale: 0, q: new Quaternion() },
    ...{ species: CritterKind.GHOST, phase: 0, stride: 0, lift: 0, out: 1, eyes: 0, claws: 0, seed: 0 },
    ...{ px: 0, py: 0, pz: 0, pPhase: 0, pq: new Quaternion() },
  };
}

/** Fills the record with a crab as it stands now; false when it is too far to be seen. */
export function writeCrab(
  record: CritterInstanceRecord,
  crab: GhostCrab | HermitCrab,
  ground: CrabGround,
  camera: Readonly<Vector3Like>,
): boolean {
  // Counts calls, not seconds: a crab that begins at 0 takes about 20 to reach full size.
  crab.fade = Math.min(1, crab.fade + 0.05);
  const scale = crab.size * smoothstep(DRAW_DISTANCE, CRAB_FADE, distanceTo(camera, crab)) * crab.fade;
  if (scale <= 0) {
    // Its previous pose goes stale while it isn't drawn; the mark has it replaced on return, or
    // the crab would seem to leap in one frame.
    crab.fresh = true;
    return false;
  }
  crab.y = ground.heightAt(crab.x, crab.z);
  gradientAt(ground, crab.x, crab.z, CRAB_SPAN, crab.slope);
  // The sink is a share of the model's size and needs the scale to become metres. `crab.y` itself
  // stays at the ground.
  const y = crab.y - sinkToFeet(crab.species, crab.lift, crab.out) * scale;
  // Must come before the next line, which overwrites `q` in place.
  crab.pq.copy(crab.q);
  standOnSlope(crab.q, crab.bodyYaw, crab.slope);
  if (crab.fresh) {
    crab.fresh = false;
    crab.px = crab.x;
    crab.py = y;
    crab.pz = crab.z;
    crab.pq.copy(crab.q);
    crab.pPhase = crab.phase;
  }

  record.x = crab.x;
  record.y = y;
  record.z = crab.z;
  record.scale = scale;
  record.q.copy(crab.q);
  record.species = crab.species;
  record.phase = crab.phase;
  record.stride = crab.stride;
  record.lift = crab.lift;
  record.out = crab.out;
  record.eyes = crab.eyes;
  record.claws = crab.claws;
  record.seed = crab.seed;
  record.px = crab.px;
  record.py = crab.py;
  record.pz = crab.pz;
  record.pPhase = crab.pPhase;
  record.pq.copy(crab.pq);

  // Only after the record has taken the old values. The lowered `y` is kept, not `crab.y`, to
  // match what `record.y` holds.
  crab.px = crab.x;
  crab.py = y;
  crab.pz = crab.z;
  return true;
}

/** Fills the record with a burrow; false when it is too far to be seen. */
export function writeBurrow(
  record: CritterInstanceRecord,
  burrow: CrabBurrow,
  ground: CrabGround,
  camera: Readonly<Vector3Like>,
): boolean {
  const scale =
    BURROW_SIZE * burrow.size * smoothstep(DRAW_DISTANCE, BURROW_FADE, distanceTo(camera, burrow));
  if (scale <= 0) return false;
  const { x, y, z, yaw } = burrow;
  // Worked out when the burrow is first drawn and then kept, so a later change of the ground
  // wouldn't tilt it.
  burrow.q ??= standOnSlope(new Quaternion(), yaw, gradientAt(ground, x, z, BURROW_SPAN, { x: 0, z: 0 }));
  record.x = record.px = x;
  record.y = record.py = y + BURROW_LIFT;
  record.z = record.pz = z;
  record.scale = scale;
  record.q.copy(burrow.q);
  record.pq.copy(burrow.q);
  record.species = CritterKind.BURROW;
  record.phase = record.pPhase = 0;
  record.stride = record.lift = record.eyes = record.claws = 0;
  record.out = 1;
  record.seed = burrow.seed;
  return true;
}

function distanceTo(camera: Readonly<Vector3Like>, { x, y, z }: Readonly<Vector3Like>): number {
  return Math.hypot(camera.x - x, camera.y - y, camera.z - z);
}
