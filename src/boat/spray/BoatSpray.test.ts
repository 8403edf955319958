/*
 * Checks when and where the boat throws water, by running it against a recorder instead of real
 * particles. `sprayingBoat` joins a test boat to that recorder; a test calls `update` from within
 * `run` and then reads `thrown`, which holds the requests of the last update alone.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { SprayKind } from '../../shore/spray/sprayKinds.ts';
import { createTestBoat, type TestSea } from '../testBoat.ts';
import { BoatSpray } from './BoatSpray.ts';

const DT = 1 / 60;

/** A boat whose spray is written down. */
function sprayingBoat(sea?: TestSea) {
  const test = createTestBoat({ sea });
  const thrown: { from: Vector3; velocity: Vector3; count: number; kind: SprayKind }[] = [];
  let requests = 0;
  const spray = {
    // Counts the requests of the current update, which `BoatSpray` compares with its limit before
    // it emits.
    get nReq() {
      return requests;
    },
    setBody() {},
    setBodyShape() {},
    emit(from: Vector3, velocity: Vector3, count: number, _size: number, kind: SprayKind) {
      requests++;
      // Copies are needed, since the caller reuses its vectors for the next request.
      thrown.push({ from: from.clone(), velocity: velocity.clone(), count, kind });
    },
  };
  const boatSpray = new BoatSpray({ boat: test.boat, spray });
  return {
    ...test,
    boatSpray,
    thrown,
    update() {
      requests = 0;
      // Emptied in place, so the array handed out above stays the same one.
      thrown.length = 0;
      boatSpray.update(DT);
    },
  };
}

test('the outline follows the hull and the wheelhouse', () => {
  const { boat, boatSpray } = sprayingBoat();
  const { shape, contacts } = boatSpray;
  const { zAft, zBow, wlEnd } = boat.model.lines;
  expect(shape).toMatchObject({ zAft, zStem: zBow, wlStem: wlEnd });
  expect(shape.wlHalfBeam).toBeCloseTo(1.219, 2);
  expect(shape.boxMax.y).toBeGreaterThan(2);
  expect(contacts.map(({ side }) => side)).toEqual([1, 1, 1, -1, -1, -1]);
  for (const { side, a, b, mid } of contacts) {
    expect(a.z).toBeGreaterThan(b.z);
    expect(mid.x * side).toBeGreaterThan(0);
  }
});

test('at rest on calm water nothing flies', () => {
  const boat = sprayingBoat();
  boat.run(3, () => boat.update());
  expect(boat.thrown).toEqual([]);
});

test('running, the bow throws water outward on both sides, and the propeller astern', () => {
  const boat = sprayingBoat();
  boat.boat.driven = true;
  boat.boat.throttle = 1;
  const forward = new Vector3();
  const sides = new Set<number>();
  let count = 0;
  let washed = 0;
  boat.run(8, () => {
    boat.update();
    boat.boat.forward(forward);
    let frame = 0;
    for (const drop of boat.thrown) {
      const place = boat.boat.body.toLocal(drop.from.sub(boat.boat.position), new Vector3());
      const flight = boat.boat.body.toLocal(drop.velocity, new Vector3());
      // Behind z = -3 the drops count as the propeller's wash; they may move forward over the
      // ground, but slower than the boat.
      if (place.z < -3) {
        washed += drop.count;
        expect(flight.z).toBeLessThan(boat.boat.speed);
      } else if (boat.boat.speed > 5) {
        sides.add(Math.sign(place.x));
        expect(flight.x * place.x).toBeGreaterThan(0);
        if (drop.kind === SprayKind.DROPLET) frame += drop.count;
      }
    }
    count += frame;
    // The budget allows 150 / 1.3 ≈ 115 drops a frame, and six contacts can each add less than one
    // from their carried remainders, which stays below 122.
    expect(frame).toBeLessThan(125);
  });
  expect([...sides].sort()).toEqual([-1, 1]);
  expect(count).toBeGreaterThan(300);
  expect(washed).toBeGreaterThan(20);
});

test('a bow that falls into a wave is heard once', () => {
  // A wall of water, 1.2 m high, that comes toward the bow.
  const boat = sprayingBoat((_x, z, time) => [1.2 / (1 + Math.exp(-2 * (z - 60 + 4 * time))), 0, 0]);
  // The middle of the wall above lies at z = 60 - 4 · time, so it has come to 40 at time 5.
  const slams: number[] = [];
  boat.boat.onSlam = strength => slams.push(strength);
  boat.boat.driven = true;
  boat.boat.throttle = 1;
  boat.run(8, () => boat.update());
  expect(slams).toHaveLength(1);
  expect(slams[0]).toBeGreaterThan(0);
});
