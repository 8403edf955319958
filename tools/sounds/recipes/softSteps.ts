import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { boil, hill, noise, slopes } from '../kit/noise.ts';
import { type Curve, even, lay, mix, RATE, shape, silence } from '../kit/samples.ts';

const TIME = 0.45;

/** What gives way under a foot. Times in seconds, tones in hertz, levels beside each other. */
interface SoftGround {
  /** All of it together: blades that bend, sand that slides. */
  rustle: number;
  tone: number;
  /** What breaks or rolls by itself: how many stems or grains, how long each, and between which tones. */
  bits: number;
  bit: number;
  tones: readonly [low: number, high: number];
  /** The dull tread, of the heel and of the toe. */
  heel: number;
  toe: number;
}

const grass: SoftGround = {
  rustle: 0.85,
  tone: 1500,
  bits: 84,
  bit: 0.003,
  tones: [600, 2000],
  heel: 0.8,
  toe: 0.34,
};
/** Bright enough to be heard between the waves. */
const sand: SoftGround = {
  rustle: 0.85,
  tone: 1000,
  bits: 300,
  bit: 0.0015,
  tones: [600, 3000],
  heel: 1.1,
  toe: 0.45,
};
const wetSand: SoftGround = {
  rustle: 1.1,
  tone: 650,
  bits: 200,
  bit: 0.002,
  tones: [400, 2400],
  heel: 1.2,
  toe: 0.5,
};

/** The ground gives way under the heel, then under the toe. */
function step(dice: Chance, ground: SoftGround): Float32Array[] {
  const length = Math.round(TIME * RATE);
  const toe = dice.around(0.156, 0.2);
  const underHeel = press(0, 0.039 * dice.around(1, 0.3));
  const underToe = press(toe, 0.051 * dice.around(1, 0.3));
  const tone = ground.tone * dice.around(1, 0.15);
  const rustle = boil(length, slopes(tone, 3.8, 5.3), dice, { depth: 4.5, low: 14, high: 65 });
  const bits = silence(TIME);
  for (let i = 0; i < ground.bits; i++) {
    const at = (dice.next() < 0.6 ? 0 : toe) + 0.07 * dice.next();
    const time = ground.bit * dice.octaves(0.5, 2);
    const bit = noise(Math.round(5 * time * RATE), hill(dice.octaves(...ground.tones), 0.4), dice);
    lay(bits, at, shape(bit, strike(time, time)), dice.next() ** 2);
  }
  const out = mix(
    [ground.rustle, even(shape(rustle, t => Math.max(underHeel(t), 0.5 * underToe(t))))],
    [1, even(bits)],
  );
  const low = 83 * dice.around(1, 0.15);
  lay(out, 0.002, tread(low, dice), ground.heel);
  lay(out, toe, tread(1.4 * low, dice), ground.toe);
  return [shape(out, through([0, 1], [TIME - 0.08, 1], [TIME, 0]))];
}

/** It gives way while the weight comes onto it, and then no more. */
function press(start: number, rise: number): Curve {
  return t => {
    const age = t - start;
    if (age < 0) return 0;
    return age < rise ? age / rise : Math.exp((rise - age) / 0.03);
  };
}

function tread(tone: number, dice: Chance): Float32Array {
  return even(shape(noise(14400, slopes(tone, 5, 6), dice), strike(0.012, 0.026)));
}

const on = (ground: SoftGround) => (dice: Chance) => step(dice, ground);
export const stepGrass = on(grass);
export const stepSand = on(sand);
export const stepWetSand = on(wetSand);
