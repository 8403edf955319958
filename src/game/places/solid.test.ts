/*
 * Walks a test player through the real terrain, village and places to check that solid things stop
 * it and open ways stay open. Everything is built once at the top and enters the same Colliders,
 * which each new walker then shares. The helpers turn local spots into world ones, measure how far
 * a straight walk gets and look for a way out of a tight corner. Building comes before any walk,
 * as an obstacle added later would be missed.
 */
import { Scene, Vector3 } from 'three';
import { afterAll, expect, test, vi } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { createTestPlayer } from '../../player/testPlayer.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { netRacks } from '../../village/layout/beachTables.ts';
import { marketStall, plaza } from '../../village/layout/buildings.ts';
import { houses } from '../../village/layout/houses.ts';
import { Village } from '../../village/Village.ts';
import { Campfire } from './Campfire.ts';
import { Chandlery } from './Chandlery.ts';
import { FishStand } from './FishStand.ts';
import { QuestBoard } from './QuestBoard.ts';
import { chandlerySite, fishStandSite } from './sites.ts';

// The stalls' files are still on their way.
vi.stubGlobal('__assetFile', () => new Promise(() => {}));
// The stub above is set at once and not in a hook, because the places are already built while the
// module loads.
afterAll(() => vi.unstubAllGlobals());

const terrain = new TerrainData();
const colliders = new Colliders();
const surroundings = { scene: new Scene(), terrain, colliders };
const village = new Village(surroundings);
for (const Place of [Chandlery, FishStand, QuestBoard, Campfire]) new Place(surroundings);

function walker() {
  return createTestPlayer({ ground: (x, z) => terrain.heightAt(x, z), colliders, water: () => 0 });
}

type Spot = readonly [x: number, z: number];

/** A place in the frame of something that is turned by `yaw`. */
function beside({ x, z, yaw }: { x: number; z: number; yaw: number }, [lx, lz]: Spot): Spot {
  // With a yaw of a quarter turn, the local spot [0, 1] lands one metre along world +x, and [1, 0]
  // one metre along -z.
  return [x + lx * Math.cos(yaw) + lz * Math.sin(yaw), z - lx * Math.sin(yaw) + lz * Math.cos(yaw)];
}

/** How far one comes who walks from one place straight toward another, as a share of the way. */
function progress([x0, z0]: Spot, [x1, z1]: Spot): number {
  const { player, place, hold } = walker();
  place(x0, player.groundAt(x0, z0, 20), z0);
  // The differences run from goal to start because a player with yaw 0 walks toward -z, while a
  // site with yaw 0 faces +z.
  player.yaw = Math.atan2(x0 - x1, z0 - z1);
  const length = Math.hypot(x1 - x0, z1 - z0);
  hold('KeyW', length / 2 + 1);
  const { x, z } = player.position;
  // Projects the walk onto the line, so sliding sideways along an obstacle doesn't count. On a way
  // of 2 m, getting 0.5 m along it gives 0.5 * 2 / 4 = 0.25.
  return ((x - x0) * (x1 - x0) + (z - z0) * (z1 - z0)) / length ** 2;
}

const houseNamed = (name: string) => houses.find(house => house.name === name) ?? houses[0];

test.each([
  { what: 'Marta', site: chandlerySite, from: [0.75, -0.75], to: [-0.75, -0.75] },
  { what: 'the posts of her sign', site: chandlerySite, from: [1.08, -2.9], to: [1.08, -0.9] },
  { what: 'the crates of the market stall', site: marketStall, from: [2.5, -0.5], to: [-0.1, -0.5] },
  { what: 'a bench on a porch', site: houseNamed('A'), from: [0.6, 2.95], to: [2.6, 2.95] },
  { what: 'nets hung up to dry', site: netRacks[0], from: [0.5, -1.6], to: [0.5, 1.6] },
  {
    what: 'the handrail of the stairs to a house on stilts',
    site: houseNamed('S1'),
    from: [0, 4.8],
    to: [2, 4.8],
  },
] as const)('nobody walks through $what', ({ site, from, to }) => {
  // The obstacle lies about midway, so a blocked walker stays under one half: for Marta, short of
  // local x = 0.
  expect(progress(beside(site, from), beside(site, to))).toBeLessThan(0.5);
});

test('whoever starts the game by walking straight on comes out onto the pier', () => {
  const { player, hold } = walker();
  hold('KeyW', 20);
  expect(player.position.z).toBeGreaterThan(WorldLayout.pier.zStart + 30);
  expect(player.position.y).toBeCloseTo(WorldLayout.pier.deckHeight, 1);
});

/** The farthest that one comes from a place in half a second, whichever way one tries. */
function wayOut({ player, hold }: ReturnType<typeof walker>): number {
  const here = player.position.clone();
  // Sixteen directions, 22.5 degrees apart, make a full circle. Each try starts from the same spot
  // at rest, or the speed of the last would add to it.
  const ways = Array.from({ length: 16 }, (_, k) => {
    player.position.copy(here);
    player.velocity.set(0, 0, 0);
    player.yaw = (k * Math.PI) / 8;
    hold('KeyW', 0.5);
    return player.position.distanceTo(here);
  });
  player.position.copy(here);
  return Math.max(...ways);
}

test('whoever strolls about pier, plaza, stalls and porches neither gets stuck nor falls far', () => {
  const random = seededRandom(11);
  const { x, zEnd } = WorldLayout.pier;
  const starts = [
    { x, z: zEnd - 3 },
    { x, z: -62 },
    plaza,
    chandlerySite,
    fishStandSite,
    ...village.buildings,
  ];
  for (const start of starts) {
    const stroll = walker();
    const { player, place, hold } = stroll;
    const free = new Vector3();
    // Draws spots 1 to 7 m from the start until a standing body touches nothing there. The check
    // gets a copy, so `free` stays as drawn.
    do {
      const [angle, distance] = [2 * Math.PI * random(), 1 + 6 * random()];
      free.set(start.x + Math.sin(angle) * distance, 0, start.z + Math.cos(angle) * distance);
      free.y = player.groundAt(free.x, free.z, 20);
    } while (colliders.resolveCapsule(free.clone(), 0.3, 1.75, 0.4));
    place(free.x, free.y, free.z);
    let stood = free.y;
    for (let leg = 0; leg < 40 && player.mode === 'walk'; leg++) {
      const from = player.position.clone();
      player.yaw = 2 * Math.PI * random();
      hold('KeyW', 0.5 + 1.5 * random(), () => {
        // In the air nothing is compared, so a drop counts from the last footing to the landing:
        // from 3.0 to 2.4 passes, a full metre fails. Stairs are fine, as `stood` follows each
        // step.
        if (!player.grounded) return;
        expect(stood - player.position.y, `falls at ${player.position.toArray()}`).toBeLessThan(1);
        stood = player.position.y;
      });
      // Having moved 10 cm is proof enough; the costly search in all directions is left for legs
      // that got nowhere.
      if (from.distanceTo(player.position) > 0.1) continue;
      expect(wayOut(stroll), `stuck at ${player.position.toArray()}`).toBeGreaterThan(0.4);
    }
  }
});
