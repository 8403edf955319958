import type { Chance } from '../kit/Chance.ts';
import { filter, leak } from '../kit/filter.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { even, follow, lay, RATE, shape, silence } from '../kit/samples.ts';

const LENGTH = 2 ** 21;
const TREES = 8;
/** Seconds that a gust takes from one side of the listener to the other. */
const CROSSING = 2.2;

/**
 * The wind's strength over one lap, mean 0, as felt some seconds downwind. It blows in squalls, more so in the gusts:
 * without these it would swell like a sea. The game adds gusts of its own.
 */
export function gusts(length: number, dice: Chance) {
  const gusty = drift(length, 0.06, 0.45, dice);
  const squalls = drift(length, 0.8, 4, dice);
  const strength = gusty.map((gust, i) => 0.5 * gust + (0.55 + 0.35 * Math.max(-1, gust)) * squalls[i]);
  return (downwind: number) => {
    const shift = Math.round(downwind * RATE);
    return (t: number) => strength[(Math.round(t * RATE) + length - shift) % length];
  };
}

/**
 * A gust crosses the shore: the air itself rushes, then one tree after the other answers, each in its own tone, and
 * twigs whistle faintly, higher the harder it blows. The harder, the brighter.
 */
export function wind(dice: Chance): Float32Array[] {
  const gust = gusts(LENGTH, dice);
  const ears = [0, 0.1].map(late => {
    const force = gust(late);
    const air = boil(LENGTH, slopes(220, 6, 8), dice, { depth: 1, low: 0.8, high: 5 });
    return even(shape(air, t => 1.3 ** force(t)));
  });
  for (let i = 0; i < TREES; i++) {
    const side = (i + dice.next()) / TREES;
    const force = gust(CROSSING * side);
    const flutter = drift(LENGTH, 2, 12, dice);
    const leaves = noise(LENGTH, hill(dice.octaves(2500, 6000), dice.between(0.45, 0.8)), dice);
    for (let k = 0; k < LENGTH; k++) leaves[k] *= 1.9 ** force(k / RATE) * 1.35 ** flutter[k];
    place(ears, side, even(leaves), 0.2);
  }
  for (const tone of [330, 470, 640, 910]) {
    const side = dice.next();
    const force = gust(CROSSING * side);
    // Its pitch can't follow the squalls: it would gurgle like a brook.
    const steady = follow(
      leak(
        silence(LENGTH / RATE).map((_, i) => force(i / RATE)),
        0.8,
        true,
      ),
    );
    const pitch = (t: number) => tone * 1.18 ** steady(t);
    const air = filter(noise(LENGTH, slopes(tone, 3, 3), dice), 'band', pitch, 10);
    const twig = shape(filter(air, 'band', pitch, 6), t => 2 ** force(t));
    place(ears, side, even(twig), 0.16);
  }
  return ears;
}

function place(ears: readonly Float32Array[], side: number, sound: Float32Array, gain: number): void {
  ears.forEach((ear, i) => {
    lay(ear, 0, sound, gain * Math.sqrt(0.1 + 0.8 * (i ? side : 1 - side)));
  });
}
