import type { GlbChannel } from './skinnedGlb.ts';

/** Key segments found last, so that playing forward needs no search. */
const cursors = new WeakMap<GlbChannel, number>();

/** Writes a channel's value at time `t` to `out`: 4 numbers for a rotation, 3 otherwise. */
export function sampleTrack(channel: GlbChannel, t: number, out: Float32Array | Float64Array) {
  const { times, values } = channel;
  const size = channel.path === 'rotation' ? 4 : 3;
  const last = times.length - 1;
  if (last < 1 || t <= times[0] || t >= times[last]) {
    const key = last < 1 || t <= times[0] ? 0 : last;
    for (let c = 0; c < size; c++) out[c] = values[key * size + c];
    return;
  }
  let k = cursors.get(channel) ?? 0;
  if (times[k] > t) k = 0;
  while (k < last - 1 && times[k + 1] <= t) k++;
  cursors.set(channel, k);

  const from = k * size;
  const to = from + size;
  const u = channel.step ? 0 : (t - times[k]) / (times[k + 1] - times[k]);
  if (size === 3) {
    for (let c = 0; c < 3; c++) out[c] = values[from + c] * (1 - u) + values[to + c] * u;
    return;
  }
  let dot = 0;
  for (let c = 0; c < 4; c++) dot += values[from + c] * values[to + c];
  // A quaternion and its negative turn alike; the nearer one gives the short way round.
  const v = dot < 0 ? -u : u;
  for (let c = 0; c < 4; c++) out[c] = values[from + c] * (1 - u) + values[to + c] * v;
  normalizeQuaternion(out);
}

export function normalizeQuaternion(q: Float32Array | Float64Array) {
  const length = Math.sqrt(q[0] * q[0] + q[1] * q[1] + q[2] * q[2] + q[3] * q[3]) || 1;
  for (let c = 0; c < 4; c++) q[c] /= length;
}
