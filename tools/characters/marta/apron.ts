/*
 * Models a canvas apron and the things carried in its pocket as distance fields, and sets how
 * their surfaces are coloured. The trunk joined with the thighs underlies sheet, pocket, rule and
 * rag, while belt, straps and bow measure from the trunk alone. The outline that cuts the sheet
 * also places its hems, stitches and wear, so a change of cut moves them along. Both parts are
 * built while the module loads, so the constants they read must be declared above them; the
 * functions may follow.
 */
import { smoothstep } from '../../../src/math/numbers.ts';
import { SIDES, signOf } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Point } from '../Figure.ts';
import { turned } from '../kit/Frame.ts';
import { layeredNoise, noise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, type Place, type Spot, shade } from '../kit/Part.ts';
import { type Profile, valueAt } from '../kit/profile.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { blendMax, type Distance, type Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, roundedBox, thickened, tube, union } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';
import { PHYSIQUE } from './build.ts';

const TEAL: Color = [0.11, 0.34, 0.34];
const FADED: Color = [0.3, 0.5, 0.47];
const THREAD: Color = [0.85, 0.78, 0.6];
const TAR: Color = [0.1, 0.1, 0.09];
const RAG: Color = [0.62, 0.15, 0.1];
const WOOD: Color = [0.8, 0.6, 0.2];

const WAIST = 103;
const HEM = 57;
const BIB_TOP = 128;

const trunk = torso(PHYSIQUE);
/** The trunk with thighs that fill the apron. */
const form = union([
  { shape: trunk, width: 0 },
  { shape: capsule([-4, 91, 0], [-4.5, 50, 1.8], 12.8, 14.2), width: 4 },
  { shape: capsule([4, 91, 0], [4.5, 50, 1.8], 12.8, 14.2), width: 4 },
]);

/** From the middle to its edge, by height. */
const WIDTH: Profile = [
  [56, 17.2],
  [95, 16.8],
  [101, 14.8],
  [108, 10.4],
  [128, 8.2],
];
/** How far from the middle a strap runs over the chest, by depth, and down the back, by height: there they cross. */
const STRAP_IN_FRONT: Profile = [
  [0, 7.6],
  [12, 6.9],
];
/**
 * The sign changes on the way down: 7.6 at height 138 is on the strap's own side, −9 at 101 on the
 * other. The 7.6 repeats the front profile's value at depth 0, so both halves meet over the
 * shoulder.
 */
const STRAP_BEHIND: Profile = [
  [101, -9],
  [138, 7.6],
];
/**
 * Spans heights 75.6 to 90.4. The pocket's bounds and the heights between which it opens are fixed
 * numbers further down, so they have to follow if this moves.
 */
const POCKET = { y: 83, halfWidth: 9.4, halfHeight: 7.4 };

/** Negative on the apron's sheet. */
const outline: Distance = (x, y, z) =>
  Math.max(Math.abs(x) - valueAt(WIDTH, y), y - BIB_TOP, HEM - y, (y < WAIST + 1.5 ? -1.5 : 2) - z);

/**
 * Depth is ignored, which makes this a column right through her body. Whoever uses it must test z
 * as well to stay in front.
 */
const pocketOutline: Distance = (x, y) =>
  blendMax(Math.abs(x) - POCKET.halfWidth, Math.abs(y - POCKET.y) - POCKET.halfHeight, 1);

/** Canvas, tied behind her back, with a pocket for what she needs all day. */
export const apron: Part = {
  name: 'apron',
  shape: apronShape(),
  cell: 0.3,
  triangles: 2700,
  detail: 0.95,
  isHidden: ([x, y, z]) => form.distance(x, y, z) < 0.2 && z > -2 && Math.abs(x) < 9 && y > 62,
  // Front faces are 0, their backs 2; behind her, the straps above 104 are 1, and belt and bow 3.
  side: ([, y, z], [, , nz]) => (z > -1.5 ? (nz > -0.1 ? 0 : 2) : y > 104 ? 1 : 3),
  relief: ({ across, along, at }) =>
    0.012 * Math.sin(across * 21) * Math.sin(along * 21) + 0.05 * stitches(at) - 0.05 * hems(at),
  paint,
};

function apronShape(): Shape {
  // The order counts: the folds shift the solid first, and only then is a layer 0.76 thick taken
  // from its surface. Folding that layer afterwards would make it thicker and thinner instead of
  // bending it.
  const cloth = new Sculpture()
    .add(thickened(form, 1.3))
    // It hangs freely from the hips, in wide soft folds.
    .change((d, x, y) => {
      // 0 from height 96 upwards, 1 from 66 downwards, and half at 81.
      const free = smoothstep(96, 66, y);
      return d - free * (0.55 * Math.sin(0.52 * x + 0.9) + 0.3 * Math.sin(1.07 * x - 0.04 * y + 2.1));
    })
    // Only its outermost layer.
    .change(d => Math.abs(d + 0.38) - 0.38)
    .keep(outline, 0.5);
  const pocket: Shape = {
    low: [-11, 74, 4],
    high: [11, 92, 24],
    // Fills the space between body and canvas, so there is no hollow inside. At the middle it
    // stands out 0.75 beyond the sheet at height 76 and 1.65 at 90; towards the sides the cosine
    // lowers the opening.
    distance(x, y, z) {
      // Full of things, it stands open.
      const bulge = 0.75 + 0.9 * smoothstep(76, 90, y) * Math.cos((0.9 * x) / POCKET.halfWidth);
      return Math.max(pocketOutline(x, y, z), blendMax(form.distance(x, y, z) - 1.3 - bulge, 6 - z, 0.3));
    },
  };
  cloth.add(pocket, 0.25);
  for (const side of SIDES) cloth.add(strap(signOf(side)), 0.15);
  // The second term removes the belt where z is positive and x is within 11.3 of the middle. Its
  // ends therefore lie under the sheet, which is 14.8 wide to each side at height 101.
  const belt: Shape = {
    low: [-20, WAIST - 2, -18],
    high: [20, WAIST + 2, 14],
    distance: (x, y, z) =>
      Math.max(
        blendMax(trunk.distance(x, y, z) - 1.6, Math.abs(y - WAIST + 0.5) - 1.3, 0.4),
        Math.min(z, 11.3 - Math.abs(x)),
      ),
  };
  return cloth.add(belt, 0.2).add(bow(), 0.15);
}

/** A folding rule and a rag, which look out of the pocket. */
export const pocketed: Part = {
  name: 'apronPocketed',
  shape: union([
    { shape: rule(), width: 0 },
    { shape: rag(), width: 0 },
  ]),
  cell: 0.2,
  triangles: 700,
  detail: 0.9,
  // The rag keeps to negative x and the rule to positive x, so the sign alone tells them apart,
  // here and in the side and paint below.
  isHidden: ([x, y]) => x > 0 && y < POCKET.y - 1,
  side: ([x], [, , nz]) => (nz > -0.2 ? 0 : 1) + (x > 0 ? 2 : 0),
  paint({ at: [x, y, z], hollow }) {
    const worn = 1 + 0.15 * layeredNoise(x / 2, y / 2, z / 2) - 0.5 * Math.max(0, hollow);
    if (x < 0) return { color: shade(RAG, worn), roughness: 0.95 };
    // The sine crosses zero twice per unit, which gives a thin mark every 0.5, on one part of the
    // rule's width only.
    const isMark = Math.abs(Math.sin(y * 2 * Math.PI)) < 0.16 && x > 5.9;
    return { color: shade(isMark ? TAR : WOOD, worn), roughness: 0.6 };
  },
};

function rule(): Shape {
  const [x, y, z] = settleOn(form.distance, [6, POCKET.y + 6, 16], 2.1);
  const axes = turned(0, 12, -5);
  // The leaves lie 0.5 behind each other, and slightly different heights keep their ends from
  // lining up.
  const leaf = (forward: number, rise: number) => ({
    shape: roundedBox([x, y + rise, z + forward], [0.85, 6.4, 0.22], 0.12, axes),
    width: 0,
  });
  return union([leaf(-0.5, -0.4), leaf(0, 0), leaf(0.5, -0.2)]);
}

function rag(): Shape {
  const distance: Distance = (x, y, z) => {
    // Both waves together move the sheet by at most 0.75 in or out.
    const fold = 0.45 * Math.sin(2.1 * x + 0.25 * y) + 0.3 * Math.sin(1.1 * x - 0.5 * y);
    const sheet = Math.abs(form.distance(x, y, z) - 3.1 - fold) - 0.25;
    // The lower end slants: apart from the wave it is at 80.4 for x = −7 and at 78.4 for x = −3.
    // The folds and this slant make the field too steep, hence the factor 0.8 on the result, which
    // leaves the surface itself in place.
    const end = POCKET.y - 3.6 + 0.9 * Math.sin(1.4 * x) - 0.5 * (x + 5);
    return (
      blendMax(
        blendMax(sheet, Math.abs(x + 5.2 + 0.12 * (y - 90)) - 2.7, 0.4),
        Math.max(end - y, y - 92),
        0.4,
      ) * 0.8
    );
  };
  return { low: [-10, 74, 8], high: [0, 94, 26], distance };
}

function strap(s: number): Shape {
  return {
    low: [-14, 100, -18],
    high: [14, 146, 20],
    distance(x, y, z) {
      const middle = z > 0 ? valueAt(STRAP_IN_FRONT, z) : valueAt(STRAP_BEHIND, y);
      // In front the strap starts 3 below the top of the bib, and behind 1 below the waist, so
      // that it overlaps what it is sewn to.
      const lowest = z > 0 ? BIB_TOP - 3 : WAIST - 1;
      // The strap is 3.1 wide. As its middle line slants, the sideways gap is longer than the true
      // distance, and 0.93 makes up for part of that.
      const beside = 0.93 * (Math.abs(x * s - middle) - 1.55);
      return blendMax(blendMax(trunk.distance(x, y, z) - 1.5, beside, 0.35), lowest - y, 0.3);
    },
  };
}

/** Two loops and two tails behind her back. */
function bow(): Shape {
  const [x, y, z] = settleOn(trunk.distance, [0.6, WAIST - 0.5, -14], 2);
  // Starts and ends at the knot, which closes the loop; s = −1 mirrors it to the other side.
  const loop = (s: number): Point[] => [
    [x, y, z],
    [x + 2.6 * s, y + 1.5, z - 1.5],
    [x + 5.4 * s, y + 0.7, z - 1.2],
    [x + 5.6 * s, y - 1.1, z - 0.7],
    [x + 2.8 * s, y - 1.2, z - 0.5],
    [x, y, z],
  ];
  const tail = (s: number, length: number): Point[] => [
    [x, y, z],
    [x + 1.5 * s, y - 0.35 * length, z - 1.4],
    [x + 2.1 * s, y - 0.7 * length, z - 1.5],
    [x + 3.2 * s, y - length, z - 1.6],
  ];
  return union([
    { shape: ellipsoid([x, y, z - 0.3], [1.2, 1.1, 1]), width: 0 },
    ...[loop(1), loop(-1), tail(1, 13), tail(-1, 10)].map(way => ({ shape: tube(way, 0.7), width: 0.2 })),
  ]);
}

/** 1 on a stitch: along the edges of the sheet and round the pocket. */
function stitches([x, y, z]: Point): number {
  if (z < -1) return 0;
  const inside = Math.min(-outline(x, y, z), 5);
  const line = (from: number) => smoothstep(0.13, 0.06, Math.abs(from));
  // −9 is far outside the pocket, so behind z = 5 only the sheet's own edge can get stitches.
  const pocket = z > 5 ? -pocketOutline(x, y, z) : -9;
  const isAcross = Math.min(BIB_TOP - y, y - HEM) < 2.4 || Math.abs(y - POCKET.y) > POCKET.halfHeight - 1.4;
  // Each stitch repeats after 0.75: the thread is full for half of that and gone for a third.
  const dash = smoothstep(-0.5, 0, Math.sin(((isAcross ? x : y) * 2 * Math.PI) / 0.75));
  const isPocket = pocket > -0.3;
  // Seams run 0.6 inside the pocket's edge, upright at x = 3.2 where they divide it, and 1.5
  // inside the edge of the sheet.
  return dash * (isPocket ? Math.max(line(pocket - 0.6), line(x - 3.2)) : line(inside - 1.5));
}

/** 1 where the cloth is folded over along its edges. */
function hems([x, y, z]: Point): number {
  return smoothstep(0.2, 0, Math.abs(-outline(x, y, z) - 1.8)) * (z > -1 ? 1 : 0);
}

function paint({ at, along, across, hollow }: Spot & Place) {
  const [x, y, z] = at;
  const weave = Math.sin(across * 21) * Math.sin(along * 21);
  const cloud = layeredNoise(x / 7, y / 9, z / 7);
  const toEdge = Math.min(Math.abs(outline(x, y, z)), Math.abs(pocketOutline(x, y, z)));
  // Edges wear within 0.7 of either outline, in front only. Ridges, where hollow is negative, wear
  // everywhere.
  const worn = smoothstep(0.7, 0, toEdge) * (z > 0 ? 1 : 0) + Math.max(0, -1.4 * hollow);
  let color = blendColors(TEAL, FADED, 0.3 + 0.22 * cloud + 0.4 * worn);
  color = shade(color, (1 + 0.06 * weave) * (1 - 0.4 * Math.max(0, hollow)));
  // She wipes her fingers beside the pocket.
  const where = Math.exp(-(((Math.abs(x) - 11.5) / 3.4) ** 2) - ((y - 84) / 9) ** 2);
  const smear = smoothstep(0.15, 0.75, noise(x / 1.6, y / 4, z / 2) + 0.4 * noise(x * 1.7, y / 2, 4));
  color = blendColors(color, TAR, 0.45 * where * smear);
  const thread = stitches(at);
  // Thread goes on last, so neither fading nor tar covers it.
  return { color: blendColors(color, THREAD, 0.85 * thread), roughness: 0.88 };
}
