/*
 * Assembles the whole market table with its shelves, sign, posts, rod rack and goods into one
 * geometry. Tables of constants describe the placed props and boards, and helpers add the goods
 * that are modelled in code. Whatever stands on the terrain takes its height from `ground`; the
 * table and the rack use fixed heights. One seeded builder runs through all of it, so moving or
 * adding a call that draws random values changes the look of everything after it.
 */
import type { BufferGeometry, Matrix4 } from 'three';
import { addReel } from './addReel.ts';
import { fenderGeometry, smallFloatGeometry } from './netFloats.ts';
import { StallBuilder } from './StallBuilder.ts';
import type { StallProp, StallProps } from './StallKit.ts';
import type { Triple } from './StallVertices.ts';
import {
  addBoards,
  addGroundProps,
  addProps,
  type GroundHeight,
  type GroundProp,
  onGround,
  type PlacedProp,
  type StallBoard,
} from './stallPlacing.ts';
import { stallMatrix, stallShapes } from './stallShapes.ts';
import { SIGN_RECTS, STALL_LAYERS } from './stallTables.ts';

const { SIGN, ROPE, FLOAT, PLAIN } = STALL_LAYERS;
const QUARTER = Math.PI / 2;
const TABLE_TOP = 0.83;
/**
 * How far the posts reach below y = 0. A post is 2.7 + 0.4 = 3.1 long around the height 1.15, so
 * it runs from -0.4 to 2.7.
 */
const POST_DEPTH = 0.4;
const SHELVES = 'wooden_display_shelves_01';
const SHELVES_Z = -1.4;

const ON_THE_TABLE: readonly PlacedProp[] = [
  { prop: 'WoodenTable_03', at: [0, 0, 0], turn: [0.01] },
  { prop: 'metal_toolbox', at: [-0.38, TABLE_TOP, -0.14], turn: [0.12] },
  // In front of Marta, or she would be a shadow before her own light.
  { prop: 'wooden_lantern_01', at: [-0.54, TABLE_TOP, 0.18], turn: [0.3] },
];

const SPOOLS: readonly Triple[] = [
  [0.86, 0.86, 0.8],
  [0.18, 0.48, 0.72],
  [0.82, 0.68, 0.16],
  [0.16, 0.42, 0.2],
  [0.86, 0.86, 0.8],
];
const LURE_CARDS: readonly Triple[] = [
  [0.8, 0.2, 0.15],
  [0.9, 0.75, 0.2],
  [0.2, 0.5, 0.75],
  [0.85, 0.85, 0.82],
];
const SMALL_FLOATS: readonly Triple[] = [
  [0.75, 0.22, 0.08],
  [0.82, 0.8, 0.74],
  [0.78, 0.6, 0.12],
];

const post = (x: number): StallBoard => ({
  size: [0.09, 2.7 + POST_DEPTH, 0.09],
  at: [x, (2.7 - POST_DEPTH) / 2, -1.72],
  crooked: [0.2, 0.02, 0.02],
  along: 'y',
});

/**
 * The sign is 2.3 wide, just past the outer edges of the posts at 1.125. Its back at z = -1.68
 * sinks 5 mm into their fronts at -1.675, so no gap shows.
 */
const SIGN_AND_POSTS: readonly StallBoard[] = [
  post(-1.08),
  post(1.08),
  {
    size: [2.3, 0.56, 0.04],
    at: [0, 2.28, -1.66],
    crooked: [0, 0, 0.012],
    along: 'x',
    layer: SIGN,
    uv2Rect: SIGN_RECTS.marta,
  },
];

/** The cords by which things hang from the posts: their radius and ends. */
const CORDS: readonly (readonly [radius: number, from: Triple, to: Triple])[] = [
  [0.006, [-1.08, 1.9, -1.66], [-1.13, 1.62, -1.44]],
  [0.006, [1.08, 1.95, -1.66], [1.08, 1.86, -1.62]],
];

const ON_THE_POSTS: readonly PlacedProp[] = [
  { prop: 'lifebuoy', at: [1.08, 1.47, -1.6], turn: [0.04, 0, -0.05] },
  { prop: 'life_jacket', at: [-1.08, 1.05, -1.6], turn: [0.08] },
];

const ON_THE_GROUND: readonly GroundProp[] = [
  { prop: 'metal_jerrycan_green', x: 1.1, z: 0.05, yaw: 0.3 },
  { prop: 'metal_jerrycan_green', x: 1.38, z: 0.32, yaw: -0.25 },
  { prop: 'plastic_jerrycan', x: 1.16, z: 0.52, yaw: 1.3 },
  { prop: 'wooden_crate_01', x: 1.35, z: -0.75, yaw: QUARTER + 0.2 },
];

const ROD_RACK: readonly StallBoard[] = [
  { size: [0.06, 1.2, 0.06], at: [-1.35, 0.6, -1.05], along: 'y' },
  { size: [0.06, 1.2, 0.06], at: [-1.35, 0.6, -0.6], along: 'y' },
  { size: [0.06, 0.05, 0.6], at: [-1.35, 1.12, -0.83], along: 'z' },
  { size: [0.08, 0.04, 0.6], at: [-1.35, 0.1, -0.83], along: 'z' },
];

/** Under the legs on the low side. */
const FOOTING: readonly StallBoard[] = [{ size: [0.16, 0.06, 0.72], at: [0.62, -0.03, 0], along: 'z' }];

/** Marta's market table by the boathouse. It faces +z. */
export function buildChandleryStall(assets: StallProps, ground: GroundHeight): BufferGeometry {
  const builder = new StallBuilder(assets, 11);
  addProps(builder, ON_THE_TABLE);
  addTackle(builder);
  // The table's top is the height on which `coil` rests its lowest turn.
  builder.coil(-0.05, TABLE_TOP, -0.18, 0.1, 4, 0.005, [0.25, 0.5, 0.3]);
  addShelves(builder, ground);
  addBoards(builder, SIGN_AND_POSTS, timber);
  // What remains after the radius are the two ends, so each cord is one straight piece.
  for (const [radius, ...ends] of CORDS) builder.rope(ends, radius);
  // In front of the life jacket that hangs from the same post.
  builder.geometry(fenderGeometry(), stallMatrix(-1.14, 1.36, -1.43, builder.jit(1), 0, -0.08), {
    layer: FLOAT,
    color: [0.84, 0.83, 0.8],
  });
  addProps(builder, ON_THE_POSTS);
  addGroundProps(builder, ON_THE_GROUND, ground);
  // The ground's matrix comes first, so lifting and laying over the fender happen relative to the
  // ground at that spot.
  const fender = onGround(ground, -0.82, 0.36).multiply(stallMatrix(0, 0.1, 0, 0.3, 0, QUARTER - 0.1));
  builder.geometry(fenderGeometry(), fender, { layer: FLOAT, color: [0.16, 0.3, 0.5] });
  builder.coil(-1.32, ground(-1.32, 0.62), 0.62, 0.3, 6, 0.016, [0.72, 0.66, 0.5]);
  addBoards(builder, ROD_RACK, timber);
  addRods(builder);
  addBoards(builder, FOOTING, timber);
  // Without a `roofed` function every vertex counts as under open sky.
  return builder.build();
}

/** The heights of the boards in display shelves of any size. */
export function shelfLevels({ max: [, top] }: Pick<StallProp, 'max'>): number[] {
  // The levels belong to shelves 1.556 high and scale with `top`; boards within 0.1 of the top are
  // left out. At a height of 0.4 the last level becomes 0.31, over the limit of 0.3, and four
  // remain.
  return [0.08, 0.36, 0.64, 0.92, 1.2].map(y => (y * top) / 1.556).filter(y => y < top - 0.1);
}

/** No two boards have weathered alike. */
function timber(builder: StallBuilder): Triple {
  // Between 0.88 and 1.08, so a board may also come out slightly brighter than its texture. Blue
  // stays 3 percent lower, which warms the tone.
  const light = 0.88 + 0.2 * builder.rnd();
  return [light, light, 0.97 * light];
}

function addTackle(builder: StallBuilder) {
  const { cylinder } = stallShapes;
  SPOOLS.forEach((color, i) => {
    // Spools stand 0.1 apart, every second one 0.03 further forward.
    const at = (x: number) => stallMatrix(0.05 + 0.1 * i + x, 0.875, 0.12 + 0.03 * (i % 2), 0, 0, QUARTER);
    // 0.26 is about the circumference, 2π × 0.042 = 0.264, so u counts metres as it does in
    // `rope`.
    builder.geometry(cylinder(0.042, 0.042, 0.06, 20), at(0), { layer: ROPE, color, uvScale: [0.26, 3] });
    for (const x of [-0.033, 0.033]) {
      builder.geometry(cylinder(0.05, 0.05, 0.006, 20), at(x), {
        color: [0.12, 0.12, 0.13],
        params: [0.4, 0],
      });
    }
  });
  for (let i = 0; i < 2; i++) addReel(builder, stallMatrix(0.18 + 0.22 * i, TABLE_TOP, -0.14, 0.5 + 0.4 * i));
  LURE_CARDS.forEach((color, i) => {
    const x = 0.47 + 0.06 * i;
    addLureCard(builder, stallMatrix(x, 0.9, -0.05 + 0.03 * (i % 2), 0.1, -0.35), color);
  });
}

/** A card with its lure in front, leaning back. */
function addLureCard(builder: StallBuilder, matrix: Matrix4, color: Triple) {
  const at = (y: number, z: number) => matrix.clone().multiply(stallMatrix(0, y, z));
  const paper = { layer: PLAIN, params: [0.6, 0] } as const;
  builder.box(0.055, 0.14, 0.003, at(0, 0), { ...paper, color: [0.8, 0.77, 0.68] });
  // Covers the card's top, from 0.035 to 0.07, and is 1 mm thicker, so its faces don't coincide
  // with the card's.
  builder.box(0.055, 0.035, 0.004, at(0.0525, 0), { ...paper, color });
  // Scaling rewrites the geometry's own vertices, so this relies on `sphere` giving a new one for
  // each card.
  const body = stallShapes.sphere(1, 10, 8).scale(0.008, 0.026, 0.006);
  builder.geometry(body, at(-0.005, 0.008), { color, params: [0.25, 0] });
  const hook = stallShapes.torus(0.007, 0.0009, 4, 12);
  builder.geometry(hook, at(-0.037, 0.008), { color: [0.6, 0.6, 0.58], params: [0.3, 1] });
}

/** On each board coils, floats and spools take turns. */
function addShelves(builder: StallBuilder, ground: GroundHeight) {
  // The lower of two ground heights: on a slope one side sinks in a little, and neither hangs in
  // the air.
  const foot = Math.min(...[-0.5, 0.5].map(x => ground(x, SHELVES_Z)));
  const frame = stallMatrix(0, foot, SHELVES_Z);
  const at = (x: number, y: number, z = 0) => frame.clone().multiply(stallMatrix(x, y, z));
  // Only the prop is turned; `frame` itself stays straight, so x in `at` runs along the boards.
  builder.prop(SHELVES, frame.clone().multiply(stallMatrix(0, 0, 0, QUARTER)));
  const shelves = builder.bounds(SHELVES);
  // `prop` has already thrown if the name is missing, so the empty list merely satisfies the type.
  const levels = shelves ? shelfLevels(shelves) : [];
  levels.forEach((level, n) => {
    for (let r = 0; r < 3; r++) {
      const x = -0.35 + 0.35 * r;
      // Shifts by one from board to board: the lowest has coil, floats, spool, the next floats,
      // spool, coil.
      const kind = (n + r) % 3;
      // `coil` takes plain coordinates and needs `foot` added, which `at` already has from
      // `frame`.
      if (kind === 0) builder.coil(x, foot + level, SHELVES_Z, 0.13, 4, 0.011, [0.7, 0.62, 0.45]);
      if (kind === 1) addSmallFloats(builder, n, (along, z) => at(x + along, level + 0.06, z));
      if (kind === 2) {
        builder.geometry(stallShapes.cylinder(0.06, 0.06, 0.12, 18), at(x, level + 0.06), {
          layer: ROPE,
          color: [0.88, 0.86, 0.8],
          uvScale: [0.38, 3],
        });
      }
    }
  });
}

function addSmallFloats(builder: StallBuilder, level: number, at: (x: number, z: number) => Matrix4) {
  for (let i = 0; i < 3; i++) {
    // `at` returns a new matrix for each float, so multiplying it in place below harms no other.
    const place = at(-0.08 + 0.08 * i, builder.jit(0.05));
    builder.geometry(smallFloatGeometry(), place.multiply(stallMatrix(0, 0, 0, builder.jit(0.4), QUARTER)), {
      layer: FLOAT,
      color: SMALL_FLOATS[(i + level) % 3],
    });
  }
}

function addRods(builder: StallBuilder) {
  const { cylinder } = stallShapes;
  for (let i = 0; i < 4; i++) {
    // A rod's foot is at 0.12, the top of the rack's lower bar (0.1 + 0.02). Each rod leans 0.02
    // more than the one before, from -0.08 to -0.14.
    const rod = stallMatrix(-1.35, 0.12, -1 + 0.12 * i, 0, 0, -0.08 - 0.02 * i);
    const at = (y: number, z = 0, pitch = 0) => rod.clone().multiply(stallMatrix(0, y, z, 0, pitch));
    // Half the length of 2.1 moves the cylinder's middle up, so its thick end sits at the rod's
    // foot.
    builder.geometry(cylinder(0.0035, 0.009, 2.1, 8), at(1.05), {
      color: [0.03, 0.03, 0.035],
      params: [0.2, 0],
    });
    builder.geometry(cylinder(0.014, 0.014, 0.3, 10), at(0.2), {
      color: [0.55, 0.42, 0.28],
      params: [0.85, 0],
    });
    addReel(builder, at(0.42, 0.02, QUARTER), 0.7);
  }
}
