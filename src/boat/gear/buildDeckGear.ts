/*
 * Fits out the open deck by handing the same `parts` and `lines` to one builder after another. No
 * call here takes a result from an earlier one. Only the ensign also gets the `rig`, in which it
 * leaves its pivot.
 */
import type { RigBuilder } from '../boatParts.ts';
import { buildBaitStation } from './baitStation.ts';
import { buildBowFittings } from './bowFittings.ts';
import { buildEnsign } from './ensign.ts';
import { buildCleats, buildFenders } from './mooringGear.ts';
import { buildHauler } from './potHauler.ts';
import { buildRopeCoils } from './ropeCoils.ts';
import { buildTrapBuoys } from './trapBuoys.ts';
import { buildTrapStack } from './trapStack.ts';

/** All that a lobsterman works with on the open deck. */
export const buildDeckGear: RigBuilder = (parts, lines, rig) => {
  buildTrapStack(parts, lines);
  buildHauler(parts, lines);
  buildRopeCoils(parts, lines);
  buildTrapBuoys(parts, lines);
  buildFenders(parts, lines);
  buildCleats(parts, lines);
  buildBowFittings(parts, lines);
  buildBaitStation(parts, lines);
  buildEnsign(parts, lines, rig);
};
