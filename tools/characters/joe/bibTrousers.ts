import { mirror, SIDES, signOf } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Point } from '../Figure.ts';
import type { Part } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { blendMax, type Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, thickened, tube } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';
import { addLegs } from '../wardrobe/trouserLegs.ts';
import { BIB_TOP, besideStrap, bibOutline, HEM, STRAP_WIDTH } from './bibPattern.ts';
import { PHYSIQUE } from './build.ts';
import { oilskinRelief, paintOilskin, paintSteel } from './oilskin.ts';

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
  relief: oilskinRelief,
  paint(spot) {
    const [x, y, z] = spot.at;
    const isClip = clipHearts.some(([cx, cy, cz]) => {
      return Math.abs(x - cx) < 2.1 && Math.abs(y - cy - 0.2) < 1.9 && z > cz - 0.35;
    });
    return isClip ? paintSteel(spot) : paintOilskin(spot);
  },
};

function trousersShape(): Shape {
  const cloth = new Sculpture().add(thickened(trunk, 1.05)).keep(bibOutline, 0.7);
  for (const side of SIDES) cloth.add(strap(signOf(side)), 0.25);
  addLegs(cloth, PHYSIQUE, { loose: 0.9, hem: HEM });
  for (const clip of clips()) cloth.add(clip, 0.08);
  return cloth;
}

function strap(s: number): Shape {
  return {
    low: [s < 0 ? -14 : 1, 118, -18],
    high: [s < 0 ? -1 : 14, 150, 22],
    distance(x, y, z) {
      const beside = besideStrap(x, z) - STRAP_WIDTH / 2;
      return blendMax(blendMax(trunk.distance(x, y, z) - 0.8, beside, 0.4), 122 - y, 0.5);
    },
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
