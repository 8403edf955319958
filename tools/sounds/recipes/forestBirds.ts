/*
 * Turns written notes into single bird phrases, and lends the same phrase tables to the dawn
 * chorus. The thrush's seven phrases and the warbler's six stand in one row, so slices 0 to 6
 * whistle and slices 7 to 12 chip; the list of lengths has to keep that order and count. A phrase
 * goes through birdsong to become samples, is laid into a buffer of fixed length, and gets its
 * echo last. birdsDawn copies the notes before it retunes them, so the shared tables stay as
 * written, but a phrase changed here changes there too.
 */
import type { Chance } from '../kit/Chance.ts';
import { room } from '../kit/room.ts';
import { lay, silence } from '../kit/samples.ts';
import { birdsong, type Note, trill } from './birdsong.ts';

/** Seconds that each phrase lasts. */
const TIMES = [1.47, 1.45, 1.23, 1.59, 1.55, 1.38, 1.16, 1.3, 1.12, 1.45, 1.99, 1.2, 1.06];
/**
 * Both singers share one echo, so they seem to sit in the same wood. The dawn chorus does not use
 * it: its own echo has a longer decay of 0.22 and a larger share of 0.45.
 */
const ECHO = { decay: 0.16, share: 0.22, bright: 5000 };

/** A thrush whistles round, slurred notes low in its voice, and ends some phrases with a twitter. */
const THRUSH: readonly (readonly Note[])[] = [
  [
    { time: 0.2, from: 2350, to: 2900, arch: 0.04 },
    { time: 0.17, from: 3100, to: 2500 },
    { time: 0.3, from: 2480, to: 2400, arch: 0.05, gap: 0.06 },
    ...trill(5, { time: 0.045, from: 4100, to: 3300, loud: 0.5, gap: 0.02 }),
  ],
  [
    { time: 0.1, from: 2700, to: 3300, loud: 0.7 },
    { time: 0.16, from: 3300, to: 2350, gap: 0.05 },
    ...trill(4, { time: 0.05, from: 3900, to: 3000, loud: 0.6, gap: 0.02 }),
    { time: 0.1, from: 2700, to: 3350, loud: 0.7 },
    { time: 0.17, from: 3300, to: 2300, gap: 0.05 },
    ...trill(5, { time: 0.045, from: 4300, to: 3500, loud: 0.5, gap: 0.02 }),
  ],
  [
    { time: 0.12, from: 3500, to: 2600 },
    { time: 0.1, from: 2500, to: 3350 },
    { time: 0.12, from: 3600, to: 2700, gap: 0.05 },
    { time: 0.18, from: 2650, to: 2950, arch: -0.1 },
    ...trill(6, { time: 0.04, from: 3700, to: 4400, loud: 0.5, gap: 0.02 }),
  ],
  [
    { time: 0.4, from: 2200, to: 2300, arch: 0.03, gap: 0.08 },
    { time: 0.1, from: 2850, to: 3300, loud: 0.8 },
    { time: 0.1, from: 3300, to: 2850, loud: 0.8 },
    { time: 0.14, from: 2850, to: 3600, gap: 0.05 },
    ...trill(6, { time: 0.035, from: 4600, to: 3900, loud: 0.45, gap: 0.018 }),
  ],
  [
    { time: 0.13, from: 2400, to: 3150, arch: 0.06, gap: 0.02 },
    { time: 0.07, from: 3900, to: 3100, loud: 0.7, gap: 0.07 },
    { time: 0.13, from: 2400, to: 3150, arch: 0.06, gap: 0.02 },
    { time: 0.07, from: 3900, to: 3100, loud: 0.7, gap: 0.07 },
    { time: 0.13, from: 2400, to: 3150, arch: 0.06, gap: 0.02 },
    ...trill(7, { time: 0.05, from: 4200, to: 3300, loud: 0.6, gap: 0.02 }),
  ],
  [
    { time: 0.16, from: 3000, to: 2350, arch: 0.08, gap: 0.04 },
    ...trill(3, { time: 0.08, from: 3800, to: 2900, loud: 0.7 }),
    { time: 0.14, from: 2300, to: 2850, arch: -0.06, gap: 0.04 },
    ...trill(5, { time: 0.05, from: 3300, to: 4200, loud: 0.6, gap: 0.02 }),
  ],
  [
    { time: 0.1, from: 2400, to: 3300 },
    { time: 0.17, from: 3200, to: 2400, arch: 0.06, gap: 0.04 },
    { time: 0.09, from: 2500, to: 3400, loud: 0.8 },
    ...trill(6, { time: 0.05, from: 4000, to: 3200, loud: 0.55, gap: 0.025 }),
  ],
];

/** A warbler is small and quick: high chips, rattles and see-saws. */
const WARBLER: readonly (readonly Note[])[] = [
  [
    ...trill(4, { time: 0.07, from: 5600, to: 4300, gap: 0.055 }),
    { time: 0.09, from: 4200, to: 5900, gap: 0.03 },
    { time: 0.11, from: 6000, to: 4500 },
    { time: 0.16, from: 4500, to: 4300, arch: 0.09 },
  ],
  [
    { time: 0.08, from: 4600, to: 6100, gap: 0.04 },
    { time: 0.1, from: 6100, to: 4400, gap: 0.05 },
    ...trill(9, { time: 0.035, from: 5500, to: 4700, gap: 0.016 }),
  ],
  [
    ...trill(3, { time: 0.13, from: 4400, to: 5600, arch: 0.05, gap: 0.04 }),
    ...trill(3, { time: 0.11, from: 6100, to: 4500, gap: 0.035 }),
    { time: 0.14, from: 4300, to: 5200, arch: 0.06 },
  ],
  [
    ...trill(5, { time: 0.08, from: 6000, to: 4600, gap: 0.025 }),
    ...trill(13, { time: 0.04, from: 4300, to: 5300, gap: 0.012 }),
    ...trill(8, { time: 0.058, from: 5800, to: 4100, gap: 0.014 }),
  ],
  [
    { time: 0.05, from: 5200, to: 6400, gap: 0.06 },
    ...trill(5, { time: 0.085, from: 4700, to: 5500, arch: 0.1, gap: 0.03 }),
    { time: 0.13, from: 5900, to: 4200 },
  ],
  [
    { time: 0.16, from: 4300, to: 4500, arch: 0.14, gap: 0.04 },
    { time: 0.07, from: 6300, to: 4900, gap: 0.02 },
    { time: 0.07, from: 6300, to: 4900, gap: 0.02 },
    { time: 0.2, from: 4700, to: 4400, arch: 0.07 },
  ],
];

/** Seven phrases of one singer, six of another. */
export function forestBird(dice: Chance, slice: number): Float32Array[] {
  // The buffer cannot grow later, so its length must hold the lead-in, all notes with their gaps,
  // and room for the echo to die away. In slice 12 the notes and gaps add up to 0.58 s; of its
  // 1.06 s about 0.47 s are left for the tail. A phrase made longer needs a longer time as well.
  const out = silence(TIMES[slice]);
  // The joined row puts WARBLER behind THRUSH, so slice 8 is WARBLER[1]. A phrase added to THRUSH
  // would shift every warbler slice by one.
  lay(out, 0.012, birdsong([...THRUSH, ...WARBLER][slice], dice));
  // The echo goes over the whole buffer, so that it also reaches the silence after the last note.
  return [room(out, dice, ECHO)];
}

/** Phrases for a whole chorus. */
export const songs = { thrush: THRUSH, warbler: WARBLER };
