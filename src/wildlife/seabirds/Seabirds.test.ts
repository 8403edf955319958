/*
 * Runs the whole flock in a simulated bay and checks its start, its states, its smooth motion and
 * its reactions to people, boat and night. The terrain, colliders, village and boat are shared by
 * the tests, while each test of the flock creates its own birds. Time passes only through live,
 * here in fixed steps, so no test waits for a clock. What a test changes on the shared objects has
 * to be put back.
 */
import { Quaternion, Scene, Vector3 } from 'three';
import { afterEach, expect, test } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { Village } from '../../village/Village.ts';
import { createWildlifeViewer } from '../WildlifeViewer.ts';
import { PerchingBird } from './PerchingBird.ts';
import type { Seabird } from './populate.ts';
import { Seabirds } from './Seabirds.ts';
import { SquadPath } from './SquadPath.ts';

const STEP = 1 / 20;

const terrain = new TerrainData();
const colliders = new Colliders();
/**
 * The village gets the same colliders that createBay hands to the birds, so it has to be built
 * before any bay.
 */
const village = new Village({ scene: new Scene(), terrain, colliders });
/**
 * The waves stand still, so the height a bird met can be asked for again after the step.
 */
const waves = { height: (_bird: object, x: number, z: number) => 0.3 * Math.sin(0.2 * x + 0.3 * z) };
const boat = {
  position: new Vector3(64.5, 0.2, 36.5),
  quaternion: new Quaternion(),
  driven: false,
  speed: 0,
  // With a yaw of 0, toWorld need only add the position; a turned boat would need more.
  getYaw: () => 0,
  toWorld: (local: Vector3, out: Vector3) => out.copy(local).add(boat.position),
};

function createBay() {
  return new Seabirds({
    terrain,
    colliders,
    village,
    water: waves,
    boat,
    boatModel: { dimensions: { houseRoofHeight: 2.7 } },
  });
}

/**
 * The watcher sees each bird after every step, so it also catches faults that last a single step:
 * 600 s are about 12000 looks at each.
 */
function live(bay: Seabirds, seconds: number, watch?: (bird: Seabird) => void) {
  for (let time = 0; time < seconds; time += STEP) {
    bay.live(STEP, bay.lastViewer);
    if (watch) bay.agents.forEach(watch);
  }
}

// The boat's position isn't reset here; a test that moves it puts it back.
afterEach(() => {
  sharedUniforms.night.value = 0;
  boat.driven = false;
});

test('the same 33 birds live in the bay at every start', () => {
  const { agents } = createBay();
  // First letters in order: 15 gulls, 4 terns, 9 pelicans and 5 frigatebirds make 33.
  const kinds = agents.map(({ kind }) => kind[0]).join('');
  expect(kinds).toBe(`${'g'.repeat(15)}tttt${'p'.repeat(9)}fffff`);
  expect(agents.map(({ id }) => id)).toEqual([...agents.keys()]);
  const places = ({ agents: birds }: Seabirds) => birds.map(({ f: { x, y, z } }) => [x, y, z]);
  // Compared before any time has passed, so this covers the random draws of the setup alone.
  expect(places(createBay())).toEqual(places({ agents } as Seabirds));
});

test('they do all that seabirds do, and meet neither ground nor walls', () => {
  const bay = createBay();
  const seen = new Set<string>();
  const faults = new Set<string>();
  const at = new Vector3();
  const withoutHouses = new Colliders();
  // Birds that land or take off touch rails and roofs by nature, so these are left out for them;
  // all other obstacles still count.
  withoutHouses.boxes.push(...colliders.boxes.filter(({ tag }) => tag !== 'house' && tag !== 'pierRail'));
  withoutHouses.cylinders.push(...colliders.cylinders);
  live(bay, 600, bird => {
    const { kind, state, f, visible } = bird;
    seen.add(`${kind} ${state}`);
    if (!visible) return;
    at.copy(f.P.pos);
    // Written down now, because perchPosition reuses the vector below.
    const where = `${kind} ${state} near ${at.toArray().map(Math.round)}`;
    if (state === 'perched' && bird instanceof PerchingBird) {
      const perch = bird.perch && bay.perchPosition(bird.perch, at);
      // The standing height is given at scale 1, so it is scaled before it is taken off the body's
      // height.
      const feet = f.P.pos.y - bird.standing * f.P.scale;
      if (!perch || Math.abs(feet - perch.y) > 0.01) faults.add(`${where} doesn't stand`);
      return;
    }
    // Negated rather than turned round, so that a NaN height counts as a fault too.
    if (!(at.y > terrain.heightAt(at.x, at.z))) faults.add(`${where} in the ground`);
    // A pelican goes under where it plunges, and comes up at once.
    const depth = state === 'float' && bird.t < 1 ? 1 : 0.4;
    if (at.y < waves.height(bird, at.x, at.z) - depth) faults.add(`${where} in the sea`);
    // Perches belong to rails and roofs.
    const shapes = state === 'land' || state === 'takeoff' ? withoutHouses : colliders;
    if (shapes.resolveCapsule(at, 0.05, 0.05, 0)) faults.add(`${where} in a wall`);
  });
  expect([...faults]).toEqual([]);
  // An exact list: a new state has to be added in alphabetical order, and each one must occur
  // within the 600 s.
  expect([...seen].sort()).toEqual([
    'frigate soar',
    ...['approach', 'circle', 'fly', 'land', 'perched', 'takeoff'].map(state => `gull ${state}`),
    ...['approach', 'dive', 'float', 'forage', 'land', 'line', 'perched', 'takeoff', 'watertakeoff'].map(
      state => `pelican ${state}`,
    ),
    ...['dive', 'hover', 'patrol', 'under'].map(state => `tern ${state}`),
  ]);
});

test('none stops dead, jumps or snaps round, whatever it begins', () => {
  const bay = createBay();
  const last = new Map<Seabird, { pos: Vector3; speed?: Vector3; q: Quaternion; bill: number }>();
  const faults = new Set<string>();
  const dt = 1 / 60;
  for (let time = 0; time < 240; time += dt) {
    bay.live(dt, null);
    for (const bird of bay.agents) {
      const { pos, q } = bird.f.P;
      const before = last.get(bird);
      // A speed takes two frames and a change of speed three, so the first frames of a bird are
      // not judged.
      const speed = before && pos.clone().sub(before.pos).divideScalar(dt);
      // The water catches a pelican that plunges, and hides a tern.
      if (!bird.visible || (bird.state === 'float' && bird.t < 1)) {
        // Forgotten, so that its return isn't measured against where it vanished.
        last.delete(bird);
        continue;
      }
      const where = `${bird.kind} ${bird.state}`;
      // The limits hold per frame of 1/60 s: 4.5 m/s, and below 0.45 rad, about 26 degrees.
      if (before?.speed && speed && speed.distanceTo(before.speed) > 4.5) faults.add(`${where} jerks`);
      if (before && q.angleTo(before.q) > 0.45) faults.add(`${where} snaps`);
      // The sine of the pitch, which rolling doesn't change; from level flight 0.12 is about 7
      // degrees.
      const bill = new Vector3(0, 0, 1).applyQuaternion(q).y;
      if (before && Math.abs(bill - before.bill) > 0.12) faults.add(`${where} nods`);
      last.set(bird, { pos: pos.clone(), speed, q: q.clone(), bill });
    }
  }
  expect([...faults]).toEqual([]);
});

test('a boat in their way is no tunnel', () => {
  const bay = createBay();
  const { x, y, z } = boat.position;
  boat.position.set(20, 0.2, 17);
  let passes = 0;
  live(bay, 240, ({ state, visible, f: { P: pose } }) => {
    // The boat bears a perch herself, so birds that use one may come close.
    if (!visible || ['perched', 'land', 'takeoff'].includes(state)) return;
    if (Math.hypot(pose.pos.x - boat.position.x, pose.pos.z - boat.position.z) > 4) return;
    passes++;
    // The perch on her roof lies at 0.2 + 2.7 = 2.9 m, so 3 m is just above it.
    expect(pose.pos.y, state).toBeGreaterThan(3);
  });
  boat.position.set(x, y, z);
  // Without a single pass the check above would never have run.
  expect(passes).toBeGreaterThan(0);
});

test('gulls leave the rail when somebody comes, and keep away', () => {
  const bay = createBay();
  live(bay, 1);
  const gull = bay.agents.find(bird => bird instanceof PerchingBird && bird.perch?.kind === 'rail');
  if (!gull) throw new Error('there is a gull on the rail');
  const { x, y, z } = gull.f.P.pos;
  // 7.5 m is just outside a gull's shyness of 7 m, and the 6 m below are inside it.
  const viewer = { ...createWildlifeViewer(), x, y: y - 1, z: z + 7.5 };
  bay.lastViewer = viewer;
  live(bay, 1);
  expect(gull.state).toBe('perched');
  viewer.z = z + 6;
  // Longer than the strongest nerves, 0.15 + 0.07 * 4 = 0.43 s, yet short enough to find it still
  // taking off.
  live(bay, 0.6);
  expect(gull.state).toBe('takeoff');
  live(bay, 60, bird => {
    const { kind, state, f } = bird;
    if (kind === 'gull' && state === 'perched') {
      expect(Math.hypot(f.x - viewer.x, f.z - viewer.z)).toBeGreaterThan(6);
    }
  });
});

test('at night all gulls sleep; on the boat, until somebody takes the helm', () => {
  const bay = createBay();
  sharedUniforms.night.value = 1;
  live(bay, 180);
  const gulls = bay.agents.filter(({ kind }) => kind === 'gull');
  // In the dark their time on the perch hardly runs down, so whoever has landed stays.
  expect(gulls.map(({ state }) => state)).toEqual(Array(15).fill('perched'));
  const perch = bay.perches.find(({ kind }) => kind === 'boat');
  const sailor = perch?.bird;
  if (!sailor) throw new Error('there is a gull on the boat');
  // Her speed stays 0: taking the helm must be enough to disturb the gull.
  boat.driven = true;
  live(bay, 0.6);
  expect([sailor.state, perch.bird]).toEqual(['takeoff', null]);
});

test("the pelicans' line clears the beach and the pier", () => {
  const path = new SquadPath();
  expect(path.length).toBeCloseTo(836, 0);
  const at = new Vector3();
  let highest = 0;
  for (let s = 0; s < path.length; s++) {
    path.at(s, at);
    // Measured from the ground or from sea level at 0, whichever is higher.
    expect(at.y - Math.max(0, terrain.heightAt(at.x, at.z))).toBeGreaterThan(1);
    if (Math.abs(at.x - WorldLayout.pier.x) < 2 && at.z < 40) highest = Math.max(highest, at.y);
  }
  // To within 0.05 m, the highest point of the line in a strip 2 m to either side of the pier's
  // axis.
  expect(highest).toBeCloseTo(6.8, 1);
});
