/*
 * Dresses her in a striped sweater and laced boots by configuring the shared wardrobe pieces and
 * adding their colours. The laces are laid on the finished surface of the plain boots, so those
 * must exist first; the final boots then join both shapes and choose the paint by the distance to
 * the laces.
 */
import { smoothstep } from '../../../src/math/numbers.ts';
import { alongBone, mirror, SIDES } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import { mix } from '../kit/Frame.ts';
import { layeredNoise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, type Place, type Spot, shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { tube, union } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';
import { boots, SOLE } from '../wardrobe/boots.ts';
import { sweater } from '../wardrobe/sweater.ts';
import { PHYSIQUE } from './build.ts';

const CREAM: Color = [0.84, 0.78, 0.66];
const BRICK: Color = [0.56, 0.16, 0.11];
const LEATHER: Color = [0.36, 0.19, 0.1];
const RUBBER: Color = [0.12, 0.1, 0.08];

const LACES: Color = [0.78, 0.7, 0.52];

const STRIPE = 4.4;

/** Stripes run level round the trunk, and round each sleeve. */
function stripes({ at, side }: Place): Color {
  // Only the fraction of a stripe's period counts: height 102 gives 23.18, so 0.18 and brick,
  // while height 100 gives 22.73, so 0.73 and cream.
  const [x, y] = at;
  const isTrunk = side < 2;
  const down = (isTrunk ? y : downArm(at)) / STRIPE;
  const place = down - Math.floor(down);
  // The yoke stays plain above 138 at the middle, and 0.1 lower for each unit outwards.
  const isPlain = isTrunk && y > PHYSIQUE.shoulder[1] + 3.5 - 0.1 * Math.abs(x);
  const stripe = smoothstep(0, 0.05, place) * smoothstep(0.42, 0.37, place);
  return blendColors(CREAM, BRICK, isPlain || side > 5 ? 0 : stripe);
}

/**
 * Length along the arm from the shoulder, the same for both arms because x loses its sign. The
 * forearm continues from the upper arm's length, so the stripes don't start anew at the elbow.
 */
function downArm([x, y, z]: Point): number {
  const { shoulder, elbow, wrist } = PHYSIQUE;
  const at: Point = [Math.abs(x), y, z];
  const upper = alongBone(shoulder, elbow, at);
  const lower = alongBone(elbow, wrist, at);
  return upper.along < upper.length ? upper.along : upper.length + Math.max(0, lower.along);
}

/**
 * The limit of 18 on x spares the sleeves: the wrists hang at 93.6, below the height of 99 under
 * which the trunk is hidden.
 */
export const stripedSweater = sweater({
  physique: PHYSIQUE,
  sleeve: 0.74,
  collar: { radius: 1.25, rolls: 2 },
  triangles: 3200,
  detail: 1,
  // Apron and trousers cover the rest.
  isHidden: ([x, y, z]) =>
    Math.abs(x) < 18 && (y < 99 || (z > 4 && y < 124 && Math.abs(x) < (y < 108 ? 9 : 6.4))),
  color: stripes,
});

const plainBoots = boots({
  physique: PHYSIQUE,
  triangles: 1900,
  detail: 0.9,
  // The rolled trouser hems reach from 32.5 down to 26 and cover this edge. Raising them above
  // 29.5 would show where the boot ends.
  isHidden: ([, y]) => y > 29.5,
  paint: paintBoot,
});

/** Crossed over the instep and up the shaft. */
const laces = union(
  SIDES.flatMap(side => {
    const eyelet = (row: number, across: number): Point => {
      const [x, y, z] = mirror(PHYSIQUE.ankle, side);
      const height = 3.2 + 2.4 * row;
      // The starting point lies further forward low on the boot, 8.7 at row 0 against 6.5 at the
      // top, as the instep does.
      const depth = 6.5 + 5 * Math.exp(-height / 4);
      return settleOn(plainBoots.shape.distance, [x + across * 1.7, y + height - 1, z + depth], 0.1);
    };
    return Array.from({ length: 7 }, (_, row) => row).flatMap(row =>
      [-1, 1].map(across => {
        // Each lace ends at the eyelet where the opposite one of the next row begins, so the
        // crosses join up.
        const [from, to] = [eyelet(row, across), eyelet(row + 1, -across)];
        // A straight line between the eyelets would cut into the rounded leather, so the middle is
        // settled on the surface too, slightly higher than the ends.
        const middle = settleOn(plainBoots.shape.distance, mix(from, to, 0.5), 0.2);
        return { shape: tube([from, middle, to], 0.24), width: 0 };
      }),
    );
  }),
);

export const leatherBoots: Part = {
  ...plainBoots,
  cell: 0.24,
  shape: new Sculpture().add(plainBoots.shape).add(laces, 0.06),
  paint: spot =>
    laces.distance(...spot.at) < 0.08
      ? { color: shade(LACES, 1 - 0.4 * Math.max(0, spot.hollow)), roughness: 0.9 }
      : paintBoot(spot),
};

function paintBoot({ at: [x, y, z], hollow }: Spot) {
  const cloud = layeredNoise(x / 3, y / 3, z / 3);
  if (y < SOLE) return { color: shade(RUBBER, 1 + 0.3 * cloud), roughness: 0.85 };
  // Salt dries white over the sole, and toes and heels get scuffed.
  const salt = smoothstep(7, 3, y + 2 * cloud);
  // Ridges are scuffed everywhere, toes only in patches where the noise is high.
  const scuffed = Math.max(0, -hollow) + 0.25 * smoothstep(10, 15, z) * smoothstep(-0.1, 0.5, cloud);
  const color = blendColors(shade(LEATHER, 1 + 0.2 * cloud), [0.6, 0.48, 0.36], 0.3 * salt + 0.5 * scuffed);
  return { color: shade(color, 1 - 0.6 * Math.max(0, hollow)), roughness: 0.46 + 0.2 * salt + 0.1 * cloud };
}
