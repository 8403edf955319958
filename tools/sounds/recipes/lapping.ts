/*
 * Makes long water sounds that can start over without a seam: waves that knock on a pier or a
 * hull, and the steady rush at a bow. The two lapping sounds differ only in the settings they hand
 * to one common loop, which builds each wave whole, with knock and gurgles, before it lays it into
 * the long buffer. The rush has no single waves; one slow curve moves its three layers up and down
 * together.
 */
import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { boil, hill, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { room } from '../kit/room.ts';
import { even, lay, mix, RATE, shape } from '../kit/samples.ts';
import { stream } from './stream.ts';

const LENGTH = 2 ** 20;

interface Lapping {
  /** Seconds between two laps, and how long one lasts. */
  every: readonly [number, number];
  lasts: readonly [number, number];
  tone: number;
  /** What the water knocks on, and how often it does. */
  hollow: readonly Mode[];
  knocks: number;
  echo: number;
}

/** Small waves meet something hollow: a lift, sometimes a knock, and gurgles as the water falls away. */
function lapping(dice: Chance, { every, lasts, tone, hollow, knocks, echo }: Lapping): Float32Array[] {
  const lap = LENGTH / RATE;
  const out = new Float32Array(LENGTH);
  // The pause runs from start to start, so waves may overlap. The first begins at 0 and none
  // begins within the last every[0] seconds, so the shortest pause also holds where the end meets
  // the beginning: 0.7 s at the pier.
  for (let t = 0; t < lap - every[0]; t += dice.between(...every)) {
    const size = dice.octaves(0.3, 1);
    const time = dice.between(...lasts);
    const flow = through([0, 0], [dice.between(0.15, 0.4) * time, 1], [0.6 * time, 0.35], [time, 0]);
    const wave = stream(time, flow, dice, { tone: dice.around(tone, 0.3), drops: 230, large: 11, air: 1.2 });
    // The knock goes into the wave, not into the whole, so a small wave also knocks more softly.
    if (dice.next() < knocks) lay(wave, 0.25 * time, ring(hollow, 0.004), dice.between(0.6, 1.8));
    for (let i = Math.floor(4 * dice.next()); i > 0; i--) {
      lay(
        wave,
        time * dice.between(0.35, 0.8),
        bubble(dice.octaves(4, 13), 0.35, 1.4),
        dice.between(0.4, 1.3),
      );
    }
    // A wave that begins near the end is longer than what is left of the buffer, hence the true.
    lay(out, t, wave, size, true);
  }
  const calm = boil(LENGTH, slopes(600, 5, 6), dice, { depth: 3, low: 0.2, high: 6 });
  return [room(mix([1, even(out)], [0.15, calm]), dice, { decay: 0.1, share: echo, bright: 1500 }, true)];
}

const PILES: readonly Mode[] = [
  [140, 0.03, 1],
  [233, 0.02, 0.7],
  [410, 0.01, 0.4],
];
const HULL: readonly Mode[] = [
  [98, 0.035, 1],
  [187, 0.02, 0.8],
  [305, 0.012, 0.6],
  [520, 0.006, 0.3],
];

export function pierLap(dice: Chance): Float32Array[] {
  return lapping(dice, {
    every: [0.7, 1.9],
    lasts: [1, 2],
    tone: 600,
    hollow: PILES,
    knocks: 0.35,
    echo: 0.3,
  });
}

export function boatLap(dice: Chance): Float32Array[] {
  return lapping(dice, {
    every: [0.4, 1.3],
    lasts: [0.6, 1.4],
    tone: 780,
    hollow: HULL,
    knocks: 0.6,
    echo: 0.2,
  });
}

/** The bow throws water aside without a pause, more when it dips; spray patters on the surface. */
export function boatRush(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  // A whole number of dips, and five whole turns of the slower sway below, bring the curve back to
  // its first value at the end of the lap.
  const dips = Math.round(0.75 * lap);
  const wander = dice.next();
  const dip = (t: number) => {
    const wave = Math.sin(
      2 * Math.PI * ((dips * t) / lap + 0.25 * Math.sin((2 * Math.PI * 5 * t) / lap + wander)),
    );
    // Stays between 0.5 and 1. The spray squares it, so it sinks to 0.25 where the bow sinks to
    // 0.5, and follows 0.12 s behind.
    return 0.75 + 0.25 * wave;
  };
  const bow = boil(LENGTH, slopes(480, 4, 4.5), dice, { depth: 3.5, low: 1, high: 12 });
  const spray = boil(LENGTH, hill(3800, 1), dice, { depth: 5, low: 3, high: 25 });
  const foam = stream(lap, () => 1, dice, { tone: 900, drops: 520, large: 9, air: 2 });
  return [
    mix(
      [1, even(shape(bow, dip))],
      [0.3, even(shape(spray, t => dip(t - 0.12) ** 2))],
      [0.3, even(shape(foam, dip))],
    ),
  ];
}
