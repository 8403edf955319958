import type { Point } from '../Figure.ts';
import { mix, turned } from '../kit/Frame.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, tube, union } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';

/** What makes a face somebody's own. Its space has the eyes at y = 0, the ears near z = 0 and the chin at −12. */
export interface Features {
  jawWidth: number;
  /** How far the chin is pulled up. */
  chinLift: number;
  chinRadius: number;
  browRadius: number;
  /** Size of the nose; 1 is a plain one. */
  nose: number;
  /** How far its tip stands out, in shares of a plain one. */
  noseReach: number;
  /** From the middle to a corner. */
  mouthWidth: number;
  /** How much the corners of the mouth rise. */
  smile: number;
  lipFullness: number;
  /** Height of the opening between the lips. */
  mouthGap: number;
  eyeRadius: number;
  /** How far the lids open above and below the middle of the eye. */
  upperLid: number;
  lowerLid: number;
  ear: number;
  neck: number;
  /** 0 for a smooth face, 1 for lines round the eyes and on the forehead. */
  age: number;
}

const EYE_ASIDE = 3.3;

/** Middle of the left eyeball; larger eyes lie deeper. */
export function eyeCentre({ eyeRadius }: Features): Point {
  return [EYE_ASIDE, 0, 6.45 - 0.75 * (eyeRadius - 1.78)];
}

/** Height of the line between the lips. */
export function mouthHeight({ smile }: Features, x: number): number {
  return -6.75 + smile * x * x;
}

/** How far the lips bulge to the front. */
export function mouthFront(x: number): number {
  return 9.42 - 0.17 * x * x;
}

/** Negative in the almond between the lids of both eyes. */
export function eyeOpening(features: Features, x: number, y: number, z: number): number {
  const { eyeRadius, upperLid, lowerLid } = features;
  const [aside, , depth] = eyeCentre(features);
  const outward = (Math.abs(x) - aside) / (0.84 * eyeRadius);
  // Blunt corners: a slit that runs out to nothing would leave crumbs of skin.
  const beyond = eyeRadius * (Math.abs(outward) - 0.93);
  // The outer corner lies a little lower.
  const corner = -0.1 - 0.1 * outward;
  const arch = 1 - outward * outward;
  return Math.max(
    y - corner - (upperLid - corner) * arch,
    corner - (lowerLid + corner) * arch - y,
    depth + 0.25 - z,
    beyond,
  );
}

/** Both lips, as thick as they are painted. */
export function lips(features: Features, thickness = 0): Shape {
  const { mouthWidth } = features;
  const steps = Array.from({ length: 15 }, (_, i) => mouthWidth * (i / 7 - 1));
  const lip = (side: 1 | -1) => {
    const [rise, full] = side > 0 ? [0.34, 0.42] : [-0.46, 0.56];
    const width = (x: number) => Math.sqrt(Math.max(0, 1 - (x / (mouthWidth + 0.15)) ** 2));
    const points = steps.map((x): Point => {
      // The upper lip has two peaks under the nose.
      const peak = side > 0 ? 0.06 * Math.exp(-(((Math.abs(x) - 0.6) / 0.4) ** 2)) : 0;
      return [x, mouthHeight(features, x) + rise * width(x) + peak, mouthFront(x) - 0.13];
    });
    return tube(
      points,
      steps.map(x => 0.15 + thickness + features.lipFullness * full * width(x)),
    );
  };
  return union([
    { shape: lip(1), width: 0 },
    { shape: lip(-1), width: 0 },
  ]);
}

export function head(features: Features): Sculpture {
  const face = new Sculpture();
  addSkull(face, features);
  addNose(face, features);
  addMouth(face, features);
  addLids(face, features);
  addEars(face, features);
  if (features.age > 0) addLines(face, features.age);
  return face;
}

function addSkull(face: Sculpture, { jawWidth, chinLift, chinRadius, browRadius, neck }: Features) {
  face
    .add(ellipsoid([0, 3.4, -1.6], [8, 9.6, 10]))
    .add(ellipsoid([0, -3.6 + 0.6 * chinLift, 2.3], [jawWidth, 8.6 - 0.4 * chinLift, 6.6]), 3);
  for (const s of [-1, 1]) {
    face.add(capsule([s * (jawWidth - 1.6), chinLift - 6.5, 0.5], [s * 1.2, chinLift - 10.7, 5.5], 1.5), 2.5);
  }
  face.add(ellipsoid([0, chinLift - 10.6, 6], [chinRadius, 2, 2.1]), 2);
  face.add(capsule([0, -6, -2.2], [0, -20, -3.2], neck, neck + 0.5), 2.5);
  for (const s of [-1, 1]) {
    face.add(ellipsoid([s * 4, -3.3, 6], [2.5, 2.1, 2.3]), 2.6);
    const brow: Point[] = [
      [s, 1.9, 7.7],
      [s * 3.2, 2.6, 7.3],
      [s * 5.4, 1.9, 5.6],
    ];
    face.add(tube(brow, [browRadius, browRadius, 0.6 * browRadius]), 2);
  }
}

function addNose(face: Sculpture, { nose, noseReach, eyeRadius }: Features) {
  const forward = (depth: number) => 8.2 + noseReach * (depth - 8.2);
  const socket = eyeRadius / 1.78;
  for (const s of [-1, 1]) {
    face.cut(ellipsoid([s * EYE_ASIDE, 0.1, 9.6], [2.1 * socket, 1.45 * socket, 2.2]), 1.2);
  }
  face
    .add(capsule([0, 1.3, 8.2], [0, -2.6, forward(10.3)], 0.75, 1.05 * nose), 1.3)
    .add(ellipsoid([0, -3, forward(10.5)], [1.45 * nose, 1.3 * nose, 1.35 * nose]), 0.9);
  for (const s of [-1, 1]) {
    face
      .add(ellipsoid([s * 1.45 * nose, -3.35, forward(9.45)], [0.85 * nose, 0.8 * nose, 1.1 * nose]), 0.85)
      .cut(ellipsoid([s * 0.72 * nose, -4.55, forward(10)], [0.42 * nose, 0.36, 0.6 * nose]), 0.45);
  }
}

function addMouth(face: Sculpture, features: Features) {
  const { mouthWidth } = features;
  face.add(ellipsoid([0, -6.6, 6.7], [3.3, 2.3, 2.35]), 1.6).add(lips(features), 0.35);
  const gap: Shape = {
    low: [-mouthWidth - 0.1, -7.4, 5.9],
    high: [mouthWidth + 0.1, -5.6, 11],
    distance(x, y, z) {
      const open = 0.04 + 0.09 * Math.sqrt(Math.max(0, 1 - (x / (mouthWidth + 0.1)) ** 2));
      const height = Math.abs(y - mouthHeight(features, x)) - features.mouthGap * open;
      return Math.max(height, Math.abs(x) - mouthWidth, 6 - z);
    },
  };
  face.cut(gap, 0.16);
  const corner = mouthHeight(features, mouthWidth + 0.1);
  for (const s of [-1, 1]) face.cut(ellipsoid([s * (mouthWidth + 0.4), corner, 8.55], [0.3, 0.4, 0.4]), 1);
  face.cut(capsule([0, -4.9, 9.75], [0, -5.7, 9.55], 0.22), 0.5);
}

function addLids(face: Sculpture, features: Features) {
  const { eyeRadius, upperLid, lowerLid, age } = features;
  const [, , depth] = eyeCentre(features);
  // With the years the skin under the brows grows full and hangs a little over the outer corners.
  for (const s of age > 0 ? [-1, 1] : []) {
    const fullness = tube(
      [
        [s * 1.9, 1.75, 7.2],
        [s * 3.5, 2, 7.5],
        [s * 5.3, 1, 6.3],
      ],
      [0.3, 0.75 * age, 0.6 * age],
    );
    face.add(fullness, 0.9);
  }
  for (const s of [-1, 1]) face.add(ellipsoid([s * EYE_ASIDE, 0, depth], eyeRadius + 0.26), 0.45);
  const opening: Shape = {
    low: [-EYE_ASIDE - 2.6, -lowerLid - 0.8, depth],
    high: [EYE_ASIDE + 2.6, upperLid + 0.8, depth + 4],
    distance: (x, y, z) => eyeOpening(features, x, y, z),
  };
  face.cut(opening, 0.14);
  for (const s of [-1, 1]) face.cut(ellipsoid([s * EYE_ASIDE, 0, depth], eyeRadius + 0.03));
}

function addEars(face: Sculpture, { ear }: Features) {
  for (const s of [-1, 1]) {
    const axes = turned(-8, -20 * s);
    const [, up, front] = axes;
    const place = (aside: number, height: number, forward: number): Point => [
      s * (7.75 + aside) + height * up[0] + forward * front[0],
      -0.6 + height * up[1] + forward * front[1],
      -1.6 + height * up[2] + forward * front[2],
    ];
    const rim = Array.from({ length: 16 }, (_, i) => {
      const angle = ((-60 + (275 * i) / 15) * Math.PI) / 180;
      const width = Math.sin(angle) > -0.3 ? 1.6 : 1.28;
      return place(0.75, ear * (2.75 * Math.sin(angle) + 0.15), -ear * width * Math.cos(angle));
    });
    face
      .add(ellipsoid(place(0, 0, 0), [0.75, 3.1 * ear, 1.9 * ear], axes), 0.7)
      .add(tube(rim, 0.36), 0.25)
      .cut(ellipsoid(place(1, 0.1, 0.35), [0.75, 1.7 * ear, 0.85 * ear], axes), 0.5)
      .add(ellipsoid(place(0.3, -2.6 * ear, 0.7 * ear), [0.55, 0.8, 0.7], axes), 0.5);
  }
}

/** Lines that laughter and weather leave round the eyes, beside the nose and on the forehead. */
const LINES: readonly { way: Point[]; depth: number }[] = [
  {
    way: [
      [5.95, 0.6, 6.6],
      [6.3, 1.3, 6.1],
      [7.4, 2.3, 4.3],
    ],
    depth: 0.16,
  },
  {
    way: [
      [6.05, -0.1, 6.5],
      [6.5, 0.1, 6],
      [7.6, 0.3, 4.1],
    ],
    depth: 0.16,
  },
  {
    way: [
      [5.95, -1, 6.7],
      [6.4, -1.5, 6],
      [7.2, -2.6, 4.6],
    ],
    depth: 0.14,
  },
  {
    way: [
      [1.7, -1, 8.6],
      [2.9, -2, 8.6],
      [4.4, -1.7, 8],
    ],
    depth: 0.13,
  },
  {
    way: [
      [2.1, -3, 9.4],
      [3.1, -4.4, 9],
      [3.7, -6, 8.4],
    ],
    depth: 0.2,
  },
  {
    way: [
      [0, 5, 8.5],
      [2.2, 5.3, 8.2],
      [4.6, 4.7, 6.8],
    ],
    depth: 0.12,
  },
  {
    way: [
      [0.7, 1.5, 9],
      [0.6, 2.6, 8.9],
      [0.8, 3.6, 8.7],
    ],
    depth: 0.06,
  },
];

function addLines(face: Sculpture, age: number) {
  const skin = face.distance;
  const lines = LINES.flatMap(({ way, depth }) =>
    [-1, 1].map(s => {
      const points = way.map(([x, y, z]) => settleOn(skin, [s * x, y, z]));
      const [from, middle, to] = points;
      const bent = [
        from,
        settleOn(skin, mix(from, middle, 0.5)),
        middle,
        settleOn(skin, mix(middle, to, 0.5)),
        to,
      ];
      return { line: tube(bent, [0.15, 0.32, 0.38, 0.3, 0.1]), depth };
    }),
  );
  for (const { line, depth } of lines) face.raise(line, -depth * age, 0.38);
}
