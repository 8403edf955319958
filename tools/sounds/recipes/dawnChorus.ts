import type { Chance } from '../kit/Chance.ts';
import { boil, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, layAside, mix, RATE } from '../kit/samples.ts';
import { birdsong, type Note, trill } from './birdsong.ts';
import { songs } from './forestBirds.ts';

const LENGTH = 2 ** 21;

/** A finch calls the same few notes over and over; a tit saws on two. */
const FINCH: readonly (readonly Note[])[] = [
  [
    ...trill(3, { time: 0.06, from: 5200, to: 3800, gap: 0.04 }),
    ...trill(4, { time: 0.045, from: 4200, to: 3100, gap: 0.03 }),
    { time: 0.16, from: 2900, to: 4300 },
  ],
  [{ time: 0.09, from: 3400, to: 4700 }],
  [
    { time: 0.09, from: 3400, to: 4700, gap: 0.1 },
    { time: 0.09, from: 3400, to: 4700 },
  ],
];
const TIT: readonly (readonly Note[])[] = [
  [4, 5, 6].flatMap(() => [
    { time: 0.09, from: 5700, to: 5500, gap: 0.03 },
    { time: 0.12, from: 4300, to: 4250, gap: 0.05 },
  ]),
  trill(6, { time: 0.03, from: 7200, to: 6300, loud: 0.7, gap: 0.03 }),
];

/** Who sings, how near (1 is next to us), and the pauses between phrases in seconds. */
const SINGERS = [
  { song: songs.thrush, near: 0.8, pause: [1.2, 4.5] },
  { song: songs.thrush, near: 0.35, pause: [1, 4] },
  { song: songs.thrush, near: 0.16, pause: [0.8, 3] },
  { song: songs.warbler, near: 0.6, pause: [2, 6] },
  { song: songs.warbler, near: 0.25, pause: [1, 4] },
  { song: songs.warbler, near: 0.12, pause: [0.6, 3] },
  { song: FINCH, near: 0.5, pause: [1.5, 6] },
  { song: FINCH, near: 0.18, pause: [1, 5] },
  { song: TIT, near: 0.4, pause: [2.5, 9] },
  { song: TIT, near: 0.15, pause: [1.5, 6] },
] as const;

/** Ten birds sing at once, near and far, each with a pitch and a place of its own. */
export function birdsDawn(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const ears = [new Float32Array(LENGTH), new Float32Array(LENGTH)];
  for (const { song, near, pause } of SINGERS) {
    const side = dice.next();
    const own = dice.around(1, 0.08);
    let t = dice.between(0, pause[1]);
    while (t < lap - 1.2) {
      const notes = dice
        .pick<readonly Note[]>(song)
        .map(note => ({ ...note, from: own * note.from, to: own * note.to }));
      const phrase = birdsong(notes, dice);
      layAside(ears, side, t, phrase, near * dice.around(0.9, 0.15), true);
      t += phrase.length / RATE + dice.between(pause[0], pause[1]);
    }
  }
  return ears.map(ear =>
    mix(
      [1, even(room(ear, dice, { decay: 0.22, share: 0.45, bright: 5000 }, true))],
      [0.04, boil(LENGTH, slopes(700, 3, 4), dice, { depth: 3, high: 3 })],
    ),
  );
}
