import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { drift, noise, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, follow, lay, mix, shape, silence } from '../kit/samples.ts';
import { sing } from '../kit/sing.ts';

/** How one cry goes: how high it jumps, how long it holds, how far it sags. */
export interface Cry {
  time: number;
  /** Hertz at its top. */
  top: number;
  start: number;
  held: number;
  end: number;
  hoarse: number;
}

const PARTIALS = Array.from({ length: 14 }, (_, h) => (h + 1) ** -0.5);
/** Only the odd ones, of half the pitch. */
const BROKEN = Array.from({ length: 27 }, (_, h) => (h % 2 ? 0 : (h + 1) ** -0.5));

/** Pulses of air, hoarse with a fainter half pitch, through two resonances of the throat. */
export function cry({ time, top, start, held, end, hoarse }: Cry, dice: Chance): Float32Array {
  const length = silence(time).length;
  const shake = follow(drift(length, 20, 31, dice));
  const waver = follow(drift(length, 3, 12, dice));
  const bend = through(
    [0, start],
    [0.14 * time, 0.97],
    [held * time, 1],
    [0.75 * time, 0.5 + 0.5 * end],
    [time, end],
  );
  const rough = through(
    [0, hoarse],
    [0.2 * time, 0.2 * hoarse],
    [0.55 * time, 0.6 * hoarse],
    [time, 1.2 * hoarse],
  );
  const pitch = (t: number) => top * bend(t) * (1 + 0.015 * shake(t) + 0.01 * waver(t));
  const clear = sing(time, pitch, t => 1 - 0.5 * rough(t) * (1 + Math.sin(2 * Math.PI * 54 * t)), PARTIALS);
  const broken = sing(time, t => pitch(t) / 2, rough, BROKEN);
  const breath = shape(noise(length, slopes(2500, 4, 4), dice), t => 0.5 * (0.4 + rough(t)));
  const voice = mix([1, clear], [1, broken], [1, breath]);
  const throat = filter(voice, 'band', t => 1.1 * top * bend(t), 4);
  const beak = filter(voice, 'band', 3.1 * top, 5);
  return shape(
    even(mix([1, throat], [0.9, beak], [0.12, voice])),
    through([0, 0], [0.06 * time, 0.8], [0.35 * time, 1], [0.8 * time, 0.55], [time, 0]),
  );
}

/** Single cries, pairs, a long call that quickens, and a short laugh: seconds of each cry. */
const CALLS = [
  [0.42],
  [0.4, 0.34],
  [0.34, 0.28, 0.25, 0.22, 0.21, 0.2],
  [0.62, 0.4],
  [0.24, 0.22, 0.2],
  [0.46, 0.3, 0.27],
];

/** A gull calls; from afar another answers some of its calls. */
export function gull(dice: Chance, slice: number): Float32Array[] {
  const call = CALLS[slice];
  const out = silence(call.reduce((all, time) => all + time + 0.07, 0.25));
  const top = dice.around(1450, 0.08);
  let at = 0.01;
  call.forEach((time, i) => {
    const cried = cry(
      {
        time,
        top: top * dice.around(1 - 0.02 * i, 0.04),
        start: dice.between(0.6, 0.78),
        held: dice.between(0.25, 0.5),
        end: dice.between(0.6, 0.85),
        hoarse: dice.between(0.25, 0.5),
      },
      dice,
    );
    lay(out, at, cried, dice.around(0.9, 0.1));
    at += time + dice.between(0.03, 0.07);
  });
  return [room(out, dice, { decay: 0.12, share: 0.15, bright: 2500 })];
}
