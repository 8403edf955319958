import type { BufferGeometry } from 'three';
import { composeMatrix, type PartOptions } from '../../render/parts/partKit.ts';
import { cylinderPart, lathePart } from '../../render/parts/partShapes.ts';
import type { BoatBuilder } from '../boatParts.ts';

const COLORS = [0xff6a13, 0xf4f1ea, 0x1d4f9c] as const;

/** Radius and height, a band for each colour from the bottom up. */
const BANDS = [
  [
    [0, 0],
    [0.03, 0.004],
    [0.055, 0.025],
    [0.07, 0.07],
    [0.075, 0.12],
    [0.075, 0.17],
  ],
  [
    [0.075, 0.17],
    [0.075, 0.22],
    [0.075, 0.27],
  ],
  [
    [0.075, 0.27],
    [0.074, 0.33],
    [0.068, 0.39],
    [0.052, 0.435],
    [0.03, 0.455],
    [0, 0.46],
  ],
] as const;

/** A buoy in its owner's colours, upright on its stick. */
export function trapBuoyParts(
  colors: readonly [number, number, number] = COLORS,
  stick = 0.35,
): [BufferGeometry, PartOptions][] {
  const length = 0.52 + stick;
  const pole = cylinderPart(0.011, 0.013, length, 6).translate(0, length / 2 - 0.06, 0);
  return [
    ...BANDS.map((band, i): [BufferGeometry, PartOptions] => [
      lathePart(band, 12),
      { color: colors[i], rough: 0.55 },
    ]),
    [pole, { color: 0x9c7a4c, rough: 0.75 }],
  ];
}

/** Two buoys lie on the deck, between the traps. */
export const buildTrapBuoys: BoatBuilder = (parts, { deckY }) => {
  for (const [x, z, yaw] of [
    [-0.2, -2.75, 0.4],
    [0.12, -3, -0.9],
  ]) {
    const matrix = composeMatrix(x, deckY + 0.075, z, Math.PI / 2, yaw, 0, 1, 1, 1, 'YXZ');
    for (const [geometry, options] of trapBuoyParts(COLORS, 0.3)) {
      parts.add('fittings', geometry.translate(0, -0.23, 0), { ...options, matrix });
    }
  }
};
