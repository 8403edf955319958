/*
 * Builds the whole village on real terrain and checks the result from outside: collider tags,
 * lights, names, meshes, and whether a simulated player can get about. The tests share one
 * village, built when the module loads, and its colliders and terrain. The walking tests drive a
 * test player over both, so they fail when a change to the layout blocks a way.
 */
import { Scene, type TypedArray } from 'three';
import { expect, test } from 'vitest';
import { createTestPlayer } from '../player/testPlayer.ts';
import { Colliders } from '../terrain/Colliders.ts';
import { TerrainData } from '../terrain/TerrainData.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { houses } from './layout/houses.ts';
import { Village } from './Village.ts';

const terrain = new TerrainData();
/**
 * Copied before the first build, because building levels pads into these heights; `build` puts
 * them back so that each village starts from the same ground.
 */
const wildHeights = terrain.heights.slice();

function build() {
  terrain.heights.set(wildHeights);
  return new Village({ scene: new Scene(), terrain, colliders: new Colliders() });
}

const village = build();
const { colliders } = village;

test('the harbour has what players, birds and boats look for', () => {
  const count = (tag: string) =>
    [...colliders.boxes, ...colliders.cylinders].filter(collider => collider.tag === tag).length;
  const tags = ['pile', 'pierCap', 'pierRail', 'ladder'].map(tag => `${count(tag)} ${tag}`);
  expect(tags).toEqual(['80 pile', '35 pierCap', '66 pierRail', '8 ladder']);
  // Rounding to six decimals and turning back into numbers keeps floating-point noise out of the
  // exact comparison.
  expect(village.sign.position.toArray().map(value => +value.toFixed(6))).toEqual([55, 4.93, -63.63]);
  for (const [x, z] of [
    [55, 0],
    [55, 36.5],
    [49, 36.5],
  ]) {
    expect(colliders.groundHeightAt(x, z, 3)).toBeCloseTo(2.3);
  }
});

test('lights follow the lanterns that swing', () => {
  expect(village.lanterns).toHaveLength(11);
  const positions = village.getLightSources().map(({ position }) => position);
  // `toContain` compares by identity: a light has to hold the very vector that the swing moves, as
  // a copy with equal numbers would stay behind.
  for (const { live } of village.lanterns) expect(positions).toContain(live);
});

test('nobody walks into a lamp on the boardwalks', () => {
  const lamps = village.lights.filter(({ kind }) => kind === 'pathLight');
  expect(lamps.length).toBeGreaterThan(3);
  for (const { samples, width } of [village.path, ...village.sidePaths]) {
    for (const { position } of lamps) {
      // Measured to the nearest sample of the path's middle line, hence half the width in the
      // check below.
      const away = Math.min(...samples.map(({ p }) => Math.hypot(p.x - position.x, p.z - position.z)));
      expect(away).toBeGreaterThan(width / 2 + 0.1);
    }
  }
});

test('buildings and cleared ground are told in their order', () => {
  const names = village.buildings.map(({ name }) => name).join(' ');
  expect(names).toBe('A B C D E F G H I J K L M N S1 S2 S3 shed1 shed2 shed3 shed4');
  const kinds = village.footprints.map(({ kind }) => kind);
  expect(kinds).toEqual(['plaza', ...Array(23).fill('building'), ...Array(8).fill('prop')]);
});

test('two starts build the same village', () => {
  const again = build();
  for (const [i, { geometry }] of village.meshes.entries()) {
    for (const [name, { array }] of Object.entries(geometry.attributes)) {
      const { array: other } = again.meshes[i].geometry.attributes[name];
      // Comparing bytes allows no tolerance at all: a single draw taken in another order is enough
      // to fail here if it moves a vertex.
      expect(Buffer.compare(bytesOf(other), bytesOf(array))).toBe(0);
    }
  }
});

/**
 * Limits the view to the attribute's own stretch, since its buffer may hold more than this array.
 */
function bytesOf({ buffer, byteOffset, byteLength }: TypedArray) {
  return Buffer.from(buffer as ArrayBuffer, byteOffset, byteLength);
}

test('each part of the map draws its own triangles once, and casts their shadows once', () => {
  const trianglesOf = (wanted: (name: string) => boolean) => {
    const meshes = village.meshes.filter(({ name }) => wanted(name));
    // Counts indices, three to a triangle, which is why the sums can be held against `index.count`
    // directly.
    return meshes.reduce((sum, { geometry }) => sum + geometry.drawRange.count, 0);
  };
  const { index } = village.meshes[0].geometry;
  const isShadow = (name: string) => name === 'village_shadows';
  expect(trianglesOf(isShadow)).toBe(index?.count);
  expect(trianglesOf(name => !isShadow(name) && !/fabric|nets/.test(name))).toBe(index?.count);
  for (const { name, castShadow, geometry } of village.meshes) {
    expect(castShadow).toBe(isShadow(name));
    if (isShadow(name)) expect(geometry.boundingSphere?.radius).toBeLessThan(60);
  }
});

/** Walks through the points, and fails where the way is blocked. */
function walk(points: readonly (readonly [x: number, z: number])[]) {
  const game = createTestPlayer({ ground: (x, z) => terrain.heightAt(x, z), colliders, water: () => 0 });
  const { player } = game;
  const [[x0, z0], ...way] = points;
  game.place(x0, player.groundAt(x0, z0, 20), z0);
  for (const [x, z] of way) {
    const distance = () => Math.hypot(x - player.position.x, z - player.position.z);
    // Seconds allowed for this leg: 10 m get 7, so a player slower than about 2 m/s on a long leg
    // counts as stuck.
    const patience = distance() / 2 + 2;
    for (let time = 0; distance() > 0.2; time += 0.05) {
      if (time > patience) throw new Error(`stuck at ${player.position.toArray()} on the way to ${x}, ${z}`);
      // At yaw 0 the player faces towards negative z, so the angle is taken from the target back
      // to the player. It is set anew for each step of 0.05 s, which corrects any sliding along
      // obstacles.
      player.yaw = Math.atan2(player.position.x - x, player.position.z - z);
      game.hold('KeyW', 0.05);
    }
  }
  return player;
}

test('the boardwalk leads from the plaza past the start to the head of the pier', () => {
  const { samples } = village.path;
  const way = samples.filter((_, i) => i % 10 === 5).map(({ p }) => [p.x, p.z] as const);
  const { x, z } = WorldLayout.start.position;
  expect(Math.min(...way.map(([wx, wz]) => Math.hypot(wx - x, wz - z)))).toBeLessThan(1.5);
  // The path's samples run from the pier's steps to the plaza, so they are reversed to begin at
  // the plaza.
  const player = walk([...way.reverse(), [55, -60], [55, 37]]);
  expect(player.position.y).toBeCloseTo(2.3);
});

test.each(houses.map(house => [house.name, house] as const))(
  'stairs lead to the door of house %s',
  (name, house) => {
    const { x, z, yaw, d, porch, doorX = 0 } = house;
    // Turns the house's own coordinates into those of the world: with a yaw of a quarter turn, a
    // point 1 m in front lies at x + 1.
    const place = (lx: number, lz: number) =>
      [x + lx * Math.cos(yaw) + lz * Math.sin(yaw), z - lx * Math.sin(yaw) + lz * Math.cos(yaw)] as const;
    const front = d / 2 + (porch?.depth ?? 1);
    // From 3 m before the porch, or before a depth of 1 m where there is none, to 0.6 m short of
    // the front wall.
    const player = walk([place(doorX, front + 3), place(doorX, d / 2 + 0.6)]);
    const floor = village.buildings.find(building => building.name === name)?.floorY;
    expect(Math.abs(player.position.y - (floor ?? 0))).toBeLessThan(0.25);
  },
);

test('a swimmer climbs the ladder onto the pier', () => {
  const game = createTestPlayer({ ground: (x, z) => terrain.heightAt(x, z), colliders, water: () => 0 });
  game.place(62.9, -1.2, 35.1);
  game.hold('Space', 6);
  expect(game.player.mode).toBe('walk');
  expect(game.player.position.y).toBeCloseTo(2.3);
  // Starting at 62.9, the swimmer must have moved inwards, not just up.
  expect(game.player.position.x).toBeLessThan(62);
});
