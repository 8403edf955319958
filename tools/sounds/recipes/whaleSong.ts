/*
 * Sings one lap of whale song into a buffer of LENGTH samples and returns it as a single channel.
 * The units listed in SONG are voiced one after the other, going round the list until the lap is
 * nearly full. Apart from the creak, each unit hands a pitch curve, a length and a rasp to one
 * shared note builder. The finished song then goes through the echo, and a low swell of noise is
 * mixed under it. Every step draws from the same dice, so adding or moving a draw shifts the draws
 * that follow.
 */
import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { boil, drift, noise, slopes } from '../kit/noise.ts';
import { ring } from '../kit/ring.ts';
import { room } from '../kit/room.ts';
import { type Curve, even, follow, lay, mix, RATE, shape, silence } from '../kit/samples.ts';
import { sing } from '../kit/sing.ts';

const LENGTH = 2 ** 21;
/** They fall off steeply: a buzz would make an insect of it. */
const PARTIALS = Array.from({ length: 12 }, (_, h) => (h + 1) ** -3.2);

/** A note through the resonances of a large throat; `pitch` runs from 0 to 1. A second voice rubs against it. */
function note(time: number, pitch: Curve, rasp: number, dice: Chance): Float32Array {
  // The drifts and the breath are counted in samples, but `sing` takes seconds.
  const length = Math.round(time * RATE);
  const shake = follow(drift(length, 1, 7, dice));
  const fray = follow(drift(length, 5, 40, dice));
  // The voices beat by their difference: at 264 Hz, ratios of 1.004 to 1.01 give about 1 to 2.6
  // beats a second, before `fray` unsettles them.
  const apart = dice.between(1.004, 1.01);
  // Swings between 1 and 1 - 0.9 * rasp, 36 times a second; the grunt's rasp of 0.5 dips to 0.55.
  const rough = (t: number) => 1 - 0.45 * rasp * (1 + Math.sin(2 * Math.PI * 36 * t + 2 * fray(t)));
  const tone = (t: number) => pitch(t / time) * (1 + 0.012 * shake(t));
  const first = sing(time, tone, t => rough(t) * (1 + 0.2 * fray(t)), PARTIALS);
  // It follows the first voice's tone but not its roughness, so it holds on through the dips.
  const second = sing(
    time,
    t => apart * tone(t) * (1 + 0.008 * fray(t)),
    t => 0.5 + 0.3 * shake(t),
    PARTIALS,
  );
  const breath = noise(length, slopes(450, 4, 10), dice);
  const voice = mix([1, first], [0.73, second], [0.1, breath]);
  // The resonance makes one full swing in each note: from 312 up to about 406, down to 218 and
  // back.
  const throat = filter(voice, 'band', t => 312 * (1 + 0.3 * Math.sin((2 * Math.PI * t) / time)), 1.9);
  return shape(
    even(mix([1, throat], [0.24, filter(voice, 'band', 1600, 1.2)], [0.2, voice])),
    through([0, 0], [0.15 * time, 0.8], [0.6 * time, 1], [time, 0]),
  );
}

/** Separate pulses, like a heavy door: slow, quick, slow. */
function creak(dice: Chance): Float32Array {
  const time = dice.between(0.9, 1.6);
  // The spare 0.2 s lets a knock that starts just before `time` ring out.
  const out = silence(time + 0.2);
  const base = dice.between(210, 330);
  for (let t = 0; t < time; ) {
    const x = t / time;
    const knock = ring(
      [
        [base * (1 + 0.5 * x), 0.012, 1],
        [2.3 * base * (1 + 0.3 * x), 0.007, 0.7],
        [4.1 * base, 0.004, 0.4],
      ],
      0.0008,
    );
    // The gain follows half a sine, so the creak swells and dies; the knock at x = 0 is silent.
    lay(out, t, knock, Math.sin(Math.PI * x) * dice.around(1, 0.25));
    // Some 14 knocks a second at the ends and 48 in the middle, so gaps of about 71 ms shrink to
    // 21 ms.
    t += dice.around(1, 0.06) / (14 + 34 * Math.sin(Math.PI * x));
  }
  return even(out);
}

type Unit = (dice: Chance) => Float32Array;

/**
 * From 264 it arches to about 317 half way and sinks to 211.
 */
const moan: Unit = dice => {
  const f = dice.around(264, 0.12);
  return note(
    dice.between(1.5, 2.6),
    x => f * (1 + 0.3 * Math.sin(Math.PI * x) - 0.2 * x),
    0.2 * dice.next(),
    dice,
  );
};
/**
 * An octave up, most of it late: 490 is only 583 half way and 980 at the end.
 */
const cryUp: Unit = dice => {
  const f = dice.around(490, 0.12);
  return note(dice.between(1, 1.5), x => f * 2 ** (x * x), 0.08, dice);
};
/**
 * Drops a little more than an octave, from 870 to about 406.
 */
const fall: Unit = dice => {
  const f = dice.around(870, 0.12);
  return note(dice.between(0.9, 1.4), x => f * 2 ** (-1.1 * x), 0.06, dice);
};
const grunt: Unit = dice => {
  const f = dice.around(105, 0.1);
  return note(dice.between(0.6, 1), x => f * (1.1 - 0.2 * x), 0.5, dice);
};
/**
 * The cube holds the leap back: 210 has reached 243 half way, then shoots to about 682.
 */
const whoop: Unit = dice => {
  const f = dice.around(210, 0.1);
  return note(dice.between(0.5, 0.8), x => f * 2 ** (1.7 * x ** 3), 0.1, dice);
};

/** Themes are sung over, each a little changed, before the next begins. */
const SONG = [
  moan,
  cryUp,
  moan,
  cryUp,
  grunt,
  moan,
  fall,
  creak,
  moan,
  fall,
  creak,
  whoop,
  whoop,
  fall,
  grunt,
  whoop,
  whoop,
  moan,
];

/** A humpback sings in the long echo of deep water. */
export function whaleSong(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const song = new Float32Array(LENGTH);
  let t = 0.3;
  // No unit starts in the last 2 s, yet a moan of 2.6 s can still run past the end of the lap.
  for (let i = 0; t < lap - 2; i++) {
    const unit = SONG[i % SONG.length](dice);
    lay(song, t, unit, dice.between(0.6, 1), true);
    // Counted from the unit's true length, so units don't overlap and at least 0.3 s of rest lies
    // between them.
    t += unit.length / RATE + dice.between(0.3, 1.1);
  }
  const deep = room(song, dice, { decay: 1.2, share: 0.75, bright: 700, delay: 0.04 }, true);
  const swell = boil(LENGTH, slopes(90, 6, 6), dice, { depth: 3, low: 0.1, high: 1 });
  return [mix([1, even(deep)], [0.09, swell])];
}
