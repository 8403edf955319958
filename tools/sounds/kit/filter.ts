import { type Curve, RATE } from './samples.ts';

/** Samples between two looks at a moving frequency. */
const FOLLOW = 16;
/** A filter first runs over so much of the end, for a loop's sake. */
const WARM_UP = 9600;

/** A resonance whose frequency may move. */
export function filter(
  sound: Float32Array,
  kind: 'low' | 'band' | 'high',
  frequency: number | Curve,
  q: number,
): Float32Array {
  const out = new Float32Array(sound.length);
  const damping = 1 / q;
  let s1 = 0;
  let s2 = 0;
  let g = 0;
  for (let i = -Math.min(sound.length, WARM_UP); i < sound.length; i++) {
    const at = i < 0 ? sound.length + i : i;
    if (at % FOLLOW === 0 || g === 0) {
      const f = typeof frequency === 'number' ? frequency : frequency(at / RATE);
      g = Math.tan(Math.PI * Math.min(0.45, f / RATE));
    }
    const high = (sound[at] - (damping + g) * s1 - s2) / (1 + g * (damping + g));
    const band = s1 + g * high;
    const low = s2 + g * band;
    s1 = band + g * high;
    s2 = low + g * band;
    if (i >= 0) out[i] = kind === 'low' ? low : kind === 'band' ? band * damping : high;
  }
  return out;
}

/** Smooths over so many seconds, as a leaking vessel answers what is poured in. */
export function leak(sound: Float32Array, time: number, loop = false): Float32Array {
  const out = new Float32Array(sound.length);
  const keep = Math.exp(-1 / (time * RATE));
  let level = 0;
  for (let lap = loop ? 0 : 1; lap < 2; lap++) {
    for (let i = 0; i < sound.length; i++) {
      level = keep * level + (1 - keep) * sound[i];
      out[i] = level;
    }
  }
  return out;
}
