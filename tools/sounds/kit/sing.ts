import { type Curve, RATE, silence } from './samples.ts';

/** A voice with a moving pitch; `partials` are the levels of its harmonics. */
export function sing(
  time: number,
  pitch: Curve,
  loud: Curve,
  partials: readonly number[] = [1],
): Float32Array {
  const out = silence(time);
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const t = i / RATE;
    const f = pitch(t);
    phase += (2 * Math.PI * f) / RATE;
    let value = 0;
    for (let h = 0; h < partials.length && f * (h + 1) < 18000; h++) {
      value += partials[h] * Math.sin(phase * (h + 1));
    }
    out[i] = value * loud(t);
  }
  return out;
}
