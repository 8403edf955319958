/*
 * Builds the console first and then what stands on it or hangs above it, passing one set of parts
 * through.
 */
import type { RigBuilder } from '../boatParts.ts';
import { buildConsole } from './console.ts';
import { buildCompass, buildScreens, buildThrottleBox } from './consoleTop.ts';
import { buildHelm, buildInstruments } from './instruments.ts';
import { buildOverhead } from './overhead.ts';

/** All that the helmsman reads and works with. */
export const buildDash: RigBuilder = (parts, lines, rig) => {
  buildConsole(parts, lines);
  buildInstruments(parts, lines);
  // This call sets the rig's wheelCenter and wheelAxis, and the next one its throttlePivot.
  buildHelm(parts, lines, rig);
  buildThrottleBox(parts, lines, rig);
  buildCompass(parts, lines);
  buildScreens(parts, lines);
  buildOverhead(parts, lines);
};
