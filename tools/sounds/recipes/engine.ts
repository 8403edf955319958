import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { even, follow, lay, mix, peak, RATE, shape, silence } from '../kit/samples.ts';

const LENGTH = 2 ** 20;
const CYLINDERS = 4;
/** Turns a second; each cylinder fires on every other one. */
const TURNS = 23;

/** The exhaust pipe, and the block that the diesel knocks on. */
const PIPE: readonly Mode[] = [
  [99, 0.0196, 1],
  [207, 0.0137, 0.9],
  [335, 0.0098, 0.6],
  [493, 0.0069, 0.45],
  [730, 0.0049, 0.3],
];
const BLOCK: readonly Mode[] = [
  [546, 0.005, 0.8],
  [1080, 0.0042, 1],
  [1750, 0.003, 0.9],
  [2890, 0.0018, 0.6],
  [4590, 0.0011, 0.35],
];

const untuned = (modes: readonly Mode[], dice: Chance) =>
  modes.map(([tone, decay, loud]): Mode => [dice.around(tone, 0.04), decay, dice.around(loud, 0.3)]);

/** How much less gas barks free while a wave covers the pipe's end, as a share; and less of it gurgles when not. */
const COVERED = 0.25;

/**
 * A marine diesel: every ignition knocks on the block, sends a pulse down the pipe and a bubble of gas into the sea
 * at its end, which the waves cover and free. The cylinders differ in strength and time, or it would be an organ.
 */
export function boatEngine(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const count = Math.round((TURNS * lap) / 2) * CYLINDERS;
  const beat = lap / count;
  const unsteady = follow(drift(LENGTH, 0.3, 4, dice));
  const waves = follow(drift(LENGTH, 0.6, 3.5, dice));
  const [exhaust, knocks, puffs, water] = Array.from({ length: 4 }, () => new Float32Array(LENGTH));
  const cylinders = Array.from({ length: CYLINDERS }, () => ({
    force: dice.around(1, 0.12),
    late: dice.between(-0.05, 0.05),
    pipe: ring(untuned(PIPE, dice), 0.0024),
    block: knock(untuned(BLOCK, dice), dice),
  }));
  const puff = shape(silence(0.022).fill(1), t => Math.exp(-160 * t));
  for (let i = 0; i < count; i++) {
    const cylinder = cylinders[i % CYLINDERS];
    const force = cylinder.force * dice.around(1, 0.25);
    const t = (i + cylinder.late + 0.045 * dice.normal()) * beat + 0.004 * unsteady(i * beat);
    const depth = 1 / (1 + Math.exp(-3 * waves(i * beat)));
    const free = 1 - COVERED * depth;
    const gurgle = 1 - COVERED * (1 - depth);
    lay(exhaust, t, cylinder.pipe, force * free, true);
    lay(knocks, t, cylinder.block, force * dice.around(1, 0.25), true);
    lay(puffs, t + 0.004, puff, force * free, true);
    const gulp = bubble(dice.octaves(15, 30), 0.2, 3.5);
    lay(water, t + 0.5 * beat * dice.next(), gulp, force * gurgle * dice.between(0.3, 1), true);
  }
  const gas = shape(boil(LENGTH, slopes(460, 4, 5), dice, { depth: 3.5, low: 2, high: 20 }), puffs);
  return [
    mix(
      [1, even(exhaust)],
      [1.4, even(knocks)],
      [1.1, even(gas)],
      [0.4, even(water)],
      [0.17, boil(LENGTH, slopes(275, 4, 5), dice, { depth: 3.5, low: 1, high: 12 })],
      [0.07, boil(LENGTH, hill(2600, 0.9), dice, { depth: 4, low: 2, high: 14 })],
    ),
  ];
}

/** Fuel burns at a blow: more a crack than a tone. */
function knock(modes: readonly Mode[], dice: Chance): Float32Array {
  const tone = ring(modes, 0.0001);
  const crack = shape(noise(tone.length, hill(1900, 0.8), dice), t => Math.exp(-t / 0.0022));
  return mix([1 / peak(tone), tone], [1.5 / peak(crack), crack]);
}
