import type { InstanceSet } from './InstanceSet.ts';

const BANDS = 1024;
/** Where the plants of each band begin in the result. */
const next = new Int32Array(BANDS + 1);
let bandOf = new Uint16Array(4096);

/**
 * Writes plants into `out` from near to far, in bands `band` metres wide around x, z: the first `count` of `ids`,
 * or without them those of the whole set.
 */
export function sortByDistance(
  set: InstanceSet,
  x: number,
  z: number,
  band: number,
  out: Int32Array,
  ids?: Int32Array,
  count = set.count,
) {
  if (bandOf.length < count) bandOf = new Uint16Array(2 * count);
  next.fill(0);
  for (let i = 0; i < count; i++) {
    const id = ids ? ids[i] : i;
    const dx = set.x[id] - x;
    const dz = set.z[id] - z;
    const k = Math.min(BANDS - 1, Math.trunc(Math.sqrt(dx * dx + dz * dz) / band));
    bandOf[i] = k;
    next[k + 1]++;
  }
  for (let k = 1; k <= BANDS; k++) next[k] += next[k - 1];
  for (let i = 0; i < count; i++) out[next[bandOf[i]]++] = ids ? ids[i] : i;
}
