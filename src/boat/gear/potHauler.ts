/*
 * Builds the davit, the hauling wheel with its post and drive, and the rope that joins them. The
 * davit comes first because it returns the middle of its block, where the rope starts. The wheel's
 * parts are placed from `haulerSpot`, but hoses and rope run through fixed points, so moving the
 * wheel means moving those points by hand.
 */
import { Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import {
  boxPart,
  cylinderPart,
  lathePart,
  rodBetween,
  roundedBoxPart,
  spherePart,
  tubePart,
} from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import type { HullLines } from '../HullLines.ts';
import { PATTERN } from '../partPatterns.ts';

/** Middle of the wheel that hauls the warp. */
const haulerSpot = { x: -1, y: 1.34, z: -0.62 } as const;

const { stainless, galvanised, black } = FINISH;

/** Lays a part that stands along y into the boat's length. */
const lying = (x: number, y: number, z: number) => composeMatrix(x, y, z, Math.PI / 2);

/** A V-groove wheel of two discs, 41 cm across. */
const SHEAVE = [
  [0, -0.05],
  [0.2, -0.05],
  [0.205, -0.04],
  [0.1, -0.006],
  [0.1, 0.006],
  [0.205, 0.04],
  [0.2, 0.05],
  [0, 0.05],
] as const;

/** On the starboard side: a davit with a block, and the hydraulic hauler that the warp runs over. */
export const buildHauler: BoatBuilder = (parts, lines) => {
  const block = addDavit(parts, lines);
  const { x, y, z } = haulerSpot;
  const { deckY } = lines;
  const post = rodBetween([x, deckY, z + 0.1], [x, y - 0.06, z + 0.1], 0.038, 12);
  parts.add('fittings', post, galvanised);
  const foot = composeMatrix(x, deckY + 0.006, z + 0.1);
  parts.add('fittings', boxPart(0.2, 0.012, 0.2), { ...galvanised, matrix: foot });
  // This drum reaches from z + 0.045 to z + 0.215 and so laps 5 mm into the wheel, which is 0.05
  // thick on either side of its middle. No gap shows between them.
  parts.add('fittings', cylinderPart(0.075, 0.075, 0.17, 18), {
    color: 0x3a4048,
    rough: 0.45,
    metal: 0.3,
    matrix: lying(x, y, z + 0.13),
  });
  parts.add('fittings', lathePart(SHEAVE, 28), { ...galvanised, matrix: lying(x, y, z) });
  const hub = cylinderPart(0.04, 0.05, 0.03, 12);
  parts.add('fittings', hub, { ...galvanised, matrix: lying(x, y, z - 0.06) });

  // Both start 5 cm to either side of the wheel's axis and 1.5 cm inside the drum's far end, which
  // lies at z = -0.405. They end 1 cm under the deck, so that their open ends are hidden.
  const hoses = [
    [
      [-0.95, 1.34, -0.42],
      [-0.88, 1.14, -0.32],
      [-0.9, 0.6, -0.34],
      [-0.94, deckY - 0.01, -0.37],
    ],
    [
      [-1.05, 1.34, -0.42],
      [-1.02, 1.09, -0.3],
      [-0.98, 0.62, -0.32],
      [-0.98, deckY - 0.01, -0.34],
    ],
  ] as const;
  for (const hose of hoses) parts.add('fittings', tubePart(hose, 0.012, 20, 5), black);

  // The rope leaves the block at the rim of its sheave, 0.07 from the middle, and passes over the
  // wheel to its inboard side. The last points lie 0.009 above the deck, the rope's own radius, so
  // it rests there without sinking in.
  const warp = tubePart(
    [
      block.clone().add(new Vector3(0.07, 0, 0)),
      [-1.3, 1.69, -0.6],
      [-1.12, 1.54, -0.62],
      [-0.8, 1.32, -0.63],
      [-0.84, 1.09, -0.63],
      [-0.95, 0.72, -0.72],
      [-0.87, deckY + 0.05, -0.9],
      [-0.8, deckY + 0.012, -0.99],
      [-0.64, deckY + 0.009, -1.1],
      [-0.45, deckY + 0.009, -1.0],
    ],
    0.009,
    60,
    4,
  );
  parts.add('fittings', warp, { color: 0xe4c235, rough: 0.8, pattern: PATTERN.fittings.rope });
};

/** Returns the middle of the block that hangs from the davit. */
function addDavit(parts: Parameters<BoatBuilder>[0], lines: HullLines): Vector3 {
  const t = lines.tAtSheerZ(-0.78);
  const x = 0.035 - lines.sheerX(t);
  const rail = lines.sheerY(t) + 0.045;
  // The foot follows the rail, but the upper bends and the tip have fixed heights. The arm rises
  // without a kink only while `rail + 0.45` stays below the next bend at 1.86.
  const tip = new Vector3(x - 0.43, 2.07, -0.72);
  const arm = tubePart(
    [
      [x, rail, -0.8],
      [x - 0.02, rail + 0.45, -0.78],
      [x - 0.05, 1.86, -0.76],
      [x - 0.13, 2.06, -0.74],
      [x - 0.3, 2.11, -0.73],
      tip,
    ],
    0.03,
    32,
    8,
  );
  parts.add('fittings', arm, stainless);
  const foot = roundedBoxPart(0.12, 0.02, 0.16, 0.008, 1);
  parts.add('fittings', foot, { ...stainless, matrix: composeMatrix(x, rail + 0.01, -0.8) });
  parts.add('fittings', spherePart(0.03, 10, 6), {
    ...stainless,
    matrix: composeMatrix(tip.x, tip.y, tip.z),
  });

  // `setY` changes the vector it is called on, so `tip` is cloned to keep the arm's end in place.
  // The hanger stops 0.06 above the block's middle, within the cheeks' radius of 0.085.
  const block = tip.clone().setY(tip.y - 0.22);
  parts.add('fittings', rodBetween(tip, block.clone().setY(block.y + 0.06), 0.01, 6), stainless);
  // Each cheek is 0.01 thick, so its inner face is at 0.017, just where the sheave of 0.034 ends.
  for (const side of [-0.022, 0.022]) {
    const cheek = cylinderPart(0.085, 0.085, 0.01, 16);
    parts.add('fittings', cheek, { ...galvanised, matrix: lying(block.x, block.y, block.z + side) });
  }
  const sheave = cylinderPart(0.07, 0.07, 0.034, 16);
  const matrix = lying(block.x, block.y, block.z);
  parts.add('fittings', sheave, { color: 0x2b2d30, rough: 0.6, matrix });
  return block;
}
