import type { Chance } from '../kit/Chance.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { even, follow, lay, mix, peak, RATE, shape, silence } from '../kit/samples.ts';

const LENGTH = 2 ** 20;
/** Turns a second; each cylinder fires on every other one. The game plays it slower at idle, and faster under way. */
const TURNS = 17.5;
/** How hard each cylinder fires. Their difference is the beat that one hears: alike, they rattle like a rotor. */
const CYLINDERS = [1.45, 0.7, 1.1, 0.55];

const PIPE: readonly Mode[] = [
  [65, 0.108, 1],
  [105, 0.064, 1.04],
  [165, 0.039, 1.08],
  [239, 0.025, 1.13],
  [381, 0.016, 1.18],
  [620, 0.009, 1.23],
];
/** Iron on which the diesel knocks: it rings longer than the gas barks, or the engine would flutter. */
const BLOCK: readonly Mode[] = [
  [650, 0.017, 1],
  [1140, 0.0113, 0.84],
  [1770, 0.0084, 0.74],
  [2850, 0.0059, 0.64],
  [4650, 0.0042, 0.55],
];

const untuned = (modes: readonly Mode[], dice: Chance) =>
  modes.map(([tone, decay, loud]): Mode => [dice.around(tone, 0.04), decay, dice.around(loud, 0.35)]);

/** How much less gas barks free while a wave covers the pipe's end, as a share. */
const COVERED = 0.25;

/**
 * A marine diesel: every ignition knocks on the block, sends a pulse down the pipe and a puff of gas out of its end,
 * which the waves cover and free. Pumps and valves whirr along.
 */
export function boatEngine(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const count = Math.round((TURNS * lap) / 2) * CYLINDERS.length;
  const beat = lap / count;
  const cylinders = CYLINDERS.map(force => ({
    force,
    late: dice.between(-0.02, 0.02),
    pipe: ring(untuned(PIPE, dice), 0.0028),
    block: knock(untuned(BLOCK, dice), dice),
  }));
  const unsteady = follow(drift(LENGTH, 0.3, 4, dice));
  const waves = follow(drift(LENGTH, 0.6, 3.5, dice));
  const [exhaust, knocks, puffs] = Array.from({ length: 3 }, () => new Float32Array(LENGTH));
  const puff = shape(silence(0.03).fill(1), t => Math.exp(-115 * t));
  for (let i = 0; i < count; i++) {
    const cylinder = cylinders[i % cylinders.length];
    const force = cylinder.force * dice.around(1, 0.15);
    const t = (i + cylinder.late + 0.04 * dice.normal()) * beat + 0.003 * unsteady(i * beat);
    const free = 1 - COVERED / (1 + Math.exp(-3 * waves(i * beat)));
    lay(exhaust, t, cylinder.pipe, force * free, true);
    lay(knocks, t, cylinder.block, force * dice.around(1, 0.2), true);
    lay(puffs, t + 0.004, puff, force ** 1.5 * free, true);
  }
  const gas = boil(LENGTH, slopes(885, 4, 5), dice, { depth: 3.5, low: 2, high: 20 });
  return [
    mix(
      [1, even(exhaust)],
      [1.1, even(knocks)],
      [0.68, even(shape(gas, puffs))],
      [0.36, boil(LENGTH, slopes(330, 4, 5), dice, { depth: 3.5, low: 1, high: 12 })],
      [0.22, boil(LENGTH, hill(2770, 0.9), dice, { depth: 3, low: 2, high: 14 })],
    ),
  ];
}

/** Fuel burns at a blow, with a crack. */
function knock(modes: readonly Mode[], dice: Chance): Float32Array {
  const tone = ring(modes, 0.0001);
  const crack = shape(noise(tone.length, hill(2900, 0.8), dice), t => Math.exp(-t / 0.0022));
  return mix([1 / peak(tone), tone], [0.3 / peak(crack), crack]);
}
