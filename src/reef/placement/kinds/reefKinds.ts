import { floorLife } from './floorLife.ts';
import type { ReefKind } from './ReefKind.ts';
import { softGrowth } from './softGrowth.ts';
import { stonyCorals } from './stonyCorals.ts';

const kinds = { ...stonyCorals, ...softGrowth, ...floorLife };

export type ReefKindName = keyof typeof kinds;

/** Everything that the reef and the bay are planted with. */
export const reefKinds: Readonly<Record<ReefKindName, ReefKind>> = kinds;
