import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, lathePart, torusPart } from '../../render/parts/partShapes.ts';
import type { BoatBuilder } from '../boatParts.ts';
import { flatFaces } from '../partFaces.ts';

/** Half the diagonal of a box that widens upward, with a ledge inside its rim for the lid. */
const TUB = [
  [0, 0],
  [0.37, 0],
  [0.43, 0.36],
  [0.405, 0.36],
  [0.4, 0.34],
  [0, 0.34],
] as const;

/** A tub of bait by the hauler, and the barrel behind the wheelhouse. */
export const buildBaitStation: BoatBuilder = (parts, { deckY }) => {
  const tub = flatFaces(
    lathePart(TUB, 4)
      .rotateY(Math.PI / 4)
      .scale(1, 1, 0.62),
  );
  parts.add('fittings', tub, {
    color: 0x2a64b0,
    rough: 0.55,
    matrix: composeMatrix(-0.72, deckY, -1.45),
  });
  parts.add('fittings', boxPart(0.52, 0.02, 0.33), {
    color: 0x5a2c22,
    rough: 0.35,
    matrix: composeMatrix(-0.72, deckY + 0.352, -1.45),
  });

  const barrel = { color: 0x1f5ea6, rough: 0.5 };
  const at = (y: number, tilt = 0) => composeMatrix(0.86, deckY + y, -0.8, tilt);
  parts.add('fittings', cylinderPart(0.26, 0.26, 0.78, 20), { ...barrel, matrix: at(0.39) });
  for (const y of [0.26, 0.52]) {
    parts.add('fittings', torusPart(0.262, 0.012, 5, 24), { ...barrel, matrix: at(y, Math.PI / 2) });
  }
  const lid = cylinderPart(0.27, 0.27, 0.03, 20);
  parts.add('fittings', lid, { ...barrel, color: 0x1b4f8c, matrix: at(0.795) });
};
