/*
 * Hangs a wooden grab pole to starboard and three fishing rods to port from the underside of the
 * roof. Hangers run up to the roof's height from the wheelhouse dimensions, while pole and rack
 * keep fixed heights, so a higher roof only lengthens the hangers.
 */
import { alongPole } from '../../render/parts/mapUV.ts';
import { boxPart, cylinderPart, rodBetween } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH } from '../boatParts.ts';
import { wheelhouseDims } from '../wheelhouse.ts';

const { stainless, black } = FINISH;
const ROOF = wheelhouseDims.roofUnderY;

/** A pole to hold on to in a seaway, over the starboard side. */
export const buildGrabPole: BoatBuilder = parts => {
  const x = -0.32;
  const y = 2.25;
  parts.add('wood', alongPole(rodBetween([x, y, -0.2], [x, y, 0.9], 0.016, 10)), { rough: 0.35 });
  for (const z of [-0.12, 0.35, 0.82]) {
    // Starts on the pole's axis; being thinner than the wood, it hides its end inside.
    parts.add('fittings', rodBetween([x, y, z], [x, ROOF, z], 0.011), stainless);
  }
};

const RODS = [
  { x: 0.54, blank: 0x1b1c1e, reel: 0x8a8d91 },
  { x: 0.64, blank: 0x2a3a52, reel: 0xb89040 },
  { x: 0.74, blank: 0x4a1f1a, reel: 0x2b2d30 },
] as const;

/** Three fishing rods under the roof on the port side. */
export const buildRodRack: BoatBuilder = parts => {
  for (const z of [-0.3, 0.35, 0.95]) {
    parts.add('fittings', boxPart(0.36, 0.012, 0.03).translate(0.64, 2.23, z), black);
    for (const x of [0.48, 0.8]) {
      parts.add('fittings', rodBetween([x, 2.23, z], [x, ROOF, z], 0.005), stainless);
    }
  }
  // Butts begin at z −0.42, −0.37 and −0.32, which staggers the reels by 5 cm. Even the last grip
  // still reaches over the aft bar at −0.3.
  for (const [k, rod] of RODS.entries()) addFishingRod(parts, rod, 0.05 * k - 0.42);
};

function addFishingRod(parts: BoatParts, { x, blank, reel }: (typeof RODS)[number], z: number) {
  const y = 2.244;
  // Tapers from 7 to 2.5 mm. Tips end together at z 1.12, so the staggered rods differ in length.
  parts.add('fittings', rodBetween([x, y, z], [x, y, 1.12], 0.007, 8, 0.0025), { color: blank, rough: 0.3 });
  parts.add('fittings', rodBetween([x, y, z], [x, y, z + 0.24], 0.013, 10), { color: 0xb48a5c, rough: 0.85 });
  // Turned so that its axis lies across the boat.
  const spool = cylinderPart(0.034, 0.034, 0.03, 12).rotateZ(Math.PI / 2);
  parts.add('fittings', spool.translate(x, y - 0.045, z + 0.3), { color: reel, rough: 0.3, metal: 1 });
  const foot = rodBetween([x, y, z + 0.3], [x, y - 0.045, z + 0.3], 0.004);
  parts.add('fittings', foot, { color: 0x2b2d30, rough: 0.4 });
}
