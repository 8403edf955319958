import { mirror, SIDES, signOf } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Point } from '../Figure.ts';
import { layeredNoise, noise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, type Spot, shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { blendMax, blendMin, type Distance, type Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, thickened, tube } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';
import { addLegs } from '../wardrobe/trouserLegs.ts';
import { PHYSIQUE } from './build.ts';

const HEM = 19;
const WAIST = 102;
const BIB_TOP = 128;
const YELLOW: Color = [0.86, 0.6, 0.13];
const STEEL: Color = [0.72, 0.71, 0.68];

/** Half the width of the bib at a height. */
const FRONT_WIDTH = [
  [100, 17],
  [106, 13.5],
  [118, 10.5],
  [130, 9.2],
] as const;
const BACK_WIDTH = [
  [100, 15],
  [112, 9],
  [126, 5],
] as const;
/** How far from the middle a strap runs, from the back to the chest. */
const STRAP = [
  [-14, 4],
  [-6, 9],
  [2, 9.4],
  [14, 7.6],
] as const;

const trunk = torso(PHYSIQUE);
const clipHearts = clipPlaces();

/** Yellow oilskins with a bib, worn over the boots. */
export const bibTrousers: Part = {
  name: 'trousers',
  shape: trousersShape(),
  cell: 0.36,
  triangles: 3600,
  detail: 0.8,
  isHidden: ([x, y, z]) =>
    (y > 76 && trunk.distance(x, y, z) < -0.5) || (y < HEM + 0.2 && legAxisDistance(x, y, z) < 7),
  side: ([, , z]) => (z > -0.5 ? 0 : 1),
  relief: ({ at }) => 0.012 * noise(at[0] * 2.2, at[1] * 2.2, at[2] * 2.2) + 0.05 * seam(at),
  paint,
};

function trousersShape(): Shape {
  const cloth = new Sculpture().add(thickened(trunk, 1.05)).keep(outline, 0.7);
  for (const side of SIDES) cloth.add(strap(signOf(side)), 0.25);
  addLegs(cloth, PHYSIQUE, { loose: 0.9, hem: HEM });
  cloth.add(pocket(), 0.25);
  for (const clip of clips()) cloth.add(clip, 0.08);
  return cloth;
}

/** Negative where the cloth covers the trunk: below the waist, on the bib, and on its smaller piece behind. */
function outline(x: number, y: number, z: number): number {
  const front = Math.max(Math.abs(x) - follow(y, FRONT_WIDTH), y - BIB_TOP, 3 - z);
  const back = Math.max(Math.abs(x) - follow(y, BACK_WIDTH), y - 124, z + 3);
  return blendMin(blendMin(y - WAIST, front, 3), back, 3);
}

function follow(at: number, points: readonly (readonly [number, number])[]): number {
  const next = points.findIndex(([place]) => place > at);
  if (next === 0) return points[0][1];
  if (next < 0) return points[points.length - 1][1];
  const [[a, from], [b, to]] = [points[next - 1], points[next]];
  return from + ((to - from) * (at - a)) / (b - a);
}

function strap(s: number): Shape {
  return {
    low: [s < 0 ? -14 : 1, 118, -18],
    high: [s < 0 ? -1 : 14, 150, 22],
    distance(x, y, z) {
      const beside = Math.abs(x * s - follow(z, STRAP)) - 2.1;
      return blendMax(blendMax(trunk.distance(x, y, z) - 0.8, beside, 0.4), 122 - y, 0.5);
    },
  };
}

/** A flat pocket with a flap on the chest. */
function pocket(): Shape {
  const panel =
    (half: Point, middle: number, thickness: number): Distance =>
    (x, y, z) =>
      Math.max(
        blendMax(Math.abs(x) - half[0], Math.abs(y - middle) - half[1], 1),
        blendMax(trunk.distance(x, y, z) - 1.05 - thickness, 4 - z, 0.2),
      );
  const [bag, flap] = [panel([5.6, 5, 0], 115, 0.35), panel([5.9, 1.9, 0], 119.2, 0.65)];
  return {
    low: [-6, 109, 4],
    high: [6, 122, 24],
    distance: (x, y, z) => Math.min(bag(x, y, z), flap(x, y, z)),
  };
}

/** Where the straps hook into the bib. */
function clipPlaces(): Point[] {
  return SIDES.map(side => settleOn(trunk.distance, mirror([8.2, BIB_TOP - 2.6, 12], side), 1.5));
}

function clips(): Shape[] {
  return clipPlaces().flatMap(([x, y, z]) => [
    tube(
      [
        [x - 1.7, y - 1.2, z - 0.1],
        [x + 1.7, y - 1.2, z - 0.1],
        [x + 1.7, y + 1.6, z - 0.3],
        [x - 1.7, y + 1.6, z - 0.3],
        [x - 1.7, y - 1.2, z - 0.1],
      ],
      0.32,
    ),
    ellipsoid([x, y - 0.3, z], [0.75, 0.75, 0.4]),
  ]);
}

function legAxisDistance(x: number, y: number, z: number): number {
  const { knee, ankle } = PHYSIQUE;
  return capsule(knee, ankle, 0).distance(Math.abs(x), y, z);
}

/** Welded seams along the hems, from −1 to 1. */
function seam([x, y, z]: Point): number {
  const toEdge = y < 60 ? y - HEM : Math.min(-outline(x, y, z), 9);
  return Math.exp(-(((toEdge - 1.7) / 0.22) ** 2)) * -1;
}

function paint({ at, hollow }: Spot) {
  const [x, y, z] = at;
  for (const [cx, cy, cz] of clipHearts) {
    const isSteel = Math.abs(x - cx) < 2.1 && Math.abs(y - cy - 0.2) < 1.9 && z > cz - 0.35;
    if (isSteel)
      return { color: shade(STEEL, 1 - 0.5 * Math.max(0, hollow)), roughness: 0.4, metalness: 0.4 };
  }
  const cloud = layeredNoise(x / 7, y / 9, z / 7);
  let color = shade(YELLOW, 1 + 0.07 * cloud - 0.35 * Math.max(-0.25, hollow) + 0.25 * seam(at));
  // Fish, tar and rain leave their marks where he kneels and wipes his hands.
  const low = Math.max(0, (52 - y) / 60) + 0.5 * Math.exp(-(((y - 92) / 9) ** 2));
  color = blendColors(
    color,
    [0.42, 0.33, 0.2],
    0.55 * Math.max(0, low + 0.6 * layeredNoise(x / 3, y / 4, z / 3) - 0.25),
  );
  return { color, roughness: 0.42 + 0.1 * cloud };
}
