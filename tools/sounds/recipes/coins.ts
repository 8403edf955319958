import type { Chance } from '../kit/Chance.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { room } from '../kit/room.ts';
import { lay, silence } from '../kit/samples.ts';

const COINS = 7;

/** Coins fall into a bowl: each hops ever faster to rest, the bowl sings along, and they jingle on each other. */
export function coins(dice: Chance): Float32Array[] {
  const out = silence(1.05);
  const bowl = ring(
    [
      [1480, 0.05, 1],
      [1492, 0.045, 0.6],
      [3350, 0.03, 0.5],
      [5900, 0.015, 0.3],
    ],
    0.0002,
  );
  for (let coin = 0; coin < COINS; coin++) {
    const base = dice.octaves(4600, 8000);
    let hop = dice.around(0.07, 0.3);
    let force = dice.between(0.6, 1);
    for (let t = 0.004 + 0.065 * coin * dice.between(0.7, 1.2); hop > 0.005; t += hop) {
      lay(out, t, ring(plate(base, dice), 0.00002), force);
      lay(out, t, bowl, 0.08 * force);
      hop *= dice.around(0.55, 0.12);
      force *= 0.66;
    }
  }
  return [room(out, dice, { decay: 0.05, share: 0.12, bright: 4000 })];
}

/** A disc has nearly twin tones, and each touch wakes others of them. */
function plate(base: number, dice: Chance): Mode[] {
  return [1, 1.73, 2.33, 2.9, 3.6].flatMap((ratio, i): Mode[] => {
    const tone = base * ratio;
    if (tone > 20000) return [];
    const decay = 0.034 / (1 + 0.5 * i);
    const loud = dice.between(0.2, 1) / (1 + 0.4 * i);
    return [
      [tone, decay, loud],
      [1.008 * tone, decay, 0.7 * loud],
    ];
  });
}
