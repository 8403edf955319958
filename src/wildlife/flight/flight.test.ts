/*
 * Flies birds with a fixed random seed and poses others directly, then checks the results against
 * physics and geometry. The flight tests go through `steer`, which moves the bird, and `animate`,
 * which turns that state into a pose. The rest call the leg and wing functions alone and measure
 * lengths, positions and directions.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { BirdKind } from '../birds/BirdKind.ts';
import { birdSpeciesTable } from '../birds/birdSpeciesTable.ts';
import { standHeight } from '../birds/standHeight.ts';
import { BirdFlight, FlapMode } from './BirdFlight.ts';
import { BirdPose } from './BirdPose.ts';
import { poseStandingBird, solveLegIK } from './poseLegs.ts';
import { setWingPose } from './poseWings.ts';

const DT = 1 / 60;

function createFlight(species: BirdKind) {
  const bird = new BirdFlight(species, 0.5, seededRandom(3));
  bird.place(0, 20, 0, 0);
  return bird;
}

test('a gull turns as tightly as its steepest bank lets it', () => {
  const gull = createFlight(BirdKind.GULL);
  gull.bank = gull.cfg.maxBank;
  const { yaw } = gull;
  // The target lies a quarter turn aside, so the wanted rate of about 1.2 · 1.57 is cut to the
  // limit: 9.81 · tan(0.85) / 10.5 ≈ 1.0635 rad/s. The bank starts at its maximum because rolling
  // into it would take longer than this one step.
  gull.steer(0.001, 1000, 20, -1, 10.5);
  expect((gull.yaw - yaw) / 0.001).toBeCloseTo(1.0635, 2);
});

test('a bird comes to where it wants to go, and rests its wings on the way down', () => {
  const gull = createFlight(BirdKind.GULL);
  let nearest = Number.POSITIVE_INFINITY;
  for (let time = 0; time < 30; time += DT) {
    gull.steer(DT, -90, 5, -60, 10.5, FlapMode.GLIDE);
    gull.animate(DT);
    // Only the closest pass counts: at full bank the gull's circle has a radius of 10.5 / 1.0635 ≈
    // 9.9 m, so it cannot stay on the point.
    nearest = Math.min(nearest, Math.hypot(gull.x + 90, gull.z + 60));
  }
  expect(nearest).toBeLessThan(12);
  expect(gull.y).toBeCloseTo(5, 0);
  expect([gull.flap, gull.phase]).toEqual([expect.closeTo(0, 2), expect.closeTo(Math.PI / 2, 5)]);
});

test('a pose remembers the last one', () => {
  const tern = createFlight(BirdKind.TERN);
  tern.animate(DT);
  const { pos, QC } = tern.P;
  // Clones are needed, as the next `animate` overwrites these same objects.
  const before = [pos.clone(), QC.clone()];
  tern.steer(DT, 0, 25, 50, 9, FlapMode.POWER);
  tern.animate(DT);
  expect([tern.P.pPos, tern.P.pQC]).toEqual(before);
  expect(pos.z).toBeGreaterThan(before[0].z);
});

test('a leg reaches its point, its knee behind it, or as far as it is long', () => {
  const knee = new Vector3();
  const foot = new Vector3();
  const hip = new Vector3(0, 1, 0);
  solveLegIK(knee, foot, hip, new Vector3(0, 0.1, 0), 0.5, 0.6);
  expect(foot.y).toBeCloseTo(0.1);
  expect(knee.distanceTo(hip)).toBeCloseTo(0.5);
  expect(knee.distanceTo(foot)).toBeCloseTo(0.6);
  // With the foot 0.9 below the hip, the knee sits 0.39 along the leg and 0.31 behind it.
  expect(knee.z).toBeLessThan(-0.1);
  solveLegIK(knee, foot, hip, new Vector3(0, -5, 0), 0.5, 0.6);
  expect(foot.distanceTo(hip)).toBeCloseTo(1.1 * 0.999);
});

test('whatever its size and stance, a standing bird has its feet on the ground', () => {
  const foot = new Vector3();
  for (const [species, shape] of birdSpeciesTable.entries()) {
    const pose = new BirdPose(species as BirdKind, 0);
    pose.scale = 1.08;
    poseStandingBird(pose, 3, 2, -4, 1.2, 0.24, standHeight(shape));
    for (const local of [pose.footL, pose.footR]) {
      // From the body's frame to the world: scale first, then turn, then move.
      foot.copy(local).multiplyScalar(pose.scale).applyQuaternion(pose.q).add(pose.pos);
      expect(foot.y).toBeCloseTo(2, 3);
    }
  }
});

test('each part of the wing takes the turns of those before it', () => {
  const pose = new BirdPose(BirdKind.GULL, 0);
  setWingPose(pose, Math.PI / 2, 0, 0, Math.PI / 2, 0, 0);
  const along = (q: BirdPose['q']) => new Vector3(1, 0, 0).applyQuaternion(q).toArray();
  expect(along(pose.QA)).toEqual([expect.closeTo(0), expect.closeTo(1), expect.closeTo(0)]);
  // The wrist turns +x to −z within the raised wing; applied before the forearm's frame, it would
  // leave the hand pointing up.
  expect(along(pose.QC)).toEqual([expect.closeTo(0), expect.closeTo(0), expect.closeTo(-1)]);
});
