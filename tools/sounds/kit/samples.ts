/** Samples a second of every sound. */
export const RATE = 48000;

/** A value at each time in seconds. */
export type Curve = (t: number) => number;

export function silence(time: number): Float32Array {
  return new Float32Array(Math.round(time * RATE));
}

/** Adds a grain at a time in seconds. In a loop, what runs over the end sounds on at the start. */
export function lay(out: Float32Array, time: number, grain: Float32Array, gain = 1, loop = false): void {
  const at = Math.round(time * RATE);
  if (loop) {
    const start = ((at % out.length) + out.length) % out.length;
    for (let i = 0, to = start; i < grain.length; i++) {
      out[to] += gain * grain[i];
      if (++to === out.length) to = 0;
    }
  } else {
    const end = Math.min(grain.length, out.length - at);
    for (let i = Math.max(0, -at); i < end; i++) out[at + i] += gain * grain[i];
  }
}

const EARS_APART = 0.0004;

/** Lays a grain between left (0) and right (1), for two ears. */
export function layAside(
  ears: readonly Float32Array[],
  side: number,
  time: number,
  grain: Float32Array,
  gain = 1,
  loop = false,
): void {
  ears.forEach((ear, i) => {
    const near = i ? side : 1 - side;
    lay(ear, time + EARS_APART * (1 - near), grain, gain * Math.sqrt(0.1 + 0.8 * near), loop);
  });
}

/** Multiplies in place by a curve, or by samples of the same length. */
export function shape(sound: Float32Array, by: Curve | Float32Array): Float32Array {
  for (let i = 0; i < sound.length; i++) sound[i] *= typeof by === 'function' ? by(i / RATE) : by[i];
  return sound;
}

/** Layers with their gains, as long as the first. */
export function mix(...layers: readonly (readonly [gain: number, layer: Float32Array])[]): Float32Array {
  const out = new Float32Array(layers[0][1].length);
  for (const [gain, layer] of layers) {
    const end = Math.min(out.length, layer.length);
    for (let i = 0; i < end; i++) out[i] += gain * layer[i];
  }
  return out;
}

export function power(sound: Float32Array): number {
  let sum = 0;
  for (const value of sound) sum += value * value;
  return sum / sound.length;
}

/** Scales in place to a mean power of one. */
export function even(sound: Float32Array): Float32Array {
  const gain = 1 / Math.sqrt(power(sound) + 1e-20);
  for (let i = 0; i < sound.length; i++) sound[i] *= gain;
  return sound;
}

export function peak(sound: Float32Array): number {
  let most = 0;
  for (const value of sound) most = Math.max(most, Math.abs(value));
  return most;
}

/** Reads samples as a curve. */
export function follow(sound: Float32Array): Curve {
  return t => sound[Math.max(0, Math.min(sound.length - 1, Math.floor(t * RATE)))];
}
