import type { Vector3 } from 'three';
import type { BoatPartBuckets, PartOptions } from '../render/parts/partKit.ts';
import { boatPalette } from './boatPalette.ts';
import type { HullLines } from './HullLines.ts';

/** The materials of the boat, in the order in which they are drawn. */
export const BOAT_BUCKETS = ['hull', 'gelcoat', 'wood', 'fittings', 'trap', 'glow', 'glass'] as const;
export type BoatBucket = (typeof BOAT_BUCKETS)[number];

export type BoatParts = BoatPartBuckets<BoatBucket>;

/** Where the moving parts hang; the builders fill it in. */
export interface BoatRig {
  wheelCenter: Vector3;
  /** From the helmsman through the wheel. */
  wheelAxis: Vector3;
  throttlePivot: Vector3;
  radarPivot: Vector3;
  /** The flagstaff, at the height of the waterline. */
  flagPivot: Vector3;
}

export type BoatBuilder = (parts: BoatParts, lines: HullLines) => void;
export type RigBuilder = (parts: BoatParts, lines: HullLines, rig: Partial<BoatRig>) => void;

/** What the boat is made of. */
export const FINISH = {
  stainless: { color: boatPalette.stainless, rough: 0.22, metal: 1 },
  galvanised: { color: 0xa3a7ab, rough: 0.35, metal: 1 },
  black: { color: 0x1a1b1d, rough: 0.55 },
  mastWhite: { color: 0xf1f0eb, rough: 0.35 },
  casing: { color: 0xf3f2ee, rough: 0.4 },
  windowFrame: { color: 0xa4a8ab, rough: 0.55, metal: 1 },
  upholstery: { color: 0x1f2a3a, rough: 0.6 },
  gelcoat: { color: boatPalette.gelcoat, rough: 0.3 },
  bronze: { color: 0xc8905a, rough: 0.3, metal: 1 },
  brass: { color: 0xc8a050, rough: 0.25, metal: 1 },
} as const satisfies Record<string, PartOptions>;
