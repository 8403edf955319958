import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { type Curve, even, follow, lay, mix, peak, RATE, shape, silence } from '../kit/samples.ts';

const LENGTH = 2 ** 19;
const LAP = LENGTH / RATE;

interface Ratchet {
  /** Ticks a second. */
  pace: Curve;
  tone: number;
  hiss: number;
  /** Seconds until a tick's hiss has fallen to a third. */
  fade: number;
  /** The tooth's way back, beside its fall. */
  back: number;
  whir: number;
}

/**
 * Ticks of a toothed wheel. What makes metal of them is a burst of noise in each, louder than its tones: pure
 * tones at this pace sound like a voice.
 */
function ratchet(dice: Chance, { pace, tone, hiss, fade, back, whir }: Ratchet): Float32Array[] {
  const teeth = Array.from({ length: 12 }, () => {
    const modes = [1, 1.62, 2.55, 3.9, 5.7].map(
      (ratio, i): Mode => [tone * dice.around(ratio, 0.03), 0.002 / (1 + 0.5 * i), dice.between(0.4, 1)],
    );
    const body = ring(modes, 0.00008);
    const burst = shape(noise(1200, hill(hiss, 0.7), dice), strike(0.0001, fade));
    return mix([4 / peak(burst), burst], [1 / peak(body), body]);
  });
  const out = new Float32Array(LENGTH);
  const usual = pace(0);
  for (let t = 0, i = 0; t < LAP; i++) {
    const speed = pace(t);
    const force = Math.sqrt(speed / usual) * dice.around(1, 0.3);
    lay(out, t, teeth[i % 12], force, true);
    lay(out, t + 0.35 / speed, teeth[(5 * i + 3) % 12], back * force, true);
    t += dice.around(1, 0.05) / speed;
  }
  const spool = shape(boil(LENGTH, hill(3300, 0.6), dice, { depth: 3, high: 20 }), pace);
  return [mix([1, even(out)], [whir, even(spool)])];
}

/** A fish takes line: the ticks run together into a scream, faster with every pull. */
export function reelDrag(dice: Chance): Float32Array[] {
  const pull = follow(drift(LENGTH, 0.2, 1.2, dice));
  return ratchet(dice, {
    pace: t => 65 * 1.37 ** pull(t),
    tone: 1800,
    hiss: 5500,
    fade: 0.004,
    back: 0.1,
    whir: 0.12,
  });
}

/** The crank turns 1.4 times a second, a little faster on its way down. */
export function reelWind(dice: Chance): Float32Array[] {
  const turn = (2 * Math.PI * 15) / LAP;
  const pace = (t: number) => 26 * (1 + 0.12 * Math.sin(turn * t));
  return ratchet(dice, { pace, tone: 1400, hiss: 4200, fade: 0.003, back: 0.5, whir: 0.3 });
}

/** Line and rod under strain stick and slip, so fast that the line squeaks; between, the rod ticks. */
export function lineStrain(dice: Chance): Float32Array[] {
  const out = new Float32Array(LENGTH);
  const line = slip(dice.between(2400, 3600), dice);
  const rod = slip(dice.between(1500, 2400), dice);
  const waver = follow(drift(LENGTH, 2, 12, dice));
  for (let t = 0.1; t < LAP - 0.7; t += dice.between(0.2, 0.7)) {
    const squeaks = dice.next() < 0.85;
    const time = squeaks ? dice.octaves(0.2, 0.6) : dice.octaves(0.15, 0.5);
    const pace = squeaks ? dice.octaves(950, 2000) : dice.octaves(9, 26);
    const uneven = squeaks ? 0.01 : 0.7;
    const climb = dice.octaves(0.5, 2);
    const loud = dice.octaves(0.4, 1);
    for (let at = 0; at < time; ) {
      const x = at / time;
      const force = loud * Math.sin(Math.PI * x) ** 0.7 * dice.around(1, squeaks ? 0.05 : 0.7);
      lay(out, t + at, squeaks ? line : rod, force, true);
      at += dice.around(1, uneven) / (pace * climb ** x * (1 + 0.15 * waver(t + at)));
    }
    t += time;
  }
  return [out];
}

/** One slip: the body's tones and a crack of noise. */
function slip(body: number, dice: Chance): Float32Array {
  const tones = ring(
    [1, 1.37, 1.71, 2.3, 2.9, 4.1, 5.2].map(
      (ratio, i): Mode => [body * dice.around(ratio, 0.06), 0.005 / (1 + 0.4 * i), dice.between(0.3, 1)],
    ),
    0.0002,
  );
  const burst = shape(noise(tones.length, hill(2500, 0.8), dice), t => Math.exp(-t / 0.002));
  return mix([1 / peak(tones), tones], [1 / peak(burst), burst]);
}

/** The line runs off the spool in coils, ever slower, and the last ones flutter. */
export function lineOut(dice: Chance): Float32Array[] {
  const time = 1.9;
  const speed = through([0, 0.3], [0.09, 1], [0.6, 0.65], [time, 0.12]);
  const run = through([0, 0], [0.07, 1], [0.7, 0.6], [time - 0.2, 0.15], [time, 0]);
  let turn = 0;
  const flutter = silence(time).map((_, i) => {
    turn += (38 * speed(i / RATE)) / RATE;
    return 0.65 + 0.35 * (0.5 + 0.5 * Math.cos(2 * Math.PI * turn)) ** 2;
  });
  const air = boil(flutter.length, slopes(2400, 4, 4), dice, { depth: 1.5, low: 2, high: 12 });
  const hiss = filter(air, 'band', t => 1500 + 3200 * speed(t), 1.4);
  return [shape(shape(hiss, flutter), run)];
}
