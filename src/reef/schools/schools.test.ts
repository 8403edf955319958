/*
 * Runs the whole simulation in small made-up seas and checks what can be measured from outside:
 * homes, positions, the size of schools, company for the whale, and what `listFish` lists. The
 * seas are plain height functions, so that the expected depths are known. One of them, `settled`,
 * is shared: the first test reads it as it was built, and the test of the slow frame changes it,
 * so a new test that needs untouched fish should build its own.
 */
import { PerspectiveCamera, Quaternion, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { RECORD_FLOATS } from '../../render/batch/InstanceBatch.ts';
import { type FishBatch, listFish } from './listFish.ts';
import { Leap, SchoolFish } from './SchoolFish.ts';
import { SchoolGroup } from './SchoolGroup.ts';
import { SchoolSimulation } from './SchoolSimulation.ts';
import { schoolSpecies } from './schoolTable.ts';

/** Wherever a species looks for a home, some stripe of this sea suits it. */
const stripes = [3, 5, 8, 13];
/**
 * Stripes are 6 m wide along x. Adding 4 before the second remainder keeps the index from 0 to 3
 * for negative x too: -87 lies in stripe -15, whose remainder -3 becomes 1, a depth of 5 m.
 */
const manyDepths = { heightAt: (x: number) => -stripes[((Math.floor(x / 6) % 4) + 4) % 4] };

/** A bay that falls from the beach to the drop-off, with ripples. */
const bay = {
  heightAt: (x: number, z: number) => -2.5 - 0.09 * (z + 40) + 0.4 * Math.sin(x / 5) * Math.cos(z / 7),
};

/**
 * The four anchors stand in the middle of neighbouring stripes, one at each depth.
 */
const reef = {
  floorHeightAt: manyDepths.heightAt,
  anchors: [-93, -87, -81, -75].map(x => [x, 58] as const),
};
const settled = new SchoolSimulation({ terrain: manyDepths, reef });

test('every group finds a home in a sea that has all depths', () => {
  expect([settled.groups.length, settled.fish.count]).toEqual([63, 2066]);
  // The plan lists 36 groups with 687 fish before the bait, so its 900 fish run from 687 to 687 +
  // 900 - 1 = 1586.
  const bait = settled.groups[36];
  expect([bait.name, bait.offset, bait.offset + bait.count - 1]).toEqual(['bait', 687, 1586]);
  for (const { name, species, offset, count } of settled.groups) {
    const sizes = settled.fish.size.subarray(offset, offset + count);
    const [least, most] = species.length;
    expect([Math.min(...sizes) >= least - 1e-6, Math.max(...sizes) <= most + 1e-6], name).toEqual([
      true,
      true,
    ]);
  }
});

test('fish live the same lives at every start, and stay in the water', () => {
  const seas = [new SchoolSimulation({ terrain: bay }), new SchoolSimulation({ terrain: bay })];
  for (let frame = 0; frame < 600; frame++) for (const sea of seas) sea.swim(0.1);
  const [{ fish, groups }, twin] = seas;
  expect(twin.fish.pos).toEqual(fish.pos);
  expect(groups.length).toBeGreaterThan(40);
  const strays: unknown[] = [];
  for (const { name, species, offset, count } of groups) {
    // These are planned without a home in the sea, and no whale swims here for them to follow.
    if (species.mode === 'escort' || species.mode === 'remora') continue;
    for (let k = offset; k < offset + count; k++) {
      const [x, y, z] = fish.pos.subarray(3 * k);
      // Only a leaping fish may be above its ceiling; the small margin allows for positions kept
      // as 32-bit floats.
      const isInWater = y >= bay.heightAt(x, z) && (y <= species.ceiling + 1e-5 || fish.leap[k] > 0);
      if (!isInWater) strays.push([name, x, y, z, bay.heightAt(x, z)]);
    }
  }
  expect(strays).toEqual([]);
});

test('fish rise over coral heads, and never hop', () => {
  const heads = {
    // Each head is a sudden step of 0.8 m, so a fish set straight on top of it would rise far more
    // than the 0.1 m allowed in a frame.
    floorHeightAt: (x: number, z: number) => bay.heightAt(x, z) + (Math.sin(x) * Math.sin(z) > 0.8 ? 0.8 : 0),
    anchors: [],
  };
  const sea = new SchoolSimulation({ terrain: bay, reef: heads });
  const { pos, prev, leap } = sea.fish;
  let highest = 0;
  for (let frame = 0; frame < 900; frame++) {
    sea.swim(1 / 30);
    for (let k = 0; k < leap.length; k++) {
      if (leap[k] === Leap.NONE) highest = Math.max(highest, pos[3 * k + 1] - prev[3 * k + 1]);
    }
  }
  expect(highest).toBeLessThan(0.1);
});

test('a large school parts before a diver, closes up again, and no fish swims inside another', () => {
  const sea = new SchoolSimulation({ terrain: bay });
  const school = sea.groups.find(({ name }) => name === 'silverside');
  if (!school) throw new Error('there are silversides');
  const { center, offset, count } = school;
  const eye = new Vector3();
  const swim = (seconds: number, distance: number) => {
    for (let frame = 0; frame < 30 * seconds; frame++) {
      // Measured from the centre anew in each frame, so the diver keeps up with the school as it
      // moves.
      sea.swim(1 / 30, eye.set(center.x + distance, center.y, center.z));
    }
  };
  swim(60, 40);
  const calm = school.radius;
  swim(10, 1);
  expect(school.radius).toBeGreaterThan(calm + 1);
  swim(60, 40);
  expect(school.radius).toBeLessThan(calm + 1);

  const places = Array.from({ length: count }, (_, i) =>
    new Vector3().fromArray(sea.fish.pos, 3 * (offset + i)),
  );
  const gaps = places.map(place =>
    Math.min(...places.map(other => (other === place ? Infinity : other.distanceTo(place)))),
  );
  gaps.sort((a, b) => a - b);
  expect(gaps[0]).toBeGreaterThan(0.5 * school.species.length[0]);
  // Nor do they keep ranks as a crystal's atoms do.
  expect(gaps[Math.floor(0.9 * count)]).toBeGreaterThan(1.4 * gaps[Math.floor(0.1 * count)]);
});

test('a slow frame falls in three steps', () => {
  const { fish, groups } = settled;
  const mullet = groups.find(({ name }) => name === 'mullet');
  if (!mullet) throw new Error('there are mullets');
  const k = mullet.offset;
  fish.leap[k] = 2;
  fish.pos[3 * k + 1] = 5;
  fish.vel[3 * k + 1] = 0;
  settled.swim(0.1);
  // Three steps of 1/30 s, each adding to the speed before it moves the fish: the falls are 1, 2
  // and 3 times 9.81 / 900, about 0.065 m together.
  expect(fish.pos[3 * k + 1]).toBeCloseTo(5 - (9.81 * (1 + 2 + 3)) / 900, 5);
});

test('bait closes up into a ball before a diver', () => {
  const sea = new SchoolSimulation({ terrain: bay });
  const bait = sea.groups.find(({ name }) => name === 'bait');
  if (!bait) throw new Error('there is bait');
  const far = new Vector3(bait.center.x + 45, -3, bait.center.z);
  const swim = (seconds: number, eye: () => Vector3) => {
    for (let frame = 0; frame < 30 * seconds; frame++) sea.swim(1 / 30, eye());
    return bait.radius;
  };
  // With the jacks' centres far away, it is the diver's distance that differs between the two
  // swims.
  for (const group of sea.groups) if (group.name === 'jack') group.center.set(1e4, 0, 1e4);
  const calm = swim(20, () => far);
  const ball = swim(10, () => new Vector3(bait.center.x + 5, bait.center.y, bait.center.z));
  expect(ball).toBeLessThan(0.85 * calm);
  expect(bait.ball).toBeGreaterThan(0.9);
});

test('the whale has company as long as it is near', () => {
  const position = new Vector3(100, -8, 300);
  const whale = {
    ready: true,
    zHead: 6,
    dz: 0.3,
    rest: Array.from({ length: 40 }, (_, i) => ({ y: 0.1 * i, z: 6 - 0.3 * i })),
    manifest: { notchZ: -6 },
    rot: [new Quaternion()],
    meshes: [],
    brain: { state: 'cruise', water: 0, position, velocity: new Vector3(0, 0, 1) },
    toWorld: (point: Vector3, out: Vector3) => out.copy(point).add(position),
  };
  const sea = new SchoolSimulation({ terrain: bay });
  const pilots = sea.groups.find(({ name }) => name === 'pilot');
  const eye = new Vector3(100, -5, 280);
  sea.swim(1 / 60, eye);
  expect(pilots?.active).toBe(false);
  sea.whale = whale;
  for (let frame = 0; frame < 300; frame++) {
    // One metre per second, as the whale's velocity says.
    position.z += 1 / 60;
    sea.swim(1 / 60, eye);
  }
  expect(pilots?.center.distanceTo(position)).toBeLessThan(9);
  // The whale has reached z = 305, so this eye is 105 m away, beyond the 85 m within which its
  // company swims.
  sea.swim(1 / 60, new Vector3(100, -5, 200));
  expect(pilots?.active).toBe(false);
});

test.each([
  ['large', 370, [['add', 0]]],
  [
    'between two levels',
    340,
    [
      ['out', 0, 0.62],
      ['in', 1, 0.62],
    ],
  ],
  ['smaller', 300, [['add', 1]]],
  ['tiny', 10, [['add', 3]]],
  ['not to be seen', 1, []],
])('a fish %s on the screen is drawn as it should be', (_, pixels, expected) => {
  // The limits are 320, 80 and 22 pixels, each with a band of 15 percent above it: 370 lies just
  // over 368 and gets level 0 alone, while 1 is below the smallest size of 1.2.
  expect(drawFish(5, pixels)).toEqual(expected);
});

test('fish fade out at the end of the view', () => {
  // The fade runs from 40.5 to 45.2 m, so about half is left here; 30 pixels lie between 22 and
  // 80, hence kind 2.
  expect(drawFish(42.75, 30)).toEqual([['in', 2, expect.closeTo(0.51, 1)]]);
  expect(drawFish(46, 30)).toEqual([]);
});

/** Lists one fish at a distance (m) that is so many pixels long. */
function drawFish(distance: number, pixels: number) {
  const fish = new SchoolFish(1);
  const zone = { x: 0, z: -distance, r: 1, band: [0, 9] } as const;
  const species = schoolSpecies.grunt;
  const group = new SchoolGroup({ name: 'grunt', species, count: 1, offset: 0, zone, random: () => 0.5 });
  group.active = true;
  fish.pos.set([0, 0, -distance]);
  fish.head.set([0, 0, 1]);
  fish.size[0] = 0.2;
  const listed: unknown[] = [];
  const batch: FishBatch = {
    data: new Float32Array(RECORD_FLOATS),
    begin() {},
    add: kind => listed.push(['add', kind]),
    addFade: (kind, _id, fade, outgoing) => {
      listed.push([outgoing ? 'out' : 'in', kind, Math.round(100 * fade) / 100]);
    },
    commit() {},
    upload() {},
  };
  const camera = new PerspectiveCamera(90, 1, 0.1, 100);
  // Solves the size formula of `listFish` for the height. At a field of view of 90 degrees the
  // projection's factor is 1, so 340 pixels at 5 m need a picture 17000 pixels high.
  const height = (2 * pixels * distance) / 0.2;
  listFish({ fish, groups: [group] }, batch, new Map([['grunt', 0]]), { camera, height, dt: 1 / 60 });
  return listed;
}
