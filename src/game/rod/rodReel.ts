/*
 * Assembles the reel from boxes, turned profiles, rings and tubes, placed in the rod's frame in
 * their rest position. Rotor and spool parts are turned about a line parallel to the rod at
 * REEL_AXIS_Z, while the crank's parts sit on an axis across it at CRANK_AXIS_Y. The motion passed
 * with a part tells which group it moves with; parts without one stay fixed to the rod.
 */
import { Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import {
  cylinderPart,
  lathePart,
  roundedBoxPart,
  torusPart,
  tubePart,
} from '../../render/parts/partShapes.ts';
import type { AddRodPart, Profile } from './buildRodGeometry.ts';
import { REEL_MOTION, type RodMaterial } from './rodMaterials.ts';
import { BAIL_PIVOT_Y, CRANK_AXIS_Y, REEL_AXIS_Z } from './rodShape.ts';

/**
 * The one motion left out, `line`, is given to the stretches of line in rodGuides.ts.
 */
const { fixed, rotor, bail, crank, spool, braid } = REEL_MOTION;
const FLAT = Math.PI / 2;
/** Half the way between the rotor's two arms. */
const BAIL_RADIUS = 0.0322;

/** Parts that are turned about the reel's own axis. */
const LATHES: readonly (readonly [RodMaterial, motion: number, segments: number, Profile])[] = [
  [
    'gold',
    fixed,
    28,
    [
      [0.018, 0.348],
      [0.0205, 0.353],
      [0.0208, 0.357],
      [0.006, 0.3572],
    ],
  ],
  [
    'body',
    rotor,
    32,
    [
      [0.006, 0.356],
      [0.017, 0.358],
      [0.0235, 0.362],
      [0.0268, 0.37],
      [0.0275, 0.381],
      [0.0262, 0.386],
    ],
  ],
  [
    'gold',
    rotor,
    32,
    [
      [0.0262, 0.386],
      [0.0248, 0.3865],
    ],
  ],
  [
    'gold',
    spool,
    36,
    [
      [0.0282, 0.375],
      [0.0288, 0.381],
      [0.0285, 0.388],
      [0.0252, 0.392],
      [0.0238, 0.393],
    ],
  ],
  [
    'braid',
    braid,
    36,
    [
      [0.0236, 0.3925],
      [0.0238, 0.395],
      [0.0238, 0.41],
      [0.0236, 0.4125],
    ],
  ],
  [
    'gold',
    spool,
    24,
    [
      [0.0205, 0.3922],
      [0.0205, 0.4128],
    ],
  ],
  [
    'gold',
    spool,
    36,
    [
      [0.0236, 0.4125],
      [0.0262, 0.4135],
      [0.0266, 0.4155],
      [0.0235, 0.418],
      [0.016, 0.4195],
      [0.012, 0.42],
    ],
  ],
  [
    'drag',
    spool,
    24,
    [
      [0.012, 0.42],
      [0.0125, 0.422],
      [0.0126, 0.431],
      [0.0118, 0.4341],
      [0.009, 0.4355],
      [0, 0.436],
    ],
  ],
];

/**
 * Heights are the rod's own, as in LATHES. The open upper end at 0.352 is hidden in the gold
 * collar, which starts at 0.348 with the same radius.
 */
const HOUSING: Profile = [
  [0, 0.279],
  [0.006, 0.28],
  [0.0125, 0.286],
  [0.0185, 0.298],
  [0.0225, 0.314],
  [0.0238, 0.33],
  [0.0228, 0.342],
  [0.0198, 0.35],
  [0.018, 0.352],
];

/**
 * Unlike the other profiles this one starts at its own zero; addCrank lays it along x and moves it
 * into place.
 */
const KNOB: Profile = [
  [0.003, 0],
  [0.0062, 0.0015],
  [0.0071, 0.007],
  [0.0068, 0.018],
  [0.0048, 0.0225],
  [0, 0.0235],
];

/** The spinning reel under the hand: the crank on the left, the line roller on the right. */
export function addReel(add: AddRodPart) {
  add('metal', roundedBoxPart(0.011, 0.062, 0.004, 0.0015, 2), composeMatrix(0, 0.405, -0.0118));
  // The tilt leads the stem from the foot, near height 0.402 and z −0.014, down to the housing,
  // near 0.352 and −0.076.
  add('metal', roundedBoxPart(0.0072, 0.02, 0.08, 0.0032, 3), composeMatrix(0, 0.377, -0.045, -0.675));
  add('metal', roundedBoxPart(0.0082, 0.03, 0.012, 0.004, 3), composeMatrix(0, 0.352, -0.072, -0.35));
  // Flattened to 0.82 across x, the housing is at most 0.0195 to a side instead of 0.0238, which
  // is where addHousingCovers puts its discs.
  add('metal', lathePart(HOUSING, 32), composeMatrix(0, 0, REEL_AXIS_Z, 0, 0, 0, 0.82, 1, 1));
  for (const [material, motion, segments, profile] of LATHES) {
    add(material, lathePart(profile, segments), composeMatrix(0, 0, REEL_AXIS_Z), motion);
  }
  addHousingCovers(add);
  addBail(add);
  addCrank(add);
}

/** Lays a cylinder along x. */
const acrossAt = (x: number, y: number) => composeMatrix(x, y, REEL_AXIS_Z, 0, 0, FLAT);

function addHousingCovers(add: AddRodPart) {
  for (const side of [1, -1]) {
    add('body', cylinderPart(0.0142, 0.0148, 0.0022, 28), acrossAt(0.0188 * side, CRANK_AXIS_Y));
    const rim = composeMatrix(0.0197 * side, CRANK_AXIS_Y, REEL_AXIS_Z, 0, FLAT);
    add('gold', torusPart(0.0145, 0.0007, 6, 32), rim);
  }
  // The longer boss on the left reaches x −0.0305 and so overlaps the crank's hub, which begins at
  // −0.0275.
  add('metal', cylinderPart(0.0068, 0.0085, 0.011, 18), acrossAt(-0.025, CRANK_AXIS_Y));
  add('gold', cylinderPart(0.0045, 0.0045, 0.004, 12), acrossAt(0.021, CRANK_AXIS_Y));
}

function addBail(add: AddRodPart) {
  // The arms turn with the rotor; the pivots on their outer faces belong to the bail, so that it
  // can swing against the arms.
  for (const side of [1, -1]) {
    const arm = composeMatrix(0.0285 * side, 0.382, REEL_AXIS_Z);
    add('body', roundedBoxPart(0.0065, 0.044, 0.013, 0.002, 2), arm, rotor);
    const pivot = composeMatrix(BAIL_RADIUS * side, BAIL_PIVOT_Y, REEL_AXIS_Z);
    add('polished', roundedBoxPart(0.003, 0.012, 0.008, 0.001, 1), pivot, bail);
  }
  // 17 points make 16 steps of a half circle from the right pivot to the left one. Halfway, at i =
  // 8, the wire is farthest from the rod, at z −0.1165, and 6 mm above the pivots.
  const wire = Array.from({ length: 17 }, (_, i) => {
    const angle = (Math.PI * i) / 16;
    const rise = Math.sin(angle);
    return new Vector3(
      BAIL_RADIUS * Math.cos(angle),
      BAIL_PIVOT_Y + 0.006 * rise,
      REEL_AXIS_Z - BAIL_RADIUS * rise,
    );
  });
  add('polished', tubePart(wire, 0.0011, 40, 6), undefined, bail);
  // The roller's centre lies on the wire's arc about 20° from the right pivot: 0.0322 · cos 20°
  // gives x 0.0302. A change to BAIL_RADIUS or to the arc means working this out again.
  add('gold', cylinderPart(0.0032, 0.0032, 0.006, 12), composeMatrix(0.0302, 0.4045, -0.0955, FLAT), bail);
}

/**
 * From the housing outward, hub, arm, pin and knob each overlap the one before. The arm spans
 * heights 0.272 to 0.330 and so covers both the axis at 0.327 and the knob at 0.275.
 */
function addCrank(add: AddRodPart) {
  add('metal', cylinderPart(0.0052, 0.0052, 0.008, 12), acrossAt(-0.0315, CRANK_AXIS_Y), crank);
  add(
    'gold',
    roundedBoxPart(0.0038, 0.058, 0.0075, 0.0018, 2),
    composeMatrix(-0.036, 0.301, REEL_AXIS_Z),
    crank,
  );
  add('polished', cylinderPart(0.0026, 0.0026, 0.01, 8), acrossAt(-0.042, 0.275), crank);
  add('knob', lathePart(KNOB, 16), acrossAt(-0.046, 0.275), crank);
}
