/*
 * Grows the white hair of the head as three parts: a beard with its moustache, brows, and hair at
 * the nape. Each lays strands over a base solid with flowOver and melts them together, with chance
 * drawn from a fixed seed so that a rebuild gives the same hair. The shapes are made while the
 * module loads, so bulk, EDGE, ROWS and moustache must stand above beard. Relief and paint both
 * read hair(), which puts the lighter streaks on the raised hairs.
 */
import { seededRandom, smoothstep } from '../../../src/math/numbers.ts';
import { head } from '../anatomy/head.ts';
import { headFrame } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import { noise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, type Place, type Spot, shade } from '../kit/Part.ts';
import { type Profile, valueAt } from '../kit/profile.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, tube, union } from '../kit/solids.ts';
import { flowOver, strand } from '../kit/strands.ts';
import { FEATURES, PHYSIQUE } from './build.ts';

const WHITE: Color = [0.83, 0.81, 0.77];
const frame = headFrame(PHYSIQUE);

/** From the sideburns along the jaw to the chin. */
const jaws = [-1, 1].map(s => {
  const way: Point[] = [
    [7 * s, 6, 1],
    [6.9 * s, -1.5, 1.2],
    [3.6 * s, -9.5, 4],
  ];
  return { shape: tube(way, [0.8, 1.1, 2.2]), width: 2 };
});

/** The mass of the beard, over which its strands run. */
const bulk = union([
  { shape: ellipsoid([0, -9.6, 4.9], [6.3, 6, 5.3]), width: 0 },
  ...jaws,
  { shape: capsule([0, -12, 5.5], [0, -16, 5.7], 3.6, 1.7), width: 3 },
]);

/** Where the beard begins, from the middle to the side: under the lip, over the cheek, up to the sideburn. */
const EDGE: Profile = [
  [0, -7.9],
  [1, -7.8],
  [3, -6.1],
  [5, -4.8],
  [6, -3.7],
  [7, 3],
  [8, 7],
];

function edge(x: number): number {
  return valueAt(EDGE, Math.abs(x));
}

/** Strands in each row from the cheeks to the throat, and how far to the side the row reaches. */
const ROWS = [
  [17, 7.7],
  [17, 7.4],
  [15, 6.7],
  [13, 5.6],
  [10, 4.2],
  [6, 2.4],
] as const;

/**
 * Built once for two users: beardShape puts it on, and hair() measures against it to find where
 * hairs run sideways.
 */
const moustache = moustacheShape();

export const beard: Part = {
  name: 'beard',
  frame,
  shape: beardShape(),
  cell: 0.14,
  triangles: 4200,
  detail: 1.4,
  isHidden: ([x, y, z]) => z < 3 && Math.abs(x) < 5.4 && y > -11,
  side: ([, , z], [, , nz]) => (nz > -0.25 || z > 6 ? 0 : 1),
  relief: hairRelief,
  paint,
};

function beardShape(): Shape {
  // Strands share one sequence of numbers, so one more or one fewer draw changes every strand
  // after it.
  const random = seededRandom(3);
  const between = (a: number, b: number) => a + (b - a) * random();
  // The limit is negative below the edge, so the bare mass is trimmed there. It must come before
  // the strands and the moustache, which would otherwise be cut at the same line.
  const hair = new Sculpture().add(bulk).keep((x, y) => 0.8 * (y - edge(x)), 1);
  ROWS.forEach(([count, reach], row) => {
    for (let i = 0; i < count; i++) {
      // Odd rows shift by half a step to cover the gaps. With 17 strands the shares run from −0.97
      // to 0.91 in row 0 and from −0.91 to 0.97 in row 1; the clamp catches what chance pushes
      // past 1.
      const share = ((i + 0.5 * (row % 2) + 0.25) / count) * 2 - 1 + between(-0.03, 0.03);
      const x = reach * Math.max(-1, Math.min(1, share));
      if (Math.abs(x) > 6.5 && row > 2) continue;
      const phase = between(0, 6);
      const way = flowOver(bulk, {
        from: [x, edge(x) - 0.3 - 1.55 * row + between(-0.3, 0.3), 9.5 - 0.13 * x * x],
        length: between(3.8, 5.4) * (Math.abs(x) < 6 ? 1 : 0.8),
        // Down with a sway of its own phase, and drawn to the middle the further out it is: −0.5
        // at px = 5. This narrows the beard.
        towards: ([px, py]) => [0.32 * Math.sin(0.9 * py + phase) - 0.1 * px, -1, 0],
        // The root starts 0.15 under the surface, so no gap shows; the strand stands highest, at
        // 0.47, near t = 0.71.
        height: t => -0.15 + 0.62 * Math.sin(2.2 * t),
      });
      hair.add(strand(way, between(0.62, 0.92)), 0.24);
    }
  });
  for (const s of [-1, 1]) {
    // Down from the sideburns, and back over the jaw.
    for (let i = 0; i < 24; i++) {
      // Twelve pairs a side: i = 0 and 1 start at the sideburn with t = 0, i = 22 and 23 at the
      // jaw with t = 1. The second of a pair lies 1.5 further back.
      const [t, back] = [Math.floor(i / 2) / 11, i % 2];
      const way = flowOver(bulk, {
        from: [s * 8, 4.8 - 12.9 * t + between(-0.4, 0.4), 1.7 + 2 * t - 1.5 * back],
        length: between(3.4, 4.6),
        towards: () => [-0.15 * s, -1, 0.3],
        height: u => -0.28 + 0.2 * t + 0.36 * Math.sin(2.2 * u),
      });
      hair.add(strand(way, between(0.36, 0.46) + 0.25 * t), 0.24);
    }
  }
  return hair.add(moustache, 0.22);
}

/** Two wings that hang over the upper lip and curl up at their ends. */
function moustacheShape(): Shape {
  // Only the ground over which the wisps flow; it is not itself added to the moustache.
  const lip = union([
    { shape: ellipsoid([0, -6.3, 6.9], [3.6, 2.6, 2.9]), width: 0 },
    { shape: bulk, width: 1.5 },
  ]);
  const wisps = [
    [0.05, -5.15, 5.8, 0.56],
    [0.08, -5.6, 6.3, 0.68],
    [0.3, -6.15, 5.6, 0.62],
    [0.6, -6.55, 4.3, 0.5],
    [0.7, -5.35, 3.6, 0.5],
  ] as const;
  const wings = [-1, 1].flatMap(s =>
    wisps.map(([x, y, length, radius], i) => {
      const way = flowOver(lip, {
        from: [s * x, y, 10],
        length: length * (s > 0 ? 1 : 0.95),
        // Falls at −0.46 up to 2.1 from the middle, is level near 2.84 and rises beyond, which
        // curls the ends.
        towards: ([px]) => [s, -0.46 + 0.62 * Math.max(0, Math.abs(px) - 2.1), 0],
        height: t => 0.15 + 0.5 * Math.sin(2.4 * t) + 0.04 * i,
        steps: 7,
      });
      return { shape: strand(way, radius, 0.1), width: 0.22 };
    }),
  );
  return union(wings);
}

/** Bushy brows, whose ends stand up. */
export const brows: Part = {
  name: 'brows',
  frame,
  shape: browShape(),
  cell: 0.1,
  triangles: 800,
  detail: 2.4,
  side: (_, [, , nz]) => (nz > -0.2 ? 0 : 1),
  relief: hairRelief,
  paint,
};

function browShape(): Shape {
  const random = seededRandom(8);
  const forehead = head(FEATURES);
  const hair = new Sculpture();
  for (const s of [-1, 1]) {
    for (let i = 0; i < 13; i++) {
      const t = i / 12;
      const row = i % 2;
      const from: Point = [
        s * (1.35 + 3.7 * t),
        2.75 + 0.75 * Math.sin(2.7 * t) - 0.25 * t + 0.4 * row + 0.2 * (random() - 0.5),
        8,
      ];
      const way = flowOver(forehead, {
        from,
        length: 1.5 + 0.7 * random(),
        // Inner hairs point up (0.4) and outer ones down (−0.55). Each call draws a number, so how
        // often flowOver asks also shifts the hairs that follow.
        towards: () => [s, 0.4 - 0.95 * t + 0.3 * (random() - 0.5), 0],
        height: u => 0.12 + 0.42 * u,
        steps: 5,
      });
      hair.add(strand(way, 0.4 - 0.12 * t, 0.07), 0.1);
    }
  }
  return hair;
}

/** Short hair at the nape, under the cap. */
export const nape: Part = {
  name: 'hair',
  frame,
  shape: napeShape(),
  cell: 0.16,
  triangles: 1100,
  detail: 1,
  // Drops what the cap covers, and the inner surface within an ellipsoid slightly smaller than the
  // skull's.
  isHidden: ([x, y, z]) =>
    y > 4.6 || (Math.hypot(x / 7.9, (y - 3.2) / 9.3, (z + 1.9) / 9.8) < 0.97 && y > -3),
  side: () => 0,
  relief: hairRelief,
  paint,
};

function napeShape(): Shape {
  const random = seededRandom(5);
  const skull = union([
    { shape: ellipsoid([0, 3.2, -1.9], [8.15, 9.5, 10]), width: 0 },
    { shape: ellipsoid([0, -3, -4.6], [6.4, 5.4, 5]), width: 3 },
  ]);
  // Keeps the skull's surface above y = −4.6 and behind a wavy line near z = −2.6. The strands
  // come later and may hang past both.
  const hair = new Sculpture()
    .add(skull)
    .keep((_x, y) => -4.6 - y, 0.8)
    .keep((_x, y, z) => z + 2.6 + 0.5 * Math.sin(2.6 * y), 0.8);
  for (let row = 0; row < 3; row++) {
    for (let i = 0; i < 19; i++) {
      const angle = ((i + 0.5 * (row % 2)) / 18.5) * 2.8 - 1.4;
      const way = flowOver(skull, {
        from: [8 * Math.sin(angle), 2.5 - 2.2 * row, -1.2 - 8 * Math.cos(angle)],
        length: 3.6 + random(),
        towards: () => [0.35 * Math.sin(1.7 * i), -1, 0],
        height: t => -0.15 + 0.5 * t,
        steps: 6,
      });
      hair.add(strand(way, 0.66 + 0.2 * random()), 0.22);
    }
  }
  return hair;
}

/** Fine hairs from −1 to 1, which follow the strands: down in the beard, sideways in brows and moustache. */
function hair([x, y, z]: Point): number {
  // The first test finds the brows. The box round the moustache comes before its distance, which
  // is costlier to work out.
  const isAcross = (y > 1 && z > 4) || (Math.abs(x) < 6.5 && y > -8 && moustache.distance(x, y, z) < 0.12);
  // Each strand begins elsewhere, or the lumps would lie in rows.
  const start = 7 * noise(2.3 * x, isAcross ? 2.3 * y : 3, 2.3 * z);
  // Slow change along a hair and fast change across it make long streaks. For hanging hair the
  // start ignores y, so it stays the same all the way down a strand.
  return isAcross ? noise(0.9 * x + start, 5 * y, 5 * z) : noise(5 * x, 0.7 * y + start, 5 * z);
}

function hairRelief({ at }: Place): number {
  return 0.014 * hair(at);
}

function paint({ at, hollow }: Spot) {
  const [x, y, z] = at;
  // Grooves darken freely, a hollow of 0.5 by 0.275, but ridges brighten by 0.08 at most.
  let color = shade(WHITE, 1 + 0.05 * hair(at) - 0.55 * Math.max(-0.15, hollow));
  // Some grey is left, and tea has tinged the moustache.
  color = blendColors(color, shade(color, 0.74), 0.7 * smoothstep(0.1, 0.7, noise(x / 2.4, y / 5, z / 2.4)));
  const tinge = Math.exp(-((x / 2.3) ** 2) - ((y + 6.6) / 1.1) ** 2);
  return { color: blendColors(color, [0.68, 0.53, 0.36], 0.35 * tinge), roughness: 0.7 };
}
