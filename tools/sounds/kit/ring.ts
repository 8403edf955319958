import { RATE, silence } from './samples.ts';

/** A tone of a struck body: hertz, seconds until it has fallen to a third, level. */
export type Mode = readonly [frequency: number, decay: number, level: number];

/** A struck body. The longer the touch (seconds), the fainter its high modes. */
export function ring(modes: readonly Mode[], touch = 0.0005): Float32Array {
  const out = silence(touch + Math.min(6, 7 * Math.max(...modes.map(([, decay]) => decay))));
  for (const [frequency, decay, level] of modes) {
    const turn = (2 * Math.PI * frequency) / RATE;
    const fade = Math.exp(-1 / (decay * RATE));
    const c = fade * Math.cos(turn);
    const s = fade * Math.sin(turn);
    let re = 0;
    let im = level / (1 + (frequency * touch) ** 2);
    for (let i = 0; i < out.length; i++) {
      out[i] += re;
      const next = re * c + im * s;
      im = im * c - re * s;
      re = next;
    }
  }
  return out;
}
