import type { Chance } from '../kit/Chance.ts';
import { strike } from '../kit/curves.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, follow, lay, layAside, mix, RATE, shape } from '../kit/samples.ts';
import { gusts } from './wind.ts';

const LENGTH = 2 ** 21;
const FRONDS = 14;
/** Taps a second of one frond in a middling wind. */
const TAPS = 110;

/**
 * Every frond sways at its own pace, and at the end of each swing its stiff leaflets clatter. Far off,
 * cicadas buzz in the heat.
 */
export function palms(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const gust = gusts(LENGTH, dice);
  const ears = [new Float32Array(LENGTH), new Float32Array(LENGTH)];
  for (let frond = 0; frond < FRONDS; frond++) {
    const side = dice.next();
    const force = gust(0.5 * side + dice.between(0, 1));
    const swings = Math.round(lap * dice.between(0.45, 1));
    const near = dice.octaves(0.35, 1.3);
    const phase = dice.next();
    const leaves = leaflets(dice, dice.octaves(3200, 7000));
    const most = 15 * TAPS;
    for (let t = dice.wait(most); t < lap; t += dice.wait(most)) {
      const swing = 0.5 + 0.5 * Math.cos(2 * Math.PI * ((swings * t) / lap + phase + 0.12 * force(t)));
      const rate = (0.25 + 4.5 * swing ** 4) * 1.7 ** force(t);
      if (dice.next() * 15 > rate) continue;
      layAside(ears, side, t, dice.pick(leaves), near * dice.next() ** 1.5 * 1.3 ** force(t), true);
    }
  }
  // The crowns rustle in swells, one for both ears: steady leaves sound like rain.
  const sway = follow(drift(LENGTH, 0.25, 1.6, dice));
  return ears.map((taps, ear) => {
    const force = gust(0.3 * ear);
    const crowns = boil(LENGTH, slopes(930, 3.5, 4), dice, { depth: 3, low: 0.5, high: 10 });
    const leaves = boil(LENGTH, hill(4600, 1), dice, { depth: 5, low: 3, high: 35 });
    return mix(
      [0.7, even(shape(crowns, t => 1.5 ** force(t)))],
      [0.8, even(shape(leaves, t => 1.5 ** force(t) * 3.5 ** sway(t)))],
      [0.45, even(shape(taps, t => 2.4 ** sway(t)))],
      [0.04, cicadas(dice)],
    );
  });
}

/** Dry taps of many lengths around one tone. */
function leaflets(dice: Chance, tone: number): Float32Array[] {
  return Array.from({ length: 24 }, () => {
    const time = dice.octaves(0.022, 0.1);
    const tap = noise(
      Math.round(time * RATE),
      hill(dice.octaves(0.7 * tone, 1.9 * tone), dice.between(0.35, 0.8)),
      dice,
    );
    return shape(tap, strike(0.6 * time, 0.3 * time));
  });
}

/** Three of them, each a rattle that swells for seconds and dies away. */
function cicadas(dice: Chance): Float32Array {
  const out = new Float32Array(LENGTH);
  const lap = LENGTH / RATE;
  for (let i = 0; i < 3; i++) {
    const rattle = Math.round(dice.between(85, 130) * lap);
    const song = drift(LENGTH, 0.04, 0.25, dice);
    const buzz = noise(LENGTH, hill(dice.between(4700, 6800), 0.14), dice);
    lay(
      out,
      0,
      shape(buzz, t => {
        const beat = 0.5 + 0.5 * Math.sin((2 * Math.PI * rattle * t) / lap);
        return beat ** 2 * Math.max(0, song[Math.floor(t * RATE)] + 0.3);
      }),
      dice.between(0.4, 1),
    );
  }
  return even(room(out, dice, { decay: 0.15, share: 0.8, bright: 4000 }, true));
}
