import { RATE } from '../kit/samples.ts';

/** Samples before and after a peak over which the gain gives way. */
const REACH = Math.round(0.004 * RATE);

/** Holds peaks under a ceiling by turning the gain down smoothly around them, for all channels alike. */
export function limit(channels: readonly Float32Array[], ceiling: number, loop = false): Float32Array[] {
  const length = channels[0].length;
  const place = (i: number) =>
    loop ? (i + length * Math.ceil(REACH / length)) % length : Math.max(0, Math.min(length - 1, i));

  const least = new Float32Array(length).fill(1);
  for (let i = 0; i < length; i++) {
    let most = 0;
    for (const channel of channels) most = Math.max(most, Math.abs(channel[i]));
    if (most <= ceiling) continue;
    for (let k = i - REACH; k <= i + REACH; k++) {
      const at = place(k);
      least[at] = Math.min(least[at], ceiling / most);
    }
  }
  const gains = new Float32Array(length);
  let sum = 0;
  for (let k = -REACH; k <= REACH; k++) sum += least[place(k)];
  for (let i = 0; i < length; i++) {
    gains[i] = sum / (2 * REACH + 1);
    sum += least[place(i + REACH + 1)] - least[place(i - REACH)];
  }
  return channels.map(channel => channel.map((value, i) => value * gains[i]));
}
