/*
 * Strings together a few cries from the gull's cry function, following the table row that slice
 * picks, and puts the result into a faint room.
 */
import type { Chance } from '../kit/Chance.ts';
import { room } from '../kit/room.ts';
import { lay, silence } from '../kit/samples.ts';
import { cry } from './gull.ts';

/** "Kee-arr", and short sharp "kik"s: seconds and hertz of each part. */
const CALLS = [
  [
    [0.16, 3600],
    [0.3, 2700],
  ],
  [
    [0.08, 3900],
    [0.08, 3800],
    [0.09, 3900],
  ],
  [[0.42, 2900]],
  [
    [0.13, 3700],
    [0.26, 2800],
    [0.08, 3700],
  ],
  [
    [0.09, 4000],
    [0.32, 2750],
  ],
  [
    [0.07, 3800],
    [0.08, 3900],
    [0.07, 3800],
    [0.24, 2900],
  ],
] as const;

/** A tern scolds, thin, high and rasping. */
export function tern(dice: Chance, slice: number): Float32Array[] {
  const parts = CALLS[slice];
  // Allows 0.03 seconds of gap for each part, the longest that is drawn below, plus 0.1 to spare:
  // the first call gets 0.16 + 0.3 + 0.06 + 0.1 = 0.62 seconds.
  const out = silence(parts.reduce((all, [time]) => all + time + 0.03, 0.1));
  let at = 0.005;
  for (const [time, top] of parts) {
    // Parts longer than 0.2 seconds rasp; the short ones stay fairly clear.
    const rasp = time > 0.2 ? dice.between(0.6, 0.9) : dice.between(0.1, 0.3);
    const shape = {
      time,
      top: dice.around(top, 0.04),
      start: dice.between(0.75, 0.9),
      held: 0.3,
      end: dice.between(0.7, 0.85),
      hoarse: rasp,
    };
    lay(out, at, cry(shape, dice));
    at += time + dice.between(0.015, 0.03);
  }
  return [room(out, dice, { decay: 0.08, share: 0.1, bright: 4000 })];
}
