/*
 * Makes the short dry sounds of rod, reel and line. The swish is noise steered by one speed curve,
 * while the click and the snap lay struck modes and short noise bursts onto a silent track at set
 * moments. The modes are detuned on each strike, so no two takes ring quite alike.
 */
import type { Chance } from '../kit/Chance.ts';
import { strike } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { even, lay, mix, RATE, shape, silence } from '../kit/samples.ts';

/**
 * Tone and loudness vary, but the decay is kept as given, so a strike keeps its dryness.
 */
const untuned = (modes: readonly Mode[], dice: Chance) =>
  modes.map(([tone, decay, loud]): Mode => [dice.around(tone, 0.1), decay, dice.around(loud, 0.2)]);

/** The rod cuts the air: pitch and loudness follow its speed. */
export function rodSwish(dice: Chance): Float32Array[] {
  const length = Math.round(0.48 * RATE);
  const top = dice.around(0.19, 0.15);
  const wide = dice.around(0.062, 0.2);
  const tone = dice.around(1, 0.18);
  // A bell that falls faster than it rises: with top at 0.19 and wide at 0.062, speed is 0.61 at
  // 0.128 seconds and is back to 0.61 at about 0.24.
  const speed = (t: number) => Math.exp(-0.5 * ((t - top) / (t < top ? wide : 0.8 * wide)) ** 2);
  const cut = filter(
    noise(length, slopes(600, 3, 3), dice),
    'band',
    t => tone * (330 + 4200 * speed(t)),
    0.6,
  );
  const air = noise(length, hill(250, 0.8), dice);
  return [mix([1, even(shape(cut, t => speed(t) ** 1.5))], [0.35, even(shape(air, speed))])];
}

/** A sprung wire snaps over: a latch, then the wire against its stop. */
export function bailClick(dice: Chance): Float32Array[] {
  const out = silence(0.2);
  const latch: Mode[] = [
    [2300, 0.003, 1],
    [3900, 0.0022, 0.8],
    [6700, 0.0015, 0.6],
  ];
  const wire: Mode[] = [
    [1250, 0.007, 0.7],
    [2900, 0.006, 1],
    [4750, 0.004, 0.7],
    [8100, 0.002, 0.4],
  ];
  const gap = dice.between(0.024, 0.045);
  // The wire strikes twice, the second time at a quarter of the level, as a rebound 11 to 20
  // milliseconds later.
  for (const [at, modes, loud] of [
    [0.002, latch, 0.5],
    [0.002 + gap, wire, 1],
    [0.002 + gap + dice.between(0.011, 0.02), wire, 0.25],
  ] as const) {
    lay(out, at, ring(untuned(modes, dice), 0.00004), 0.5 * loud);
    lay(out, at, shape(noise(720, hill(4500, 0.9), dice), strike(0.0001, 0.0011)), 0.5 * loud);
  }
  return [out];
}

/** A crack, the line's end whips off, the rod springs back. */
export function lineSnap(dice: Chance): Float32Array[] {
  const out = silence(0.42);
  const crack: Mode[] = [
    [1900, 0.004, 1],
    [3300, 0.003, 0.8],
    [5600, 0.002, 0.6],
  ];
  const rod: Mode[] = [
    [310, 0.012, 1],
    [720, 0.008, 0.6],
    [1290, 0.005, 0.4],
  ];
  lay(out, 0.001, shape(noise(2400, slopes(1800, 3, 2), dice), strike(0.0002, 0.004)));
  lay(out, 0.001, ring(untuned(crack, dice), 0.00005), 0.2);
  const end = noise(9600, hill(dice.around(3200, 0.2), 0.7), dice);
  // The whip is evened before it is laid, so 0.22 sets its level whatever decay was drawn.
  lay(out, 0.012, even(shape(end, strike(0.012, dice.around(0.024, 0.3)))), 0.22);
  lay(out, 0.03, ring(untuned(rod, dice), 0.001), 0.1);
  return [out];
}
