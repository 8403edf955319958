/*
 * Runs the builders of the wheelhouse's loose and fixed props one after another on the same parts
 * and hull lines. They return nothing; what they make ends up in the buckets.
 */
import type { BoatBuilder } from '../boatParts.ts';
import { buildBenchClutter, buildClipboard, buildCoil, buildMug } from './belongings.ts';
import { buildJoinery } from './joinery.ts';
import { buildBreakerPanel, buildOilskins } from './portWall.ts';
import { buildGrabPole, buildRodRack } from './racks.ts';
import { buildExtinguisher, buildNotices, buildTorch } from './starboardWall.ts';

const BUILDERS: readonly BoatBuilder[] = [
  buildJoinery,
  buildGrabPole,
  buildRodRack,
  buildBreakerPanel,
  buildOilskins,
  buildExtinguisher,
  buildNotices,
  buildTorch,
  buildClipboard,
  buildMug,
  buildBenchClutter,
  buildCoil,
];

/** What a crew has left in the wheelhouse over the years. */
export const buildCabinProps: BoatBuilder = (parts, lines) => {
  // Builders get no rig, so a prop cannot set a pivot here.
  for (const build of BUILDERS) build(parts, lines);
};
