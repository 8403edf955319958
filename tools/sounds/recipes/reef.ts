import type { Chance } from '../kit/Chance.ts';
import { boil, drift, slopes } from '../kit/noise.ts';
import { ring } from '../kit/ring.ts';
import { room } from '../kit/room.ts';
import { even, lay, layAside, mix, RATE, silence } from '../kit/samples.ts';

const LENGTH = 2 ** 21;
/** Snaps a second where the rustle is at its height. */
const SNAPS = 420;

/**
 * A reef heard under water: shrimps snap near and far, each snap with its echo from the surface, over the dull
 * rumble of the swell. Now and then a fish grunts or knocks.
 */
export function underReef(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const ears = [new Float32Array(LENGTH), new Float32Array(LENGTH)];
  const rustle = drift(LENGTH, 0.08, 1.5, dice);
  for (let t = dice.wait(SNAPS); t < lap; t += dice.wait(SNAPS)) {
    if (dice.next() > 0.6 + 0.2 * rustle[Math.floor(t * RATE)]) continue;
    const near = Math.min(40, dice.next() ** -0.7);
    const tone = dice.octaves(2200, 6500);
    const snap = ring(
      [
        [tone, 0.00025, 1],
        [1.7 * tone, 0.00015, 0.8],
        [0.45 * tone, 0.0004, 0.5],
      ],
      0.00002,
    );
    const side = dice.next();
    layAside(ears, side, t, snap, near, true);
    layAside(ears, side, t + dice.between(0.0008, 0.005), snap, -0.6 * near, true);
  }
  const reef = ears.map(ear => room(even(ear), dice, { decay: 0.08, share: 0.35, bright: 4500 }, true));
  for (let t = dice.between(1, 4); t < lap - 1; t += dice.between(2.5, 8)) {
    layAside(reef, dice.next(), t, fish(dice), dice.between(0.1, 0.32));
  }
  return reef.map(ear => {
    const swell = boil(LENGTH, slopes(75, 6, 7), dice, { depth: 3, low: 0.1, high: 1 });
    return mix([1, ear], [1.5, swell]);
  });
}

/** A row of drum beats of its swim bladder: a grunt when quick, knocks when slow. */
function fish(dice: Chance): Float32Array {
  const pace = dice.pick([dice.between(35, 60), dice.between(7, 12)]);
  const beats = Math.round(pace > 30 ? dice.between(8, 20) : dice.between(2, 6));
  const tone = dice.octaves(130, 320);
  const out = silence(beats / pace + 0.15);
  for (let i = 0; i < beats; i++) {
    const beat = ring(
      [
        [tone, 0.012, 1],
        [1.95 * tone, 0.008, 0.6],
        [3.2 * tone, 0.005, 0.3],
      ],
      0.001,
    );
    lay(
      out,
      (i + dice.between(-0.06, 0.06)) / pace + 0.01,
      beat,
      (0.4 + Math.sin((Math.PI * (i + 0.5)) / beats)) * dice.around(1, 0.15),
    );
  }
  return out;
}
