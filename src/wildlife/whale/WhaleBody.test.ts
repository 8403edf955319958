/*
 * Builds a whale body on a test manifest, lets its brain swim at 30 frames a second, and measures
 * the spine and the joint arrays after each pose. The body refills its arrays in place, so a test
 * takes hold of them once and finds the new values there after a frame.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { testManifest } from './testWhale.ts';
import { WhaleBody } from './WhaleBody.ts';

class TestBody extends WhaleBody {
  constructor() {
    super({});
    // The rig comes first: it creates the joints that the pose turns and places.
    this._setupRig(testManifest);
    this._pose();
  }
  live(seconds: number, watch: () => void) {
    for (let frame = 0; frame < 30 * seconds; frame++) {
      this.brain.update(1 / 30);
      this._pose();
      watch();
    }
  }
}

test('the spine has its measures', () => {
  const { zHead, dz, rootIndex, rest } = new TestBody();
  expect(zHead).toBeCloseTo(5.95, 9);
  expect(dz).toBeCloseTo(0.40641, 5);
  // 5.95 / 0.40641 is 14.64, which rounds to joint 15.
  expect(rootIndex).toBe(15);
  expect(rest[39].z).toBeCloseTo(-9.9, 9);
  expect([rest[0].y, rest[39].y]).toEqual([0.5, -0.4]);
});

test('in every pose of a lap the spine keeps its length, and its points lie where the joints are', () => {
  const body = new TestBody();
  const { rest, pos, whaleRot } = body;
  const at = new Vector3();
  let stretch = 0;
  let gap = 0;
  let jump = -1;
  let bend = 0;
  body.live(240, () => {
    for (let k = 0; k < rest.length; k++) {
      body.toWorld(at.set(0, rest[k].y, rest[k].z), at);
      // The last joint is the worst case: toWorld stops at 38.999, a thousandth of a joint short
      // of it, and so misses by about 0.4 mm.
      gap = Math.max(gap, at.distanceTo(pos[k]));
      if (k === 0) continue;
      const length = Math.hypot(rest[k].y - rest[k - 1].y, rest[k].z - rest[k - 1].z);
      stretch = Math.max(stretch, Math.abs(pos[k].distanceTo(pos[k - 1]) - length));
      let cosine = 0;
      for (let i = 0; i < 4; i++) cosine += whaleRot[4 * k + i] * whaleRot[4 * k - 4 + i];
      jump = Math.max(jump, -cosine);
    }
    bend = Math.max(bend, body.rot[0].angleTo(body.rot[39]));
  });
  expect(stretch).toBeLessThan(1e-6);
  expect(gap).toBeLessThan(1e-3);
  expect(jump).toBeLessThan(0);
  expect(bend).toBeGreaterThan(0.5);
});

test('the first frame shows no motion, and each later one knows the pose before it', () => {
  const body = new TestBody();
  const { whalePos, whaleRot, whaleFlip } = body;
  const halves = (list: Float32Array) => [list.slice(0, list.length / 2), list.slice(list.length / 2)];
  for (const list of [whalePos, whaleRot, whaleFlip]) {
    const [now, before] = halves(list);
    expect(before).toEqual(now);
  }
  const [last] = halves(whalePos);
  body.live(0.1, () => {});
  expect(halves(whalePos)[1]).not.toEqual(last);
  const [current] = halves(whalePos);
  // Exactly one frame, so that the second half holds what was current just before it.
  body.live(1 / 30, () => {});
  expect(halves(whalePos)[1]).toEqual(current);
});
