/*
 * Builds props into real kits and checks the geometry that comes out, not the calls that made it.
 * One table drives a shared check of size and of the way the faces look; the tests after it pin
 * what a box can't show, such as returned places, frames, colliders and random draws. Vertices are
 * read back from the kit's batches through one helper, and random props get a freshly seeded
 * stream, so no test depends on the order in which they run.
 */
import { Box3, Vector3 } from 'three';
import { describe, expect, it, vi } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { type BatchName, MeshKit } from '../../render/kit/MeshKit.ts';
import { poseMatrix } from '../../render/kit/poseMatrix.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { addRowboat } from '../boats/addRowboat.ts';
import { addWreckRibs } from '../boats/addWreckRibs.ts';
import { hullSection } from '../boats/hull.ts';
import { slopeUnderBoat } from '../boats/slopeUnderBoat.ts';
import { PropStamper } from '../PropStamper.ts';
import { RandomStream } from '../RandomStream.ts';
import { addCleaningTable } from './addCleaningTable.ts';
import { addClothesline } from './addClothesline.ts';
import { addDryingRack } from './addDryingRack.ts';
import { addFence } from './addFence.ts';
import { addFlagpole } from './addFlagpole.ts';
import { addNetRack } from './addNetRack.ts';
import { addWaterTank } from './addWaterTank.ts';
import { addBuoy, addBuoyString } from './buoys.ts';
import type { FishKit } from './fishDisplay.ts';
import { addBench, addBucket, addOar, addWoodpile } from './furniture.ts';
import { addHangLoop, addHook } from './hangers.ts';
import { addLampPost, addLantern, addPathLight, addWallLantern } from './lamps.ts';
import { addBollard, addCleat, addLifeRing, addMooringLoop, addRopeCoil, addTyreFender } from './mooring.ts';

const { red, white } = propPalette;
/**
 * A new stream with the same seed on each call, so that a prop's shape doesn't depend on what was
 * built before it.
 */
const stream = () => new RandomStream(seededRandom(7));

/**
 * Copies a batch's flat position channel into vectors, three numbers to a vertex. Indexes into the
 * result are therefore vertex numbers, the same ones that the batch's triangles use.
 */
function positions(kit: MeshKit, name: BatchName): Vector3[] {
  const { view } = kit.batch(name).channels.position;
  return Array.from({ length: view.length / 3 }, (_, k) => new Vector3().fromArray(view, k * 3));
}

/** Each with the box that it should fill: [least x, y, z], [greatest x, y, z]. */
const props: [string, (kit: MeshKit) => void, number[], number[]][] = [
  ['lantern', kit => addLantern(kit, 0, 0, 0), [-0.125, -0.395, -0.11], [0.125, 0, 0.11]],
  ['wall lantern', kit => addWallLantern(kit, 0, 0, 0), [-0.09, -0.25, 0], [0.09, 0.08, 0.28]],
  ['lamp post', kit => addLampPost(kit, 0, 0, 0, 0), [-0.13, 0, -0.09], [0.13, 3.26, 0.71]],
  ['path light', kit => addPathLight(kit, 0, 0, 0), [-0.1, 0, -0.1], [0.1, 1.39, 0.1]],
  ['bollard', kit => addBollard(kit, 0, 0, 0), [-0.21, 0, -0.2], [0.21, 0.5, 0.2]],
  ['cleat', kit => addCleat(kit, 0, 0, 0), [-0.2, 0, -0.05], [0.2, 0.13, 0.05]],
  ['mooring loop', kit => addMooringLoop(kit, 0, 0, 0, 0.2, [0, -1, 2]), [-0.22, -1, -0.22], [0.22, 0.06, 2]],
  ['tyre fender', kit => addTyreFender(kit, 0, 1, 0), [-0.07, -0.07, -0.37], [0.22, 1.04, 0.37]],
  ['rope coil', kit => addRopeCoil(kit, 0, 0, 0), [-0.34, 0, -0.33], [0.58, 0.08, 0.33]],
  ['life ring', kit => addLifeRing(kit, 0, 0, 0), [-0.36, -0.36, -0.06], [0.36, 0.36, 0.06]],
  ['bench', kit => addBench(kit, 0, 0, 0), [-0.8, 0, -0.31], [0.8, 0.91, 0.2]],
  ['bucket', kit => addBucket(kit, 0, 0, 0), [-0.146, 0, -0.142], [0.146, 0.437, 0.142]],
  ['cleaning table', kit => addCleaningTable(kit, 0, 0, 0), [-0.68, 0, -0.33], [0.68, 0.95, 0.32]],
  ['oar', kit => addOar(kit, [0, 0, 0], [0, 0, 2]), [-0.07, -0.025, 0], [0.07, 0.025, 2]],
  ['woodpile', kit => addWoodpile(kit, 0, 0, 0, 0, stream()), [-0.59, 0, -0.25], [0.47, 0.55, 0.3]],
  ['pot buoy', kit => addBuoy(kit, 0, 0, 0, red, white), [-0.125, 0, -0.125], [0.125, 0.37, 0.125]],
  ['spar buoy', kit => addBuoy(kit, 0, 0, 0, red, white, 1), [-0.09, -0.12, -0.09], [0.09, 0.88, 0.09]],
  [
    'buoys on a line',
    kit => addBuoyString(kit, [0, 0, 0], [2, 0, 0], 4, stream()),
    [0, -0.6, -0.13],
    [2, 0.01, 0.13],
  ],
  ['loop', kit => addHangLoop(kit, [0, 0.2, 0], [0, 0, 0]), [-0.02, -0.01, -0.02], [0.02, 0.2, 0.02]],
  ['rowboat', kit => addRowboat(kit, 0, 0, 0), [-0.7, -0.03, -1.97], [0.7, 0.76, 2.09]],
  ['wreck', kit => addWreckRibs(kit, 0, 0, 0, 0, stream()), [-1.33, -0.1, -3.76], [1.33, 1.42, 3.8]],
  ['net rack', kit => addNetRack(kit, 0, 0, 0, 0), [-1.8, -0.4, -0.38], [1.8, 2.04, 0.38]],
  ['drying rack', kit => addDryingRack(kit, 0, 0, 0, 0), [-1.45, -0.22, -0.75], [1.45, 2.06, 0.75]],
  [
    'picket fence',
    kit =>
      addFence(
        kit,
        [
          [0, 0],
          [0, 3],
        ],
        () => 0,
      ),
    [-0.05, -0.13, -0.05],
    [0.05, 0.97, 3.05],
  ],
  ['water tank', kit => addWaterTank(kit, 0, 0, 0), [-0.76, -0.4, -0.79], [0.84, 3.22, 0.79]],
  ['flagpole', kit => addFlagpole(kit, 0, 0, 0), [-0.06, -0.3, -0.06], [1.3, 5.09, 0.06]],
  [
    'washing',
    kit => addClothesline(kit, [0, 2, 0], [4, 2, 0], stream(), [red]),
    [0, 1.2, -0.02],
    [4, 2, 0.02],
  ],
  ['barrel', kit => new PropStamper(kit).add('barrel', 0, 0, 0), [-0.29, 0, -0.29], [0.29, 0.88, 0.29]],
  ['crate', kit => new PropStamper(kit).add('crate', 0, 0, 0), [-0.311, 0, -0.211], [0.311, 0.4, 0.211]],
  ['trap', kit => new PropStamper(kit).add('trap', 0, 0, 0), [-0.45, 0, -0.27], [0.45, 0.44, 0.27]],
];

// Each row gets an empty kit, so the box holds that prop alone, over all the batches it drew into.
it.each(props)('%s: fills its place, and its faces look out of it', (_, build, least, greatest) => {
  const kit = new MeshKit();
  build(kit);
  const box = new Box3();
  for (const [name, { channels, indices }] of kit.batches) {
    const points = positions(kit, name);
    for (const point of points) box.expandByPoint(point);
    // Skips only the test of the faces: the points of these batches have already widened the box.
    if (name === 'net' || name === 'cloth' || name === 'flag') continue; // Both sides show.
    for (let k = 0; k < indices.length; k += 3) {
      const [a, b, c] = [0, 1, 2].map(i => indices.at(k + i));
      // The cross product of two edges points to the side from which the corners run
      // counter-clockwise. It is compared with the sum of the corners' normals, so winding and
      // shading have to agree.
      const face = points[b].clone().sub(points[a]).cross(points[c].clone().sub(points[a]));
      const sum = new Vector3();
      for (const corner of [a, b, c]) sum.add(new Vector3().fromArray(channels.normal.view, corner * 3));
      // The small tolerance lets faces without area pass. The length is tested in the negative so
      // that a NaN normal fails too, as do normals that cancel each other out.
      if (face.dot(sum) < -1e-9 || !(sum.lengthSq() > 0.1))
        expect.fail(`${name}: face ${k / 3} looks inward`);
    }
  }
  const corners = [...box.min.toArray(), ...box.max.toArray()];
  // Six distances, one for each side of the box. The largest must stay below 3 cm, so a prop that
  // is too small fails just like one that is too big.
  const off = [...least, ...greatest].map((expected, k) => Math.abs(expected - corners[k]));
  expect(Math.max(...off), `${corners}`).toBeLessThan(0.03);
});

describe('PropStamper', () => {
  it('gives every copy other wear, in the order of the calls', () => {
    const kit = new MeshKit();
    const stamper = new PropStamper(kit);
    const shifts = Array.from({ length: 4 }, () => {
      // The channel's length before the stamp is the index of the new copy's first value, which is
      // read back after it.
      const from = kit.batch('wood').channels.vdata.length;
      stamper.add('barrel', 0, 0, 0);
      return kit.batch('wood').channels.vdata.at(from) - 0.3;
    });
    // Each shift is the one before plus 4.3262, wrapped at 7: 5.754 + 4.3262 = 10.0802, which
    // leaves 3.0802. A change in the order of the calls would therefore swap the wear of the
    // copies.
    for (const [k, shift] of [5.754, 3.0802, 0.4065, 4.7327].entries())
      expect(shifts[k]).toBeCloseTo(shift, 3);
    expect(stamper.counts).toEqual({ barrel: 4, crate: 0, trap: 0 });
  });

  it('stands at places in the kit, whatever frame a builder has pushed', () => {
    const kit = new MeshKit();
    // Left pushed on purpose: with this frame applied, the crate would land beyond x = 100 instead
    // of near 5.
    kit.pushAt(100, 0, 0, 1);
    new PropStamper(kit).add('crate', 5, 0, 0);
    // The crate reaches 0.311 from its middle, so its far side is at 5 + 0.311.
    expect(Math.max(...positions(kit, 'wood').map(point => point.x))).toBeCloseTo(5.311, 3);
  });
});

it('tells where a lantern shines and where a hook holds its fish', () => {
  const kit = new MeshKit();
  const light = addLantern(kit, 1, 3, 2, 0.5, 0.75);
  // The glass has its middle 0.255 below the hanging point at full size. At a scale of 0.75 that
  // is 0.19125, which gives a height of 2.80875.
  expect(light.toArray()).toEqual([1, expect.closeTo(3 - 0.255 * 0.75), 2]);
  // Read before the hook is added, because the lantern has already put vertices into the same
  // batch. Divided by 3, it is the number of the hook's first vertex.
  const { length } = kit.batch('hard').channels.position;
  // The eye's radius is 0.06 + 0.012, and the fish hangs 0.12 below the eye: 0.072 + 0.12 = 0.192.
  expect(addHook(kit, 0, 1, 0, 0.06)).toBeCloseTo(1 - 0.192);
  // The eye closes around the rail, above and below it, and the shank begins where it ends.
  const eye = positions(kit, 'hard').slice(length / 3, length / 3 + 45);
  // The eye is drawn first, and its 4 by 8 segments make 5 * 9 = 45 vertices. Its outer edge lies
  // 0.072 + 0.0045 = 0.0765 from the rail's middle, so it must pass 0.07 both above and below.
  expect(Math.max(...eye.map(point => point.y))).toBeGreaterThan(1.07);
  expect(Math.min(...eye.map(point => point.y))).toBeLessThan(0.93);
});

it('turns a rowboat over onto the raised ends of its gunwales', () => {
  // The lowest sheer among 101 sections from one end of the hull to the other.
  const sheer = Math.min(
    ...Array.from({ length: 101 }, (_, k) => hullSection(k / 100, 4.1, 1.38, 0.52).sheer),
  );
  expect(0.52 + 0.035 - sheer).toBeCloseTo(0.0154, 4);
  const kit = new MeshKit();
  addRowboat(kit, 0, 2, 0, 0, { upsideDown: true });
  const heights = positions(kit, 'wood').map(point => point.y);
  // The boat is placed at y = 2, so these heights also show that its parts reach both above and
  // below the given place.
  expect(Math.max(...heights)).toBeCloseTo(2.59, 2);
  expect(Math.min(...heights)).toBeCloseTo(1.79, 2);
});

it('lets fences on sloping ground collide, a box for each segment', () => {
  const colliders = new Colliders();
  const points = [
    [0, 0],
    [3, 4],
    [3, 5],
  ] as const;
  // The ground is as high as x. The segments are 5 (a 3-4-5 triangle) and 1 long, hence the half
  // lengths of 2.5 and 0.5; both reach x = 3 at their highest, and both centres are expected at
  // 3.5.
  addFence(new MeshKit(), points, x => x, 'rail', undefined, 0.5, colliders);
  expect(colliders.boxes.map(box => [box.tag, box.center.y, box.half.z, box.solid])).toEqual([
    ['fence', 3.5, 2.5, true],
    ['fence', 3.5, 0.5, true],
  ]);
});

it('streams a flag with the wind, not with the house it belongs to', () => {
  const kit = new MeshKit();
  kit.pushAt(10, 1, 20, 2);
  addFlagpole(kit, 0, 0, 0);
  const flag = positions(kit, 'flag');
  // Measured in the world: a flag that followed the frame's yaw of 2 would give 1.3 * cos(2),
  // about -0.54.
  expect(flag[10].x - flag[0].x).toBeCloseTo(1.3);
  const { vdata } = kit.batch('flag').channels;
  // The first vertex's values after its leading one; the last two are the pole's x and z in the
  // world.
  expect([...vdata.view.slice(1, 4)]).toEqual([0, 10, 20]);
});

it('draws the same numbers for a rack with fish and without', () => {
  const draws = [true, false].map(withFish => {
    const kit: FishKit = new MeshKit();
    const add = vi.fn();
    if (withFish) {
      kit.fishDisplay = {
        add,
        restHeight: () => 0,
        tailAnchor: () => [0, 0, 0.4],
        gillAnchor: () => [0, 0, 0],
      };
    }
    // Both runs start from the same seed, so the number drawn after the rack is equal only if the
    // rack took equally many before it. Otherwise, showing fish would change whatever is built
    // next from the stream.
    const shared = stream();
    addDryingRack(kit, 0, 0, 0, 0, 2.6, 0.3, shared);
    if (withFish) {
      // Makes sure that fish were really hung; without them the comparison would prove nothing.
      expect(add.mock.calls.length).toBeGreaterThan(10);
      expect(add.mock.calls[0].slice(3, 4)).toEqual(['tailFlat']);
    }
    return shared.next();
  });
  expect(draws[0]).toBe(draws[1]);
});

it('lays a boat on the slope of the beach', () => {
  const beach = (x: number, z: number) => 0.05 * x - 0.07 * z;
  const [x, z, yaw] = [20, -57, 0.35];
  const { rx, rz } = slopeUnderBoat(beach, x, z, yaw);
  const pose = poseMatrix(x, beach(x, z), z, yaw, rx, rz);
  // The middle of the boat is on the ground by construction, so points ahead, to the side and at a
  // far corner test both tilts.
  for (const [side, along] of [
    [0, 2],
    [0.7, 0],
    [-0.7, -2],
  ]) {
    const point = new Vector3(side, 0, along).applyMatrix4(pose);
    // The ground is taken where the point ends up, since yaw and tilt also move it sideways.
    expect(point.y).toBeCloseTo(beach(point.x, point.z), 2);
  }
});
