/*
 * Fits out the port wall with a breaker panel and two hanging jackets. The panel is built flat in
 * a frame taken from the wall and placed by one shared matrix, while the jackets are set directly
 * in the boat's frame at the wall's inner face. In both, smaller x leads into the cabin.
 */
import { BoxGeometry, type BufferGeometry, Color } from 'three';
import { composeMatrix, type PartOptions } from '../../render/parts/partKit.ts';
import { boxPart, lathePart, rodBetween, spherePart, tubePart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH } from '../boatParts.ts';
import type { HullLines } from '../HullLines.ts';
import { flipFaces } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';
import { wallInnerX } from '../wheelhouse.ts';
import { wallFrame } from './wallFrame.ts';

const BREAKERS = 8;
const ON = 0x1e1f21;
const OFF = 0xb02a22;

/** Two rows of breakers; those that are off stand down and show red. */
export const buildBreakerPanel: BoatBuilder = (parts, lines) => {
  const matrix = wallFrame(lines, 1, 0.56, 1.33);
  const add = (part: BufferGeometry, look: PartOptions) => parts.add('fittings', part, { ...look, matrix });
  const { wrinkled, label } = PATTERN.fittings;
  add(boxPart(0.014, 0.22, 0.34).translate(-0.007, 0, 0), { color: 0x3a3d42, pattern: wrinkled });
  for (let row = 0; row < 2; row++) {
    const y = 0.045 - 0.1 * row;
    // The library's own uv, from 0 to 1, as a label reads them.
    add(new BoxGeometry(0.002, 0.014, 0.3).translate(-0.015, y + 0.035, 0), { pattern: label });
    for (let k = 0; k < BREAKERS; k++) {
      const z = 0.0386 * k - 0.135;
      add(boxPart(0.016, 0.034, 0.02).translate(-0.021, y, z), { color: 0x121314, rough: 0.4 });
      // Gives breakers 0 and 5 in the upper row, 1 and 6 in the lower: 7 × 1 + 3 = 10 and 7 × 6 +
      // 3 = 45. The cabin's test expects just these.
      const isOff = (7 * k + 3 * row) % 5 === 0;
      const toggle = boxPart(0.012, 0.012, 0.008).translate(-0.034, y + (isOff ? -0.007 : 0.007), z);
      add(toggle, { color: isOff ? OFF : ON, rough: 0.4 });
    }
  }
};

/** Radius and height over the hem. */
const JACKET = [
  [0.17, 0],
  [0.2, 0.03],
  [0.2, 0.3],
  [0.21, 0.5],
  [0.2, 0.56],
  [0.12, 0.62],
  [0.05, 0.66],
  [0.001, 0.665],
] as const;

/** A jacket on its hook at the port wall. */
function hangOilskin(parts: BoatParts, lines: HullLines, z: number, y: number, color: number, scale: number) {
  // Measured once, at the hook; the whole jacket hangs from this x.
  const wall = wallInnerX(lines, 1, z, y);
  const cloth = { color, rough: 0.6, pattern: PATTERN.fittings.fabric };
  parts.add(
    'fittings',
    rodBetween([wall, y + 0.02, z], [wall - 0.05, y + 0.04, z], 0.006, 6),
    FINISH.stainless,
  );
  const sew = (shape: BufferGeometry, look: PartOptions) => {
    // One sees into hem, cuffs and hood.
    const inside = flipFaces(shape.clone());
    parts.add('fittings', shape, look);
    parts.add('fittings', inside, look);
  };
  // Lowered by 0.66 of its scale, so that the neck comes to the hook. Flattened to 0.3 across the
  // wall, the widest radius of 0.21 becomes 63 mm against 60 mm of offset, and the back just meets
  // the wall.
  sew(lathePart(JACKET, 20), {
    ...cloth,
    matrix: composeMatrix(wall - 0.06, y - 0.66 * scale, z, 0, 0, 0, 0.3 * scale, scale, scale),
  });
  for (const side of [-1, 1]) {
    const at = (inboard: number, down: number, along: number) =>
      [wall - inboard, y - down * scale, z + side * along * scale] as const;
    const sleeve = [at(0.07, 0.12, 0.17), at(0.1, 0.3, 0.2), at(0.11, 0.52, 0.16)];
    sew(tubePart(sleeve, 0.045 * scale, 10, 8), cloth);
  }
  // The radius already carries the scale, so the matrix below only squashes the hood. Stopping at
  // 0.6 π leaves it open underneath.
  const hood = spherePart(0.1 * scale, 12, 8, 0, 2 * Math.PI, 0, 0.6 * Math.PI);
  sew(hood, {
    ...cloth,
    color: new Color(color).multiplyScalar(0.85),
    matrix: composeMatrix(wall - 0.04, y - 0.03, z, 0.5, 0, 0, 0.5, 0.8, 1),
  });
}

/**
 * The hooks are 0.26 m apart, less than the two half widths together, so the jackets overlap.
 */
export const buildOilskins: BoatBuilder = (parts, lines) => {
  hangOilskin(parts, lines, -0.12, 1.92, 0xe0a81c, 1);
  hangOilskin(parts, lines, 0.14, 1.9, 0xe2531a, 0.8);
};
