import { conch } from './conch.ts';
import type { Sheet } from './Sheet.ts';
import { branchA, branchB, trunk } from './wood.ts';

/** What each of the game's files shows. */
export const DEBRIS: Readonly<Record<string, () => Sheet[]>> = {
  driftwood_trunk: trunk,
  driftwood_branch_a: branchA,
  driftwood_branch_b: branchB,
  conch,
};
