/*
 * Assembles the mast above the wheelhouse from boxes, rods, cylinders and one turned shape.
 * Heights are absolute, so pieces meet only because their numbers agree: the platform's top is at
 * 3.0275 and the radome starts at 3.028. The lenses go to 'glow', everything else to 'fittings'.
 */
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, lathePart, rodBetween } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH } from '../boatParts.ts';

const { mastWhite, casing, black } = FINISH;
const MAST_Z = -0.5;

type Triple = [x: number, y: number, z: number];

/** Size and place of the mast's step, the radome's bracket and platform, and the bar of the side lights. */
const BOXES: readonly [size: Triple, at: Triple][] = [
  [
    [0.18, 0.025, 0.18],
    [0, 2.415, MAST_Z],
  ],
  [
    [0.1, 0.035, 0.34],
    [0, 3, -0.31],
  ],
  [
    [0.34, 0.015, 0.34],
    [0, 3.02, -0.2],
  ],
  [
    [0.78, 0.03, 0.045],
    [0, 3.4, MAST_Z],
  ],
];

const RADOME = [
  [0, 0],
  [0.285, 0],
  [0.3, 0.018],
  [0.3, 0.095],
  [0.29, 0.14],
  [0.245, 0.188],
  [0.16, 0.222],
  [0.07, 0.234],
  [0, 0.236],
] as const;

/** The mast with its radome and the lights that show others which way she goes. */
export const buildMast: BoatBuilder = parts => {
  for (const [size, at] of BOXES) {
    parts.add('fittings', boxPart(...size), { ...mastWhite, matrix: composeMatrix(...at) });
  }
  parts.add('fittings', rodBetween([0, 2.41, MAST_Z], [0, 3.9, MAST_Z], 0.042, 14, 0.03), mastWhite);
  parts.add('fittings', rodBetween([0, 3, -0.46], [0, 2.82, -0.49], 0.012, 6), mastWhite);

  parts.add('fittings', lathePart(RADOME, 24), { ...casing, matrix: composeMatrix(0, 3.028, -0.2) });
  // Its radius is 0.002 more than the radome's 0.3, so the band shows instead of lying in the same
  // surface.
  const band = cylinderPart(0.302, 0.302, 0.02, 24, 1, true);
  parts.add('fittings', band, { color: 0x3a3d42, matrix: composeMatrix(0, 3.05, -0.2) });

  addSideLight(parts, 1, 0xff1a0e);
  addSideLight(parts, -1, 0x14ff5a);
  // The top light is stacked on the mast's end at 3.9: the base fills 3.9 to 3.93, the lens goes
  // on to about 3.995, and the cap closes it. Move them together.
  const atTop = (y: number) => ({ matrix: composeMatrix(0, y, MAST_Z) });
  parts.add('fittings', cylinderPart(0.036, 0.036, 0.03, 12), { ...black, ...atTop(3.915) });
  const lens = { color: 0xfff3dc, rough: 0.2, ...atTop(3.962) };
  parts.add('glow', cylinderPart(0.03, 0.03, 0.065, 12), lens);
  parts.add('fittings', cylinderPart(0.034, 0.038, 0.016, 12), { ...black, ...atTop(4.003) });
};

/** A coloured lens that a screen hides from the other side. */
function addSideLight(parts: BoatParts, side: number, color: number) {
  // A positive out leads away from the mast on either side. The housing ends at 0.4 + 0.0275 =
  // 0.4275 and the lens at 0.44, so 0.0125 of it stands proud.
  const at = (out: number, z: number) => composeMatrix(side * (0.4 + out), 3.45, z);
  parts.add('fittings', boxPart(0.055, 0.07, 0.11), { ...black, matrix: at(0, -0.48) });
  parts.add('glow', boxPart(0.014, 0.05, 0.085), { color, rough: 0.2, matrix: at(0.033, -0.47) });
  parts.add('fittings', boxPart(0.004, 0.07, 0.12), { ...black, matrix: at(-0.03, -0.48) });
}
