/*
 * Checks the stall geometry by its numbers, without drawing anything. Most tests fill a
 * StallBuilder with one piece and read its flat arrays, where vertex i owns three entries of `pos`
 * and `nrm`, two of `uv` and `uv2` and one of `layer`. The others look at built geometries: that
 * faces are wound to match their normals, and that whole stalls come out identical each time and
 * follow the ground.
 */
import { type BufferGeometry, Triangle, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { buildChandleryStall } from './buildChandleryStall.ts';
import { buildFishStall } from './buildFishStall.ts';
import { chainGeometry } from './chainGeometry.ts';
import { StallBuilder } from './StallBuilder.ts';
import { stallMatrix } from './stallShapes.ts';
import { SIGN_RECTS, STALL_LAYERS } from './stallTables.ts';
import { plainProps } from './testStallFiles.ts';

const { DECK, WALL, SIGN, TIN, PROP } = STALL_LAYERS;
const props = plainProps();
const here = stallMatrix(0, 0, 0);

/** The smallest cosine between a triangle's own normal and those of its corners. */
function worstFacing({ attributes: { position, normal }, index }: BufferGeometry): number {
  const triangle = new Triangle();
  const facing = new Vector3();
  const smooth = new Vector3();
  let worst = 1;
  // Without an index there are no corners and the result stays 1; the test on `pieces` also
  // compares the index count, so that can't pass unnoticed.
  const corners = [...(index?.array ?? [])];
  for (let i = 0; i < corners.length; i += 3) {
    triangle.setFromAttributeAndIndices(position, corners[i], corners[i + 1], corners[i + 2]);
    // A triangle with no area has no direction of its own and would spoil the minimum.
    if (triangle.getArea() < 1e-9) continue;
    triangle.getNormal(facing);
    smooth.set(0, 0, 0);
    for (const corner of corners.slice(i, i + 3)) {
      smooth.add(new Vector3().fromBufferAttribute(normal, corner));
    }
    worst = Math.min(worst, facing.dot(smooth.normalize()));
  }
  return worst;
}

// The first four draws of each seed are written out, so a change to the generator shows up even if
// it is still repeatable.
test.each([
  [7, [0.000055, 0.920765, 0.289237, 0.210551]],
  [11, [0.000086, 0.446916, 0.311659, 0.045151]],
])('the irregularities of seed %i are the same everywhere', (seed, numbers) => {
  const builder = new StallBuilder(props, seed);
  for (const number of numbers) expect(builder.rnd()).toBeCloseTo(number, 6);
});

/**
 * The counts catch pieces that lose or gain faces: a box has 6 faces of 4 vertices and 2
 * triangles, so 24 and 36. A chain has 45 vertices and 192 indices per link, and its number of
 * links follows from its length.
 */
const pieces: [name: string, add: (builder: StallBuilder) => void, vertices: number, indices: number][] = [
  ['box', builder => builder.box(1, 2, 3, stallMatrix(1, 2, 3, 0.4, 0.5, 0.6), { along: 'y' }), 24, 36],
  ['corrugated sheet', builder => builder.corrugated(0.98, 2.12, here, 0.3), 426, 1680],
  ['ice', builder => builder.ice(0.92, 0.48, here), 851, 4752],
  ['disc', builder => builder.disc(0.1, here), 42, 120],
  [
    'rope',
    builder =>
      builder.rope([
        [0, 0, 0],
        [0, 1, 0],
        [1, 1, 0],
      ]),
    21,
    72,
  ],
  ['chain of six', builder => builder.geometry(chainGeometry([0, 0, 0], [0, 0.1, 0]), here), 6 * 45, 6 * 192],
  ['chain of two', builder => builder.geometry(chainGeometry([0, 0, 0], [0, 0.02, 0]), here), 90, 384],
];

test.each(pieces)('%s: its faces look outwards', (_, add, vertices, indices) => {
  const builder = new StallBuilder(props);
  add(builder);
  const geometry = builder.build();
  expect([geometry.attributes.position.count, geometry.index?.count]).toEqual([vertices, indices]);
  // A face wound the wrong way gives a negative cosine. 0.5 leaves 60° for curved pieces, whose
  // corner normals are smoothed.
  expect(worstFacing(geometry)).toBeGreaterThan(0.5);
});

/** How far u and v go along a box's own axis on the face toward +z. */
function texturePerMetre(layer: number, along: 'x' | 'y') {
  const builder = new StallBuilder(props);
  builder.box(1, 1, 1, here, { layer, along });
  const [left, right, top] = [
    [-1, -1],
    [1, -1],
    [-1, 1],
  ].map(([x, y]) => {
    // Vertices 16 to 19 are the box's face toward +z; the signs of x and y pick the wanted corner,
    // whatever order the four are in.
    const corner =
      [16, 17, 18, 19].find(i => builder.pos[3 * i] * x > 0 && builder.pos[3 * i + 1] * y > 0) ?? 0;
    return builder.uv.slice(2 * corner, 2 * corner + 2);
  });
  // The box is 1 m wide, so the difference between two corners is tiles per metre. The sign is
  // dropped: a mirrored texture passes too.
  const step = (to: number[]) => to.map((value, i) => Math.abs(value - left[i]));
  return { x: step(right), y: step(top) };
}

test('grain runs the way that is asked for, in tiles of its own size', () => {
  // Deck tiles measure 2 m and wall tiles 1.8 m. closeTo allows 0.005 by default, enough to tell
  // 0.5 from 0.556.
  const size = expect.closeTo(1 / 2);
  const brownSize = expect.closeTo(1 / 1.8);
  const none = expect.closeTo(0);
  // The grain of deck planks runs along v, that of wall planks along u.
  expect(texturePerMetre(DECK, 'y')).toEqual({ x: [size, none], y: [none, size] });
  expect(texturePerMetre(DECK, 'x')).toEqual({ x: [none, size], y: [size, none] });
  expect(texturePerMetre(WALL, 'x')).toEqual({ x: [brownSize, none], y: [none, brownSize] });
});

test('a sign is written upright across its front, from left to right', () => {
  const builder = new StallBuilder(props);
  builder.box(2, 1, 0.1, here, { layer: SIGN, uv2Rect: SIGN_RECTS.marta });
  const [left, top, right, bottom] = SIGN_RECTS.marta;
  for (let i = 0; i < 24; i++) {
    const [x, y] = builder.pos.slice(3 * i, 3 * i + 2);
    const isFront = builder.nrm[3 * i + 2] > 0.9;
    // Vertices off the front all share one point just inside the sign's top left corner, so those
    // sides show a single colour and no squeezed lettering.
    const expected = isFront ? [x > 0 ? right : left, y > 0 ? top : bottom] : [left + 0.001, top + 0.001];
    expect(builder.uv2.slice(2 * i, 2 * i + 2)).toEqual(expected);
  }
});

test('the ribs of the iron stand where its texture shows them', () => {
  const builder = new StallBuilder(props);
  builder.corrugated(0.98, 2, here, 0.37);
  const half = builder.layer.length / 2;
  for (let i = 0; i < half; i++) {
    // Sixteen ribs fit into one unit of u. The first crest is at u = 1.029 / (32π) ≈ 0.0102, and
    // there the sheet has to stand 11 mm high.
    const painted = Math.cos(2 * Math.PI * 16 * builder.uv[2 * i] - 1.029);
    expect(builder.pos[3 * i + 1]).toBeCloseTo(0.011 * painted, 6);
  }
  // The loop covers only the first half of the vertices; this covers the layer of them all.
  expect(new Set(builder.layer)).toEqual(new Set([TIN]));
});

test('of the lantern only the panes are glass', () => {
  const builder = new StallBuilder(props);
  builder.prop('wooden_lantern_01', here);
  const glass = builder.layer.flatMap((layer, i) => (layer === PROP + 3 ? [i] : []));
  // Four panes of 24 vertices each, and one further layer for everything else.
  expect([glass.length, new Set(builder.layer).size]).toEqual([4 * 24, 2]);
  for (const [n, i] of glass.entries()) {
    const [x, y, z] = builder.pos.slice(3 * i, 3 * i + 3);
    expect(y).toBeGreaterThan(0.05);
    // The panes alternate in direction: the first and third are measured along z, the second and
    // fourth along x. Their second texture coordinates are that distance and the height.
    const across = Math.floor(n / 24) % 2 ? x : z;
    expect(builder.uv2.slice(2 * i, 2 * i + 2)).toEqual([across, y].map(value => expect.closeTo(value)));
  }
});

test('what the bundle lacks is named', () => {
  expect(() => new StallBuilder(props).prop('anchor', here)).toThrow('StallKit: no prop anchor');
});

test.each([
  ['fish stall', buildFishStall],
  ['chandlery', buildChandleryStall],
])('the %s is the same at every start, and what stands beside it follows the beach', (_, build) => {
  const slope = (x: number) => 0.1 * x;
  const [first, again] = [build(props, slope), build(props, slope)];
  // Views the raw bytes, so even the smallest difference in a number counts.
  const bytesOf = (geometry: BufferGeometry, name: string) =>
    new Uint8Array(geometry.attributes[name].array.buffer);
  // Number by number a comparison takes longer than building a stall.
  const changed = Object.keys(first.attributes).filter(
    name => Buffer.compare(bytesOf(first, name), bytesOf(again, name)) !== 0,
  );
  // Comparing names instead of a flag makes a failure tell which attributes differ.
  expect(changed).toEqual([]);
  const level = build(props, () => 0);
  // Looks only at vertices on the PROP layer beyond `from` in x. With none there the result is
  // Infinity, which fails the check on level ground.
  const lowest = (geometry: BufferGeometry, from: number) => {
    const { position, aLayer } = geometry.attributes;
    let y = Infinity;
    for (let i = 0; i < position.count; i++) {
      if (aLayer.getX(i) === PROP && position.getX(i) > from) y = Math.min(y, position.getY(i));
    }
    return y;
  };
  expect(lowest(level, 1.1)).toBeCloseTo(0);
  // At x = 1.1 the slope has risen to 0.11, so props that follow it clear 0.08, while props left
  // at ground level would stay near 0.
  expect(lowest(first, 1.1)).toBeGreaterThan(0.08);
});
