/*
 * Lays out one row for each species: a bird perched on a rail at one end, then six birds held in
 * different states of flight. `place` creates them all once and hands back an `update` that
 * refills the one shared `BirdBatch` in each frame. Flyers are moved on by `dt` there, while
 * perched birds are posed afresh from constants. Both kinds of pose must be written between
 * `begin` and `commit`.
 */
import { BoxGeometry, type Vector3 } from 'three';
import { seededRandom } from '../../math/numbers.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';
import { BirdFlight } from '../flight/BirdFlight.ts';
import { snapshotPose } from '../flight/BirdPose.ts';
import { setHeadPose } from '../flight/poseBody.ts';
import { poseStandingBird } from '../flight/poseLegs.ts';
import { setWingPose } from '../flight/poseWings.ts';
import { BirdBatch } from './BirdBatch.ts';
import { BirdKind } from './BirdKind.ts';
import { standHeight } from './standHeight.ts';

/** Height of each row, and the way from bird to bird in it. */
const ROWS = [
  { kind: BirdKind.SANDERLING, y: 0, step: 0.45 },
  { kind: BirdKind.GULL, y: 0.8, step: 1.2 },
  { kind: BirdKind.TERN, y: 1.9, step: 1.4 },
  { kind: BirdKind.PELICAN, y: 3.3, step: 2.3 },
  { kind: BirdKind.FRIGATE, y: 5.3, step: 2.5 },
];

/** From left to right, after the bird that is perched. */
const FLIGHTS: readonly Partial<BirdFlight>[] = [
  // Taking off.
  { flapWant: 1.25, extraPitch: 0.35, gamma: 0.3, legs: 0.6 },
  { flapWant: 1 },
  // Gliding, banking and landing.
  {},
  { bank: 0.7 },
  { flapWant: 0.15, flare: 1, legs: 1 },
  { fold: 0.5 },
];

/** Each species perched, taking off, flying, gliding, banking, landing and folding its wings. */
export default {
  size: 9,
  lookAt: [0, 3.2, 0],
  place({ scene, spot }) {
    const batch = new BirdBatch();
    scene.add(batch.mesh);
    const flyers: BirdFlight[] = [];
    const perched: (() => void)[] = [];
    for (const { kind, y, step } of ROWS) {
      const rail = new SceneMesh(new BoxGeometry(0.5 * step, 0.06, 0.09), sceneMaterial({ color: 0x9a8a74 }));
      // Place 3 is the middle of the row, so seven birds reach equally far to both sides. With the
      // gull's step of 1.2, place 0 lies 3.6 toward −x and 1.44 toward +z, and place 6 lies
      // opposite.
      const placeAt = (k: number) =>
        [spot.x + step * (k - 3), spot.y + y, spot.z - 0.4 * step * (k - 3)] as const;
      // Half of the rail's thickness of 0.06, so that its top, not its middle, lies at the height
      // of the row.
      rail.position.set(...placeAt(0)).y -= 0.03;
      rail.castShadow = true;
      scene.add(rail);
      for (const [k, held] of FLIGHTS.entries()) flyers.push(flyer(kind, k, placeAt(k + 1), held));
      // The rail was lowered, so the row's own height is put back for the feet. The clone keeps
      // `setY` from lifting the rail itself.
      perched.push(perch(kind, rail.position.clone().setY(spot.y + y), batch));
    }
    return {
      update(dt) {
        batch.begin();
        for (const bird of flyers) {
          bird.animate(dt);
          batch.write(bird.P);
        }
        for (const show of perched) show();
        batch.commit();
      },
    };
  },
} satisfies Stand;

function flyer(
  kind: BirdKind,
  k: number,
  [x, y, z]: readonly [number, number, number],
  held: Partial<BirdFlight>,
): BirdFlight {
  // The shares run from 1/12 to 11/12 in steps of 1/6. The seed depends on the place alone, so
  // birds in the same column of different rows share it.
  const bird = new BirdFlight(kind, (k + 0.5) / FLIGHTS.length, seededRandom(7 * k));
  bird.place(x, y + 0.35 * bird.sp.length, z, 0);
  // Only the fields named in `held` are replaced; an empty entry leaves the bird as the
  // constructor and `place` set it up.
  Object.assign(bird, held);
  // Until it holds itself as it would after a while.
  for (let i = 0; i < 40; i++) bird.animate(0.1);
  // Has to come after the steps above, since it reads the `flap` they end with. Birds that beat
  // their wings then start 0.4 apart from place to place, and the others keep their phase.
  bird.phase = bird.flap > 0.3 ? 0.4 * k : bird.phase;
  return bird;
}

/** As on the pier's rail. */
function perch(kind: BirdKind, { x, y, z }: Vector3, batch: BirdBatch) {
  // The flight serves only to supply a pose and is not animated. The returned function keeps that
  // pose and writes to it in each frame.
  const { P: pose } = new BirdFlight(kind, 0.2, seededRandom(kind));
  const { length } = pose.sp;
  const isPelican = kind === BirdKind.PELICAN;
  return () => {
    snapshotPose(pose);
    // A pelican stands a little lower: its 0.22392 becomes about 0.206.
    const height = standHeight(pose.sp) * (isPelican ? 0.92 : 1);
    poseStandingBird(pose, x, y, z, 0.5, isPelican ? 0.12 : 0.24, height);
    pose.fold = 1;
    setWingPose(pose, 0.2, 0, 0.1, 0.5, 0.6, 0.1);
    if (isPelican) setHeadPose(pose, 0, 0.6, 0, -0.02 * length, -0.04 * length);
    else setHeadPose(pose, 0, -0.12, 0, 0.03 * length, 0.01 * length);
    pose.tailPitch = 0.12;
    pose.tailSpread = 0.9;
    batch.write(pose);
  };
}
