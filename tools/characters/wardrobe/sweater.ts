/*
 * Builds the sweater as a sculpted solid and tells how its surface is divided, knitted and
 * coloured. `sweaterShape` starts from the torso, adds sleeves and folds, opens the cuffs and
 * finishes with collar, neck hole and hem. The part's `side` then assigns each place to a panel,
 * `grain` gives the panel its knitting direction, and `stitch` picks ribs or plain knit for both
 * relief and paint. Places on either arm are measured on one arm by dropping the sign of x.
 */
import { alongBone, mirror, type Physique, SIDES } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Point, Side } from '../Figure.ts';
import { add, cross, dot, mix, unit } from '../kit/Frame.ts';
import type { Color, Part, Place } from '../kit/Part.ts';
import { shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, roundedBox, tube } from '../kit/solids.ts';
import { addFolds, type Fold, turnTo } from './folds.ts';
import { plainKnit, ribKnit } from './knit.ts';

export interface SweaterOptions {
  physique: Physique;
  /** Share of the forearm that the sleeves cover. */
  sleeve: number;
  /** Thickness and number of rolls of the collar. */
  collar: { radius: number; rolls: number };
  triangles: number;
  detail: number;
  isHidden: Part['isHidden'];
  /** Before the stitches shade it. */
  color(place: Place): Color;
}

/** The pieces from which it is sewn. */
enum Panel {
  /**
   * The order carries meaning: comparisons take everything from `SleeveLeft` up to the collar as
   * sleeve, and everything from `CollarFront` on as collar.
   */
  Front,
  Back,
  SleeveLeft,
  SleeveRight,
  UnderLeft,
  UnderRight,
  CollarFront,
  CollarBack,
}

/** A knitted sweater with a rolled collar. */
export function sweater(options: SweaterOptions): Part {
  const { physique, sleeve } = options;
  const trunk = torso(physique);
  const base = collarBase(physique);
  // The collar is ribbed throughout, sleeves only in the last 0.17 of the forearm's length before
  // their end: with a `sleeve` of 0.9, from 0.73 on.
  const isRibbed = ({ at, side }: Place) => {
    if (side >= Panel.CollarFront) return true;
    return side >= Panel.SleeveLeft && downSleeve(physique, at) > sleeve - 0.17;
  };
  // Relief and paint both ask this, so the dark gaps fall where the surface is low.
  const stitch = (place: Place) =>
    isRibbed(place) ? ribKnit(place.across, place.along) : plainKnit(place.across, place.along);
  return {
    name: 'sweater',
    shape: sweaterShape(options, trunk),
    cell: 0.36,
    triangles: options.triangles,
    detail: options.detail,
    isHidden: options.isHidden,
    side(at) {
      // Height decides first, or the collar would be taken for the front and back of the body.
      if (at[1] > base) return at[2] > -1 ? Panel.CollarFront : Panel.CollarBack;
      const body: Side = at[0] > 0 ? 'Left' : 'Right';
      // The trunk has a slight advantage: at 0.5 from the arm and 0.6 from the trunk a place still
      // belongs to the body. The arm must be nearer by at least 0.2.
      if (armDistance(physique, body, at) > trunk.distance(...at) - 0.2) {
        return at[2] > -2 ? Panel.Front : Panel.Back;
      }
      const isLeft = body === 'Left';
      if (asideOfArm(physique, at) > -1) return isLeft ? Panel.SleeveLeft : Panel.SleeveRight;
      return isLeft ? Panel.UnderLeft : Panel.UnderRight;
    },
    grain(side) {
      // Body and collar are knitted upright; a sleeve's stitches run along the straight line from
      // wrist to shoulder.
      if (side < Panel.SleeveLeft || side >= Panel.CollarFront) return [0, 1, 0];
      const isLeft = side === Panel.SleeveLeft || side === Panel.UnderLeft;
      return unit(mirror(add(physique.shoulder, physique.wrist, -1), isLeft ? 'Left' : 'Right'));
    },
    relief: place => 0.09 * stitch(place),
    paint(spot) {
      const wool = stitch(spot);
      // Brightness goes from 0.7 in the gaps to 1.08 on the yarn. A hollow of 1 darkens that to 65
      // percent, and raised places brighten it by 10.5 percent at most.
      return {
        color: shade(options.color(spot), (0.7 + 0.38 * wool) * (1 - 0.35 * Math.max(-0.3, spot.hollow))),
        roughness: 0.92,
      };
    },
  };
}

/**
 * Both the panels and the shape start from this height, so that the collar's panels stay where its
 * rolls are.
 */
function collarBase({ shoulder, trapezius }: Physique): number {
  return shoulder[1] + 3.3 + trapezius;
}

function sweaterShape({ physique, sleeve, collar }: SweaterOptions, trunk: Shape): Shape {
  const { shoulder, elbow, wrist, arm, neck } = physique;
  const wool = new Sculpture().add(trunk);
  for (const side of SIDES) {
    const [s, e, w] = [shoulder, elbow, mix(elbow, wrist, sleeve)].map(joint => mirror(joint, side));
    // The arm's thickness where the sleeve ends: with 5 at the elbow, 3 at the wrist and a sleeve
    // of 0.75 it is 3.5.
    const cuff = arm[2] + (1 - sleeve) * (arm[1] - arm[2]);
    // Points from the sleeve's end toward the elbow, so the distances below are counted up the
    // sleeve.
    const back = unit(add(e, w, -1));
    wool
      .add(capsule(s, e, arm[0], arm[1]), 4.5)
      .add(capsule(e, w, arm[1] * 1.03, cuff * 1.08), 2)
      // The sleeve bags over its cuff.
      .add(capsule(add(w, back, 6.5), add(w, back, 5.6), cuff * 1.12, cuff * 1.1), 2.5)
      .cut(tube(ring(add(w, back, 4.6), back, cuff * 1.42), 0.35), 1.2)
      .add(capsule(add(w, back, 4), w, cuff * 0.95, cuff * 0.9), 0.8);
  }
  addSleeveFolds(wool, physique);
  // A separate pass after the folds, so the openings cut through whatever these have raised.
  for (const side of SIDES) openSleeve(wool, physique, sleeve, side);
  const base = collarBase(physique) + 2;
  for (let roll = 0; roll < collar.rolls; roll++) {
    // Rolls are 1.4 radii apart, less than their thickness of two, so they sink into each other;
    // each ring is also 0.4 narrower than the one below.
    const height = base + 1.4 * collar.radius * roll;
    wool.add(tube(collarRing(height, neck + 0.5 - 0.4 * roll), collar.radius), 0.9);
  }
  // The neck hole comes after the rolls and passes through them too; the last step ends the
  // sweater at height 88.
  return wool.cut(capsule([0, base - 2, -1], [0, base + 12, 0], neck - 1), 0.6).keep((_, y) => 88 - y, 1);
}

/** Ends the sleeve in a rim round the arm. */
function openSleeve(wool: Sculpture, { elbow, wrist, arm }: Physique, sleeve: number, side: Side) {
  const end = mirror(mix(elbow, wrist, sleeve), side);
  const down = unit(add(end, mirror(elbow, side), -1));
  const rim = add(end, down, -0.6);
  // Must agree with the end radius of the last capsule in `sweaterShape`: the hole is 0.75
  // narrower, and that is the thickness of the rim.
  const cuff = 0.9 * (arm[2] + (1 - sleeve) * (arm[1] - arm[2]));
  wool
    .cut(roundedBox(add(rim, down, 6), [6, 7, 7], 0.1, [down, ...acrossOf(down)]), 0.7)
    .cut(capsule(add(rim, down, -1), add(rim, down, 4), cuff - 0.75), 0.3);
}

/** In the bend of the elbow, under the armpit, and where the sleeve is too long. */
const FOLDS: readonly Fold[] = [
  {
    places: [
      [0.66, -80],
      [0.84, 0],
      [0.92, 70],
    ],
    height: 0.7,
    width: 2.6,
  },
  {
    places: [
      [1.26, -70],
      [1.1, 0],
      [1, 80],
    ],
    height: 0.9,
    width: 2.8,
  },
  {
    places: [
      [1.5, -40],
      [1.32, 30],
      [1.24, 110],
    ],
    height: 0.6,
    width: 2.4,
  },
  {
    places: [
      [0.28, -90],
      [0.42, -20],
      [0.62, 40],
    ],
    height: 0.7,
    width: 2.6,
  },
  {
    places: [
      [0.78, 130],
      [0.92, 190],
      [0.84, 250],
    ],
    height: 0.6,
    width: 2.4,
  },
  {
    places: [
      [1.52, 150],
      [1.66, 210],
      [1.6, 280],
    ],
    height: 0.6,
    width: 2.2,
  },
];

function addSleeveFolds(wool: Sculpture, { shoulder, elbow, wrist, arm }: Physique) {
  for (const side of SIDES) {
    // Places from 0 to 1 lie on the upper arm, from 1 to 2 on the forearm. One radius will do for
    // both, since `addFolds` settles the lines on the cloth.
    const limb = { joints: [shoulder, elbow, wrist].map(joint => mirror(joint, side)), radius: arm[1] };
    addFolds(
      wool,
      limb,
      FOLDS.map(fold => ({ ...fold, places: turnTo(fold.places, side) })),
    );
  }
}

/** Two directions at right angles to an axis. */
function acrossOf(axis: Point): [Point, Point] {
  // Takes from the z direction its part along the axis. The axis must have unit length and not run
  // along z itself, where nothing would remain. For [0, −1, 0] the results are [0, 0, 1] and [−1,
  // 0, 0].
  const first = unit(add([0, 0, 1], axis, -axis[2]));
  return [first, cross(axis, first)];
}

function ring(centre: Point, axis: Point, radius: number): Point[] {
  const [first, second] = acrossOf(axis);
  // Steps of 20 degrees; the last point repeats the first and closes the ring.
  return Array.from({ length: 19 }, (_, i) => {
    const angle = (i * Math.PI) / 9;
    return add(add(centre, first, radius * Math.cos(angle)), second, radius * Math.sin(angle));
  });
}

/** Lower in front than at the nape. */
function collarRing(height: number, radius: number): Point[] {
  return Array.from({ length: 25 }, (_, i) => {
    const angle = (i * Math.PI) / 12;
    return [radius * Math.sin(angle), height - 1.4 * Math.cos(angle), 0.95 * radius * Math.cos(angle) - 1];
  });
}

/**
 * Measures to the bare arm down to the wrist, not to the sleeve with its bags and folds.
 */
function armDistance({ shoulder, elbow, wrist, arm }: Physique, side: Side, at: Point): number {
  const [s, e, w] = [shoulder, elbow, wrist].map(joint => mirror(joint, side));
  return Math.min(
    capsule(s, e, arm[0], arm[1]).distance(...at),
    capsule(e, w, arm[1], arm[2]).distance(...at),
  );
}

/** How far a place lies on the outer side of the arm's bones. */
function asideOfArm({ shoulder, elbow, wrist }: Physique, [x, y, z]: Point): number {
  const at: Point = [Math.abs(x), y, z];
  // The elbow's height decides which bone counts, which suits arms that lead downward.
  const [from, to] = y > elbow[1] ? [shoulder, elbow] : [elbow, wrist];
  const [dx, dy] = unit([to[0] - from[0], to[1] - from[1], 0]);
  // A quarter turn of the bone's direction, seen from the front: for an arm hanging straight down
  // it gives [1, 0, 0], away from the body.
  return dot(add(at, from, -1), [-dy, dx, 0]);
}

/** 0 at the elbow, 1 at the wrist. */
function downSleeve({ elbow, wrist }: Physique, [x, y, z]: Point): number {
  // The same measure as the `sleeve` option, so that the two can be compared.
  const { along, length } = alongBone(elbow, wrist, [Math.abs(x), y, z]);
  return along / length;
}
