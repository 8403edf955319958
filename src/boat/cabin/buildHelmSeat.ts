/*
 * Builds the helm seat from the deck upward, then the bench to port. The seat stands at helmX and
 * seatZ, with its pan, cushions and foot ring at fixed heights, whereas the bench and the foot of
 * the pedestal follow deckY.
 */
import { composeMatrix } from '../../render/parts/partKit.ts';
import { cylinderPart, rodBetween, roundedBoxPart, torusPart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { wheelhouseDims } from '../wheelhouse.ts';

const { stainless, upholstery, gelcoat } = FINISH;
const { helmX: x, seatZ: z } = wheelhouseDims;

/** Height of the ring on which the helmsman rests his feet. */
const FOOT_RING = 0.62;

/** The helm seat on its pedestal, and the bench on the port side. */
export const buildHelmSeat: BoatBuilder = (parts, { deckY }) => {
  parts.add('fittings', cylinderPart(0.18, 0.19, 0.012, 20).translate(x, deckY + 0.006, z), stainless);
  // The post alone takes up a change of deckY. It ends 2.5 mm inside the pan, whose underside is
  // at 0.9175.
  parts.add('fittings', rodBetween([x, deckY, z], [x, 0.92, z], 0.042, 14), stainless);
  const ring = torusPart(0.17, 0.011, 6, 28).rotateX(Math.PI / 2);
  parts.add('fittings', ring.translate(x, FOOT_RING, z), stainless);
  for (let k = 0; k < 3; k++) {
    const angle = (k * 2 * Math.PI) / 3 + 0.5;
    const at = (radius: number) =>
      [x + radius * Math.cos(angle), FOOT_RING, z + radius * Math.sin(angle)] as const;
    // Spokes start inside the post, of radius 0.042, and end inside the ring's tube, which begins
    // at 0.159, so no joint shows.
    parts.add('fittings', rodBetween(at(0.04), at(0.165), 0.008), stainless);
  }

  parts.add('fittings', roundedBoxPart(0.44, 0.045, 0.4, 0.015, 1).translate(x, 0.94, z), {
    color: 0x2b2e33,
  });
  parts.add('fittings', roundedBoxPart(0.46, 0.085, 0.42, 0.035, 1).translate(x, 1, z), upholstery);
  // The negative pitch carries the top of the backrest aft, by about 25 mm.
  const leaning = composeMatrix(x, 1.22, z - 0.2, -0.17);
  parts.add('fittings', roundedBoxPart(0.44, 0.3, 0.075, 0.03, 1), { ...upholstery, matrix: leaning });
  parts.add('fittings', rodBetween([x, 0.96, z - 0.17], [x, 1.12, z - 0.2], 0.018), stainless);

  const bench = roundedBoxPart(0.42, 0.4, 0.75, 0.02, 1).translate(0.86, deckY + 0.2, 0.45);
  parts.add('gelcoat', bench, { ...gelcoat, rough: 0.35 });
  // The underside lies at deckY + 0.4, flush with the top of the bench.
  const cushion = roundedBoxPart(0.42, 0.07, 0.73, 0.03, 1).translate(0.86, deckY + 0.435, 0.45);
  parts.add('fittings', cushion, upholstery);
};
