import { seededRandom } from '../../math/numbers.ts';
import { bestCandidatePoints } from '../../placement/bestCandidatePoints.ts';
import { GOLDEN_ANGLE } from '../plants/plantSpecies.ts';

/** Metres a side of the square that a patch of grass covers. */
export const GRASS_CELL = 8;

/** The shape of a blade, in metres and radians. */
export interface BladeShape {
  /** Unit direction in which it leans. */
  dx: number;
  dz: number;
  /** From upright, at the foot. */
  lean: number;
  /** Length. */
  h: number;
  curve: number;
  rnd: number;
  /** Where it stands, from its slot. */
  base: readonly [x: number, z: number];
  /** Blades of the highest tier fade out first. */
  tier: number;
}

/** A clump of blades, which grows as a whole or not at all. */
export interface GrassSlot {
  x: number;
  z: number;
  slotRand: number;
  blades: readonly BladeShape[];
}

const SLOTS = 384;
const BLADE_TIERS = [0, 0, 1, 1, 2, 2, 2];

/** The clumps of a patch; all levels of detail share them. */
export function grassSlots(seed: number): GrassSlot[] {
  const points = bestCandidatePoints(seededRandom(seed + 1), SLOTS, GRASS_CELL);
  const random = seededRandom(seed);
  return points.map(([x, z]) => {
    const slotRand = random();
    const start = random() * 2 * Math.PI;
    const blades = BLADE_TIERS.map((tier, e) => {
      const azimuth = start + GOLDEN_ANGLE * e + (random() - 0.5) * 0.5;
      // The first blades stand upright, the others reach out farther.
      const reach = e === 0 ? 0.1 + 0.3 * random() : e === 1 ? 0.35 + 0.4 * random() : random();
      const dx = Math.cos(azimuth);
      const dz = Math.sin(azimuth);
      return {
        dx,
        dz,
        lean: 0.06 + 0.55 * reach * (0.6 + 0.8 * random()),
        h: (0.7 + 0.5 * random()) * (1.06 - 0.22 * reach),
        curve: 0.12 + 0.5 * reach * (0.5 + random()),
        rnd: random(),
        base: [dx * 0.09 * random(), dz * 0.09 * random()] as const,
        tier,
      };
    });
    return { x, z, slotRand, blades };
  });
}
