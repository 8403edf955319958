import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { boil, hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { room } from '../kit/room.ts';
import { even, lay, shape, silence } from '../kit/samples.ts';

/** Hard ground that a shoe meets. Times in seconds, tones in hertz, levels beside the heel's. */
interface Ground {
  /** How long a step is heard. */
  time: number;
  /** Tones of the ground: the lowest, over how many octaves, how many, and how long the lowest rings. */
  base: number;
  octaves: number;
  modes: number;
  rings: number;
  /** The heel lands with so many touches, each so long, within so much time. */
  touches: number;
  touch: number;
  spread: number;
  /** The toe follows. */
  later: number;
  toe: number;
  thud: number;
  /** Seconds in which the ground gives way under the heel. */
  soft: number;
  /** The sole rubs. */
  rub: number;
  tone: number;
  echo: number;
}

const wood: Ground = {
  time: 0.3,
  base: 480,
  octaves: 2.4,
  modes: 23,
  rings: 0.0028,
  touches: 7,
  touch: 0.0005,
  spread: 0.02,
  later: 0.07,
  toe: 0.1,
  thud: 0.6,
  soft: 0.004,
  rub: 0.05,
  tone: 1550,
  echo: 0.17,
};
const rock: Ground = {
  time: 0.34,
  base: 700,
  octaves: 3.7,
  modes: 27,
  rings: 0.0032,
  touches: 9,
  touch: 0.00026,
  spread: 0.016,
  later: 0.09,
  toe: 0.2,
  thud: 0.6,
  soft: 0.008,
  rub: 0.22,
  tone: 1800,
  echo: 0.15,
};

function step(dice: Chance, ground: Ground): Float32Array[] {
  const out = silence(ground.time);
  const later = dice.around(ground.later, 0.2);
  const base = dice.around(ground.base, 0.1);
  const modes = Array.from({ length: ground.modes }, (_, i): Mode => {
    const ratio = 2 ** ((ground.octaves * (i + dice.between(-0.3, 0.3))) / ground.modes);
    return [
      base * ratio,
      dice.around(ground.rings, 0.3) * ratio ** -0.5,
      dice.between(0.3, 1) * ratio ** -0.35,
    ];
  });
  // A sole never lands at once, but with many small touches.
  const land = (spread: number, touch: number) => {
    const all = silence(0.3);
    for (let i = 0; i < ground.touches; i++) {
      const hit = ring(modes, touch * dice.octaves(0.4, 1.5));
      lay(all, spread * dice.next() ** 2, hit, dice.between(0.3, 1) * dice.pick([1, 1, -1]));
    }
    return even(all);
  };
  lay(out, 0.002, land(ground.spread, ground.touch));
  lay(out, later, land(2 * ground.spread, 1.7 * ground.touch), dice.around(ground.toe, 0.3));
  lay(out, 0.002, even(shape(noise(14400, hill(85, 0.6), dice), strike(ground.soft, 0.03))), ground.thud);
  const rub = boil(14400, slopes(ground.tone, 5, 4), dice, { depth: 4, low: 10, high: 80 });
  lay(
    out,
    later / 2,
    even(shape(rub, through([0, 0], [0.6 * later, 1], [1.4 * later, 0.4], [0.28, 0]))),
    ground.rub,
  );
  return [room(out, dice, { decay: 0.05, share: ground.echo, bright: 1200, delay: 0.004 })];
}

const on = (ground: Ground) => (dice: Chance) => step(dice, ground);
export const stepWood = on(wood);
export const stepRock = on(rock);
