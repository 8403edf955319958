/*
 * Tests the places of the game on simple made-up ground: what washes up on the beach, the
 * campfire, the quest board and the fish vendor. The loader of asset files is replaced by a
 * promise that never settles, so the tests see the state before any model has arrived. Where a
 * test needs to know what blocks the way, it passes in its own Colliders and reads or walks
 * against them afterwards.
 */
import { Scene, Vector3 } from 'three';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { seededRandom } from '../../math/numbers.ts';
import { createTestPlayer } from '../../player/testPlayer.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { Campfire } from './Campfire.ts';
import { Chandlery } from './Chandlery.ts';
import { FishStand } from './FishStand.ts';
import { FORAGE_SPACING, Forage } from './Forage.ts';
import { QuestBoard } from './QuestBoard.ts';

/** A beach whose waterline lies near the northern end of where things are washed up. */
const terrain = { heightAt: (_x: number, z: number) => (-46 - z) * 0.25 };

// The stalls' files are still on their way.
beforeAll(() => vi.stubGlobal('__assetFile', () => new Promise(() => {})));
afterAll(() => vi.unstubAllGlobals());

test('the night washes things up on dry sand, and each is taken once', () => {
  const scene = new Scene();
  // A seeded source keeps the twenty days the same on each run, so a failure can be repeated.
  const forage = new Forage({ scene, terrain, material: sceneMaterial(), random: seededRandom(3) });
  for (let day = 0; day < 20; day++) {
    const { items } = forage;
    expect(items.length).toBeGreaterThanOrEqual(7);
    expect(items.length).toBeLessThanOrEqual(11);
    // Each item is compared with those before it, which covers each pair once. Dry means higher
    // than 0.2, on this slope any z below -46.8.
    items.forEach(({ position }, i) => {
      expect(terrain.heightAt(position.x, position.z)).toBeGreaterThan(0.2);
      for (const other of items.slice(0, i)) {
        const { x, z } = other.position;
        expect(Math.hypot(x - position.x, z - position.z)).toBeGreaterThanOrEqual(FORAGE_SPACING);
      }
    });
    forage.respawn();
  }
  const [item] = forage.items;
  // Three metres up is more than the 2.5 that isWithinReach allows, yet the item must still be
  // found: height doesn't count here.
  const above = item.position.clone().add(new Vector3(0.3, 3, 0));
  expect(forage.inRange(above)).toBe(item);
  expect(forage.take(item)).toEqual({ kind: item.kind, energy: item.energy, value: item.value });
  expect(forage.take(item)).toBeNull();
  expect(forage.group.children).toHaveLength(forage.items.length);
});

test('fire and board stand on the ground, block the way, and are used from nearby', () => {
  const colliders = new Colliders();
  const options = { scene: new Scene(), terrain, colliders };
  for (const [place, reach] of [
    [new Campfire(options), 3],
    [new QuestBoard(options), 2.4],
  ] as const) {
    const { position } = place;
    const from = (distance: number, up = 0) => position.clone().add(new Vector3(distance, up, 0));
    // Two points lie 1 cm to either side of the reach; the third is near enough sideways but 2.6 m
    // up, just past the limit of 2.5.
    expect([
      place.inRange(from(reach - 0.01)),
      place.inRange(from(reach + 0.01)),
      place.inRange(from(1, 2.6)),
    ]).toEqual([true, false, false]);
    const box = colliders.boxes.find(
      ({ center }) => Math.hypot(center.x - position.x, center.z - position.z) < 0.1,
    );
    // Without a box, `solid` is undefined and the bottom counts as Infinity, so both checks fail
    // instead of throwing.
    expect([box?.solid, (box?.bottom ?? Infinity) < position.y + 0.01]).toEqual([true, true]);
  }
});

test('the fire burns in sunshine too', () => {
  // This uniform is shared by the whole module and must be set before the update that is tested.
  sharedUniforms.night.value = 0;
  const fire = new Campfire({ scene: new Scene(), terrain, sceneCopy: new RenderTarget(1, 1) });
  fire.update(0.1);
  expect(fire.group.getObjectByName('Flames')?.visible).toBe(true);
});

test('nothing of the game stands between the start and the pier', () => {
  const colliders = new Colliders();
  const flat = { heightAt: () => 0 };
  const options = { scene: new Scene(), terrain: flat, colliders };
  for (const Place of [Campfire, QuestBoard, FishStand, Chandlery]) new Place(options);
  const { player, hold } = createTestPlayer({ ground: flat.heightAt, colliders });
  hold('KeyW', 5);
  expect(player.position.z).toBeGreaterThan(WorldLayout.pier.zStart);
});

test('Joe stands behind his counter and turns to who comes near, but not all the way', () => {
  // He is there before his stall has loaded.
  vi.stubGlobal('__assetFile', () => new Promise(() => {}));
  const { vendor, group } = new FishStand({ scene: new Scene(), terrain });
  // The vendor eases toward an angle, so about eighty steps of 0.1 s let him settle. He keeps his
  // turn between calls.
  const turnTo = (x: number, z: number) => {
    const customer = group.localToWorld(new Vector3(x, 0, z));
    for (let t = 0; t < 8; t += 0.1) vendor.update(0.1, customer);
    return vendor.figure.rotation.y;
  };
  expect(turnTo(0.2, 3)).toBeCloseTo(0, 0);
  // The turn stops at 1.1 and the sway adds up to 0.05 either way, hence the bounds 1 and -1.2. At
  // 20 m he is past the looking distance of 8 and faces forward again, but for the sway.
  expect(turnTo(4, 0)).toBeGreaterThan(1);
  expect(turnTo(-4, -3)).toBeGreaterThan(-1.2);
  expect(Math.abs(turnTo(-20, 0))).toBeLessThan(0.1);
  expect(vendor.inRange(group.localToWorld(new Vector3(0.2, 0, 3)))).toBe(true);
});
