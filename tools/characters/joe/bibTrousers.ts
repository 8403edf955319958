/*
 * Cuts the oilskins from the trunk's own solid: a thickened copy is trimmed to the bib's outline,
 * then straps and legs are joined on. The trunk is exported because the buckles settle on it and
 * the sweater is hidden against it. It must be made before the part, whose shape is built while
 * the module loads.
 */
import { SIDES, signOf } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Part } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { blendMax, type Shape } from '../kit/Shape.ts';
import { capsule, thickened } from '../kit/solids.ts';
import { addLegs } from '../wardrobe/trouserLegs.ts';
import { besideStrap, bibOutline, HEM, STRAP_WIDTH } from './bibPattern.ts';
import { PHYSIQUE } from './build.ts';
import { oilskinRelief, paintOilskin } from './oilskin.ts';

export const trunk = torso(PHYSIQUE);

/** Yellow oilskins with a bib, worn over the boots. */
export const bibTrousers: Part = {
  name: 'trousers',
  shape: trousersShape(),
  cell: 0.36,
  triangles: 5200,
  detail: 0.8,
  // Drops the lining against the body, and near the hem whatever lies within 7 of the leg's axis.
  isHidden: ([x, y, z]) =>
    (y > 76 && trunk.distance(x, y, z) < -0.5) || (y < HEM + 0.2 && legAxisDistance(x, y, z) < 7),
  side: ([, , z]) => (z > -0.5 ? 0 : 1),
  relief: oilskinRelief,
  paint: paintOilskin,
};

function trousersShape(): Shape {
  // The outline trims only what is there already, so the straps, which rise above the bib, must
  // follow it.
  const cloth = new Sculpture().add(thickened(trunk, 1.05)).keep(bibOutline, 0.7);
  for (const side of SIDES) cloth.add(strap(signOf(side)), 0.25);
  addLegs(cloth, PHYSIQUE, { loose: 0.9, hem: HEM });
  return cloth;
}

function strap(s: number): Shape {
  return {
    low: [s < 0 ? -14 : 1, 118, -18],
    high: [s < 0 ? -1 : 14, 150, 22],
    // The strap is where three limits overlap: within 0.8 of the trunk, within 2.1 of the strap's
    // middle, and above 122, which is 6 below the bib's top. besideStrap ignores the sign of x, so
    // only the box tells left from right.
    distance(x, y, z) {
      const beside = besideStrap(x, z) - STRAP_WIDTH / 2;
      return blendMax(blendMax(trunk.distance(x, y, z) - 0.8, beside, 0.4), 122 - y, 0.5);
    },
  };
}

function legAxisDistance(x: number, y: number, z: number): number {
  const { knee, ankle } = PHYSIQUE;
  return capsule(knee, ankle, 0).distance(Math.abs(x), y, z);
}
