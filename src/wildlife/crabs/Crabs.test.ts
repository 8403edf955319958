/*
 * Tries the crabs on the real terrain, with the village, its colliders and the plants. That world
 * is built once and shared, while each test makes its own crabs on it. The tests go from the
 * placing of homes, over one step of a single ghost crab at chosen distances, to minutes of
 * simulated life round a moving camera.
 */
import { PerspectiveCamera, Scene, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { villageObstacles } from '../../placement/villageObstacles.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { scatterPlants } from '../../vegetation/scatter/scatterPlants.ts';
import { VegetationSite } from '../../vegetation/VegetationSite.ts';
import { Village } from '../../village/Village.ts';
import { CritterBatch } from '../critters/CritterBatch.ts';
import { createWildlifeViewer } from '../WildlifeViewer.ts';
import { Crabs } from './Crabs.ts';
import { GhostCrab } from './GhostCrab.ts';

const terrain = new TerrainData();
const colliders = new Colliders();
const village = new Village({ scene: new Scene(), terrain, colliders });
const records = scatterPlants(new VegetationSite(terrain, villageObstacles(village)));
const createCrabs = () => new Crabs({ terrain, colliders, village, vegetation: { records } });

test('the beach has its burrows and haunts, the same at every start', () => {
  const { burrows, homes } = createCrabs();
  expect(burrows.length).toBeGreaterThan(150);
  expect(homes).toHaveLength(60);
  // Holds because both draw from the same default seed, and no crab has moved in yet.
  expect(createCrabs().burrows).toEqual(burrows);
});

// At 1.5 m/s a crab is alert within 10 + 1.5 * 1.5 = 12.25 m and flees within 6.5 + 1.2 * 1.5 =
// 8.3 m; the distances lie just on either side of these.
test.each([
  ['somebody who comes', 12.35, 'walk', 'idle'],
  ['somebody who comes', 12.15, 'walk', 'freeze'],
  ['somebody who comes', 8.4, 'walk', 'freeze'],
  ['somebody who comes', 8.2, 'walk', 'flee'],
  ['a boat that comes', 1, 'boat', 'idle'],
] as const)('a ghost crab sees %s at %f m (%s): %s', (_who, distance, mode, state) => {
  const crabs = createCrabs();
  const crab = new GhostCrab(crabs.burrows[40], crabs);
  // The constructor may have hidden it or put it elsewhere by chance; five seconds on the timer
  // keep it from wandering off in the one step.
  Object.assign(crab, { state: 'idle', t: 5, out: 1, x: crab.home.x, z: crab.home.z });
  const viewer = { ...createWildlifeViewer(), x: crab.x + distance, y: crab.y, z: crab.z, speed: 1.5, mode };
  crab.update(1 / 60, viewer);
  expect(crab.state).toBe(state);
});

test('while somebody strolls along the beach for minutes, every crab keeps to dry, open ground', () => {
  const crabs = createCrabs();
  const batch = new CritterBatch();
  const camera = new PerspectiveCamera();
  const viewer = { ...createWildlifeViewer(), x: -120 };
  const feet = new Vector3();
  const states = new Set<string>();
  const strays: unknown[] = [];
  const dt = 1 / 30;
  // Four minutes, in each of which the viewer walks 37.5 m and then stands for 45 s.
  for (let frame = 0; frame < 240 / dt; frame++) {
    // Stops now and then, until they dare to come out.
    viewer.speed = (frame * dt) % 60 < 15 ? 2.5 : 0;
    viewer.x += viewer.speed * dt;
    viewer.z = -75;
    viewer.y = terrain.heightAt(viewer.x, viewer.z);
    camera.position.set(viewer.x, viewer.y + 1.6, viewer.z);
    batch.begin();
    crabs.update(dt, viewer, batch, camera);
    for (const crab of [...crabs.ghosts, ...crabs.hermits]) {
      states.add(crab.state);
      const y = terrain.heightAt(crab.x, crab.z);
      // A thinner body than the one ways are tried with, since a way is only tried at places up to
      // 0.25 m apart.
      const isInside = colliders.resolveCapsule(feet.set(crab.x, y, crab.z), 0.03, 0.05, 0);
      const isUnder = colliders.groundHeightAt(crab.x, crab.z, 100) > y;
      // Written as a negation so that a height of NaN counts as a stray too.
      if (!(y > 0.85) || isInside || isUnder) strays.push([crab.species, crab.state, crab.x, y, crab.z]);
      // A crab and its home must point at each other, also after it has fled to another burrow.
      if (crab.home.crab !== crab) strays.push(['homeless', crab]);
    }
  }
  expect(strays).toEqual([]);
  // Without these the run could pass with crabs that hardly did anything.
  for (const state of ['peek', 'freeze', 'flee', 'enter', 'dash', 'walk']) expect(states).toContain(state);
});
