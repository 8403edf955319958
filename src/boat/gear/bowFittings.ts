/*
 * Builds the gear at the stem from two heights: the sheer at the bow, which carries the roller and
 * anchor, and the foredeck farther aft, where the chain goes down. `ring` and `crown` are the ends
 * of the anchor's shank, and the pin, fluke and chain take their places from them.
 */
import { ConeGeometry, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { alignYMatrix, composeMatrix } from '../../render/parts/partKit.ts';
import {
  boxPart,
  cylinderPart,
  rodBetween,
  roundedBoxPart,
  tubePart,
} from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { foredeckHeight } from '../deckShapes.ts';
import { flatFaces } from '../partFaces.ts';

const { stainless, galvanised, black } = FINISH;

/** The anchor on its bow roller, with its chain. */
export const buildBowFittings: BoatBuilder = (parts, lines) => {
  const bow = lines.sheerY(1);
  const { zBow } = lines;
  // A quarter turn about z lays a part that stands along y across the boat.
  const across = (x: number, y: number, z: number) => composeMatrix(x, y, z, 0, 0, Math.PI / 2);

  const base = composeMatrix(0, bow + 0.03, zBow - 0.08);
  parts.add('fittings', roundedBoxPart(0.09, 0.05, 0.3, 0.015, 2), { ...stainless, matrix: base });
  for (const x of [0.04, -0.04]) {
    const matrix = composeMatrix(x, bow + 0.08, zBow + 0.02);
    parts.add('fittings', boxPart(0.008, 0.07, 0.16), { ...stainless, matrix });
  }
  const roller = cylinderPart(0.03, 0.03, 0.07, 12);
  parts.add('fittings', roller, { ...black, matrix: across(0, bow + 0.085, zBow + 0.07) });

  const ring = new Vector3(0, bow + 0.1, zBow - 0.45);
  const crown = new Vector3(0, bow + 0.12, zBow + 0.13);
  parts.add('fittings', rodBetween(ring, crown, 0.017, 8), galvanised);
  const pin = cylinderPart(0.025, 0.025, 0.07, 10);
  parts.add('fittings', pin, { ...galvanised, matrix: across(crown.x, crown.y, crown.z) });
  const down = new Vector3(0, -0.85, -0.4).normalize();
  // The quarter-right-angle turn must come before the scaling: it sets the four sides square to
  // the axes, so that flattening z leaves a broad blade.
  const fluke = new ConeGeometry(0.12, 0.34, 4).rotateY(Math.PI / 4).scale(1, 1, 0.38);
  // A cone's origin is at half its height, so 0.17 of its 0.34 m along `down` leaves the base by
  // the crown.
  const middle = new Vector3(0, -0.02, 0.02).add(crown).addScaledVector(down, 0.17);
  parts.add('fittings', flatFaces(fluke), { ...galvanised, matrix: alignYMatrix(middle, down) });

  const pipe = zBow - 0.75;
  const deck = foredeckHeight(lines, lines.tAtSheerZ(pipe), 0);
  const matrix = composeMatrix(0, deck + 0.02, pipe);
  parts.add('fittings', cylinderPart(0.035, 0.045, 0.04, 14), { ...stainless, matrix });
  // The chain ends at `deck + 0.04`, the top of the pipe, whose 4 cm stand on the deck.
  const chain = [ring, [0, lerp(ring.y, deck, 0.6) + 0.03, zBow - 0.6], [0, deck + 0.04, pipe]] as const;
  parts.add('fittings', tubePart(chain, 0.012, 10, 5), galvanised);
};
