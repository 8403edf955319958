/*
 * Checks the mesh builder by measuring what it produces. Closed shapes stand in a table with their
 * expected volumes, and one test builds each of them plainly and mirrored, then looks at volume,
 * winding and normals. The other tests build small kits or call the shape functions directly and
 * compare the results with numbers worked out by hand. Kits are made anew in each test, but
 * `boxShape` answers from a cache that all of them share.
 */
import { Matrix4, Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { sagCurve } from '../../village/sagCurve.ts';
import { signedVolume } from '../shapes/surfaceMath.ts';
import { type BatchName, MeshKit } from './MeshKit.ts';
import { hexColor } from './propColors.ts';
import { boxShape } from './shapes/boxShape.ts';
import { frustumShape } from './shapes/frustumShape.ts';
import { latheShape } from './shapes/latheShape.ts';
import { torusShape } from './shapes/torusShape.ts';

const vectors = (...points: [number, number, number][]) => points.map(point => new Vector3(...point));

/**
 * 2 by 3 metres, so the slab of thickness 0.5 below has a volume of 3.
 */
const square = vectors([0, 0, 0], [2, 0, 0], [2, 0, 3], [0, 0, 3]);

/**
 * Name, builder and volume. The volumes are those of the faceted shapes, not of ideal round ones:
 * an octagon of radius 1 has an area of 2.8284, which gives the post of height 1 its volume, and
 * the rod of length 5 its 14.142. The rope has a square section of area 2 over a length of 5. The
 * beam is 2 long plus 1 from `extend`, times 0.5 by 1. Rods leave their lower end open by default,
 * so `capBot` is needed to close this one.
 */
const closedShapes: [string, (kit: MeshKit) => void, number][] = [
  ['box', kit => kit.box('wood', 0, 5, 0, 2, 1, 1), 2],
  ['stretched box', kit => kit.box('wood', 0, 0, 0, 1, 1, 1, { rx: 1, sy: 3 }), 3],
  ['post', kit => kit.cyl('wood', 1, 2, 3, 1, 1, 1, { capBot: true, rz: 0.4 }), 2.8284],
  ['beam', kit => kit.beam('wood', [0, 0, 0], [0, 2, 0], 0.5, 1, { roll: 0.3, extend: 1 }), 1.5],
  ['rod', kit => kit.rod('wood', [0, 0, 0], [3, 0, 4], 1, 1, { segs: 8, capBot: true }), 14.142],
  ['slab', kit => kit.slab('wood', square, 0.5, { up: new Vector3(0, 1, 0) }), 3],
  ['ring', kit => kit.torus('wood', 0, 0, 0, 2, 0.5, { radial: 32, tubular: 64 }), 9.79],
  ['rope', kit => kit.tube('rope', vectors([0, 0, 0], [0, 0, 5]), 1, { radial: 4 }), 10],
  [
    'bottle',
    kit =>
      kit.lathe(
        'hard',
        0,
        0,
        0,
        [
          [0, 0],
          [1, 0],
          [1, 0],
          [1, 2],
          [1, 2],
          [0, 2],
        ],
        { segs: 8 },
      ),
    5.657,
  ],
];

describe('MeshKit', () => {
  it.each(closedShapes)('%s: closed, its faces outward, in a mirrored frame too', (_, build, volume) => {
    for (const mirror of [1, -1]) {
      const kit = new MeshKit();
      kit.push(new Matrix4().makeScale(mirror, 1, 1));
      build(kit);
      // Each builder uses a single material, so the first batch is the only one.
      const [batch] = kit.batches.values();
      // Triangles wound inward count as negative, so a mirrored shape whose corners were not
      // swapped back would give the negative volume.
      expect(signedVolume(batch.channels.position.view, batch.indices.view)).toBeCloseTo(volume, 2);
      const { position, normal } = batch.channels;
      const corner = (from: { at(k: number): number }, k: number) =>
        new Vector3(from.at(k * 3), from.at(k * 3 + 1), from.at(k * 3 + 2));
      for (let k = 0; k < batch.indices.length; k += 3) {
        const [a, b, c] = [0, 1, 2].map(i => batch.indices.at(k + i));
        // The cross product of two edges points to the side from which the triangle is
        // counter-clockwise. It must agree with the sum of the stored normals; zero passes, so
        // triangles without area do no harm.
        const face = corner(position, b).sub(corner(position, a));
        face.cross(corner(position, c).sub(corner(position, a)));
        const sum = corner(normal, a).add(corner(normal, b)).add(corner(normal, c));
        expect(face.dot(sum)).toBeGreaterThanOrEqual(0);
      }
    }
  });

  it('leads a tube through every given point, and tells rope materials its radius', () => {
    const points = vectors([0, 0, 0], [1, -0.6, 0.2], [2, 0.3, 0]);
    const kit = new MeshKit();
    kit.tube('rope', points, 0.02, { data: [0.3, 0.5, 0.6, 0.7] });
    kit.torus('rope', 0, 0, 0, 1, 0.03);
    const { position, vdata } = kit.batch('rope').channels;
    for (const point of points) {
      let nearest = Number.POSITIVE_INFINITY;
      for (let k = 0; k < position.length; k += 3) {
        nearest = Math.min(nearest, point.distanceTo(new Vector3().fromArray(position.view, k)));
      }
      // Vertices around a point on the path lie one radius, 0.02, away from it; the rest is slack
      // for rounding.
      expect(nearest).toBeLessThan(0.0201);
    }
    // The radius replaces the second value: 0.5 becomes 0.02, and the torus, given no data, gets
    // zeros around its 0.03. `Math.fround` is needed because the batch stores 32-bit floats.
    const expected = [0.3, 0.02, 0.6, 0.7, 0, 0.03, 0, 0].map(Math.fround);
    expect([...vdata.view.slice(0, 4), ...vdata.view.slice(-4)]).toEqual(expected);
  });

  it('adds nothing for a bar without a length', () => {
    const kit = new MeshKit();
    kit.beam('wood', [1, 1, 1], [1, 1, 1], 1, 1);
    // 1e-6 is under the limit of 1e-5, and `rod` returns before it asks for a batch, so not even
    // an empty one appears.
    kit.rod('wood', [1, 1, 1], [1, 1, 1 + 1e-6], 1);
    expect(kit.batches.size).toBe(0);
  });

  it('asks for tint and data at places in the shape, not where it ends up', () => {
    const kit = new MeshKit();
    const heights = new Set<number>();
    // The box is 2 high about its own origin, so the callback sees −1 and 1, not the 4 and 6 where
    // its corners land.
    kit.pushAt(3, 0, 0, 1).box('wood', 0, 5, 0, 1, 2, 1, {
      tint: (_x, y) => {
        heights.add(y);
        return [1, 1, 1];
      },
    });
    expect([...heights].sort()).toEqual([-1, 1]);
  });

  it('copies batches with other tints and seeds, and folds them with other data', () => {
    const kit = new MeshKit();
    kit.box('wood', 0, 0, 0, 1, 1, 1, { tint: [0.5, 0.5, 0.5], data: [1, 2, 3, 4] });
    const copy = new MeshKit().batch('wood');
    // The tint 0.5 is multiplied by channel to 1, 0.5 and 0.25; the seed is added to the first
    // data value only, 1 + 2.5 = 3.5.
    copy.addBatch(kit.batch('wood'), new Matrix4().makeScale(1, 1, -1), [2, 1, 0.5], 2.5);
    copy.append(kit.batch('wood'), ([x, y, z]) => [x, y, 9, z]);
    const { tint, vdata, position } = copy.channels;
    expect([...tint.view.slice(0, 3)]).toEqual([1, 0.5, 0.25]);
    expect([...vdata.view.slice(0, 4), ...vdata.view.slice(-4)]).toEqual([3.5, 2, 3, 4, 1, 2, 9, 3]);
    // The mirrored copy and the appended box count 1 each, though they overlap. Without the swap
    // of corners in the mirrored one they would cancel out to 0.
    expect(signedVolume(position.view, copy.indices.view)).toBeCloseTo(2, 6);
  });
});

describe('texture coordinates', () => {
  const range = (values: Float32Array) => [Math.min(...values), Math.max(...values)];
  const component = (uv: Float32Array, k: number) => uv.filter((_, index) => index % 2 === k);

  it('run along the grain of a box, and far off on its ends', () => {
    const { uv, idx } = boxShape(2, 1, 1);
    const u = component(uv, 0);
    // The grain follows the longest side, x. The two x faces come first, with four vertices each,
    // and carry the offset `END_FACE_U`.
    expect(range(u.slice(0, 8))).toEqual([1000, 1001]);
    expect(range(u.slice(8))).toEqual([0, 2]);
    expect(idx).toHaveLength(36);
    // 12 is 4 + 8, which leaves out the top and bottom: four faces remain, with 4 vertices and 6
    // indices each.
    const open = boxShape(2, 1, 1, -1, 12);
    expect([open.vertexCount, open.idx.length]).toEqual([16, 24]);
  });

  // The girth is 2π · 0.3 = 1.885. Stone repeats every 2 metres and is stretched to one repeat,
  // hard fits two of 1, and swapped roof metal one of 1.68. Glass has no repeat and keeps the true
  // length. `k` picks the coordinate that runs around: v, or u when swapped.
  it.each<[BatchName, boolean, number, number]>([
    ['stone', false, 1, 2],
    ['hard', false, 1, 2],
    ['glass', false, 1, 1.885],
    ['roofMetal', true, 0, 1.68],
  ])('close without a seam around a post of %s', (name, swapUV, k, around) => {
    const kit = new MeshKit();
    kit.cyl(name, 0, 0, 0, 0.3, 0.3, 0.5, { swapUV, capTop: false });
    expect(range(component(kit.batch(name).channels.uv.view, k))[1]).toBeCloseTo(around, 3);
  });
});

it('shares shapes that differ by less than a tenth of a millimetre', () => {
  // Sizes enter the cache key with four decimals, so both read 1.0000 and `toBe` finds the very
  // same object.
  expect(boxShape(1.00001, 1, 1)).toBe(boxShape(1.00002, 1, 1));
  expect(boxShape(1.0001, 1, 1)).not.toBe(boxShape(1.0002, 1, 1));
});

it('makes a hard edge where an outline repeats a point', () => {
  const { n } = latheShape(
    [
      [0.2, 0],
      [0.2, 1],
      [0.2, 1],
      [0, 1],
    ],
    4,
  );
  // The first two points lie on the wall and face +x, the last two on the lid and face up. The
  // corner needs two vertices, since each can hold only one normal.
  expect([...n.slice(0, 12)]).toEqual(
    [1, 0, 0, 1, 0, 0, 0, 1, 0, 0, 1, 0].map(value => expect.closeTo(value)),
  );
});

it('leaves the cap off a pointed cone, and starts a ring at +x', () => {
  expect(frustumShape(0, 1, 1, 6).vertexCount).toBe(14);
  // The first vertex lies on the outer rim, at 1 + 0.5.
  expect([...torusShape(1, 0.5, 4, 4, Math.PI / 2).p.slice(0, 3)]).toEqual([1.5, 0, 0]);
});

it('hangs ropes below their ends, or arches them', () => {
  // Index 2 of four segments is the middle, where the sag of 0.5 applies in full; a negative sag
  // raises it to 1.5.
  expect(sagCurve([0, 1, 0], [2, 1, 0], 0.5, 4)[2]).toEqual(new Vector3(1, 0.5, 0));
  expect(sagCurve([0, 1, 0], [2, 1, 0], -0.5, 4)[2].y).toBe(1.5);
});

it('reads colours as sRGB', () => {
  // 0x80 is 0.502 of full sRGB but only 0.2159 in linear light; 0 and 255 stay 0 and 1.
  expect(hexColor(0xff8000)).toEqual([1, expect.closeTo(0.2159, 4), 0]);
});
