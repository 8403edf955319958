import type { Chance } from './Chance.ts';
import { drift } from './noise.ts';
import { type Curve, lay, RATE, silence } from './samples.ts';

/**
 * A bubble of air in water, its radius in millimetres. Small ones sing high and briefly; `rise` is how much
 * the pitch climbs as it nears the surface. Damping 1 is a lone bubble, 2 one among others in foam.
 */
export function bubble(radius: number, rise = 0, damping = 1): Float32Array {
  const metres = radius / 1000;
  const fade = damping * (0.13 / metres + 0.0072 * metres ** -1.5);
  const tone = 3260 / radius;
  const out = silence(5 / fade);
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const t = i / RATE;
    phase += (2 * Math.PI * Math.min(20000, tone * (1 + rise * fade * t))) / RATE;
    out[i] = Math.sin(phase) * Math.exp(-fade * t) * (1 - Math.exp(-t * tone));
  }
  return out;
}

export interface Crowd {
  /** Bubbles a second. */
  rate: Curve;
  /** Radii in millimetres; of twice the radius there are 2^rarer times fewer. */
  small?: number;
  large?: number;
  rarer?: number;
  rise?: number;
  damping?: number;
}

/** Many bubbles, in clumps. */
export function bubbles(
  length: number,
  dice: Chance,
  { rate, small = 0.4, large = 7, rarer = 3, rise = 0.2, damping = 2 }: Crowd,
  loop = false,
): Float32Array {
  const out = new Float32Array(length);
  const end = length / RATE;
  const most = 3 * Math.max(...Array.from({ length: 200 }, (_, i) => rate((i * end) / 200)));
  const clumps = drift(length, 3, 12, dice);
  const a = small ** (1 - rarer);
  const b = large ** (1 - rarer);
  for (let t = dice.wait(most); t < end; t += dice.wait(most)) {
    if (dice.next() * most > rate(t) * 2.6 ** clumps[Math.floor(t * RATE)]) continue;
    const radius = (a + dice.next() * (b - a)) ** (1 / (1 - rarer));
    const climb = dice.next() < 0.5 ? rise * dice.next() : 0;
    lay(out, t, bubble(radius, climb, damping), radius ** 0.4 * dice.next() ** 2 * dice.sign(), loop);
  }
  return out;
}
