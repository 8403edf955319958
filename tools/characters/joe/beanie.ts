/*
 * Models a knitted cap as a crown and a rolled cuff, and colours its wool. Nearly everything is
 * measured by the height over a slanting rim: where crown and cuff end, which knit a spot shows,
 * and which faces count as underside or hidden. The shape is built while the module loads; the
 * other callbacks run later.
 */
import { headFrame } from '../anatomy/Physique.ts';
import { noise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Distance, Shape } from '../kit/Shape.ts';
import { ellipsoid, thickened, tube } from '../kit/solids.ts';
import { plainKnit, ribKnit } from '../wardrobe/knit.ts';
import { PHYSIQUE } from './build.ts';

const RED: Color = [0.56, 0.13, 0.09];
/**
 * A whole number, so that the ribs meet where the angle jumps at the back.
 */
const RIBS = 44;

/** Height over the lower rim, which rises to the front. */
const overRim: Distance = (_, y, z) => y - 3.7 - 0.17 * (z + 1.6);

/** The lower rim's height at a place on the head. */
export function underBeanie(y: number, z: number): boolean {
  // True from 1.3 above the rim: at z = -1.6 the rim lies at y = 3.7, so this starts beyond y = 5.
  return overRim(0, y, z) > 1.3;
}

/** A red woollen cap, its rim rolled up. */
export const beanie: Part = {
  name: 'hat',
  frame: headFrame(PHYSIQUE),
  shape: beanieShape(),
  cell: 0.14,
  triangles: 1900,
  detail: 1.15,
  side([x, y, z], [nx, ny, nz]) {
    if (ny < -0.35 && overRim(x, y, z) < 1) return 2;
    // Compares the normal with the direction away from the upright axis through z = -1.6; pointing
    // back at that axis means the lining.
    const inwards = nx * x + nz * (z + 1.6) < -2;
    return inwards ? 3 : z > -1.6 ? 0 : 1;
  },
  isHidden: ([x, y, z]) => scalp.distance(x, y, z) < 0.1 && overRim(x, y, z) > 0.6,
  // The cuff has its ribs in the shape itself. The factor 1.15 must match the one in `paint`, or
  // the shading slips off the stitches.
  relief: place => (isCuff(place.at) ? 0 : 0.09 * plainKnit(place.across * 1.15, place.along * 1.15)),
  paint({ at, across, along, hollow }) {
    const [x, y, z] = at;
    const wool = isCuff(at) ? ribKnit(0, along) : plainKnit(across * 1.15, along * 1.15);
    const mottled = blendColors(RED, [0.68, 0.22, 0.14], 0.5 + 0.5 * noise(2.4 * x, 2.4 * y, 2.4 * z));
    return {
      color: shade(mottled, (0.76 + 0.28 * wool) * (1 - 0.6 * Math.max(-0.25, hollow))),
      roughness: 0.95,
    };
  },
};

/**
 * Each radius is 0.05 more than that of the hollow cut from the cap, so the lining falls within
 * the limit in `isHidden`.
 */
const scalp = ellipsoid([0, 3.6, -1.6], [7.95, 9.55, 9.95]);

function isCuff([x, y, z]: readonly [number, number, number]): boolean {
  return overRim(x, y, z) < 4.4;
}

/** A ball of wool with ribs that fade towards the crown. */
function ribbed(thickness: number, depth: number): Shape {
  const ball = ellipsoid([0, 3.6, -1.6], [8.45, 10.1, 10.45]);
  return thickened(ball, thickness, (x, y, z) => {
    const rib = 0.5 + 0.5 * Math.cos(Math.atan2(x, z + 1.6) * RIBS);
    // Grooves are full up to y = 9, half as deep at 11 and gone from 13.
    return 1 - (depth / thickness) * (1 - rib ** 0.6) * Math.min(1, Math.max(0, (13 - y) / 4));
  });
}

function beanieShape(): Shape {
  const crown = new Sculpture()
    .add(ribbed(0.5, 0.12))
    // It is too long for his head, and its tip leans back.
    .add(ellipsoid([0.4, 11.8, -3.8], [5.6, 3.5, 5.4]), 3.5)
    .raise(
      tube(
        [
          [-8, 9.4, 3.4],
          [-3, 13, 3],
          [3, 13.4, 2.2],
          [7, 10.6, 1],
        ],
        [1, 1.8, 1.8, 0.8],
      ),
      -0.5,
      1.8,
    )
    .raise(
      tube(
        [
          [8, 9.2, -4],
          [3, 10.2, -10],
          [-3, 9.6, -10.4],
          [-8, 9, -5],
        ],
        [0.8, 1.8, 1.8, 0.8],
      ),
      -0.6,
      1.8,
    )
    .keep((x, y, z) => 1 - overRim(x, y, z), 0.3);
  // The cuff spans heights 0 to 4.3 over the rim and the crown starts at 1, so the crown's lower
  // edge vanishes inside it.
  const cuff = new Sculpture()
    .add(ribbed(1.25, 0.42))
    .keep((x, y, z) => -overRim(x, y, z), 1)
    .keep((x, y, z) => overRim(x, y, z) - 4.3, 1.1);
  // Hollowed last, so that nothing added before fills the room for the head.
  return crown.add(cuff, 0.2).cut(ellipsoid([0, 3.6, -1.6], [7.9, 9.5, 9.9]), 0.1);
}
