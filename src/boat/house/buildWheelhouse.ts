/*
 * Puts the wheelhouse together by handing the same `parts` and `lines` to each builder in turn.
 * Nothing returned by one call is used by another; the dash and the roof gear also get the `rig`.
 */
import type { RigBuilder } from '../boatParts.ts';
import { buildCabinProps } from '../cabin/buildCabinProps.ts';
import { buildDash } from '../cabin/buildDash.ts';
import { buildHelmSeat } from '../cabin/buildHelmSeat.ts';
import { buildHouseWalls } from './houseWalls.ts';
import { buildRoof } from './roof.ts';
import { buildRoofGear } from './roofGear.ts';
import { buildWindshield } from './windshield.ts';

/** The wheelhouse with all that is in it and on it. */
export const buildWheelhouse: RigBuilder = (parts, lines, rig) => {
  buildHouseWalls(parts, lines);
  buildWindshield(parts, lines);
  buildRoof(parts, lines);
  buildDash(parts, lines, rig);
  buildHelmSeat(parts, lines);
  buildCabinProps(parts, lines);
  buildRoofGear(parts, lines, rig);
};
