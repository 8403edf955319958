import { RECORD_FLOATS } from '../../render/batch/InstanceBatch.ts';
import { reefKinds } from '../placement/kinds/reefKinds.ts';
import type { ReefItem } from '../placement/ReefItem.ts';
import { ReefSurface } from '../shading/ReefSurface.ts';
import { drawDistance, type ReefBatchName } from './CullTable.ts';

/** Writes the items as the vertex code reads them. */
export function writeRecords(data: Float32Array, items: readonly ReefItem[], batch: ReefBatchName) {
  for (const [k, item] of items.entries()) {
    const { x, y, z, s, q, c1, c2, seed, name, sx, sy, sz, flex } = item;
    const at = RECORD_FLOATS * k;
    data[at] = x;
    data[at + 1] = y;
    data[at + 2] = z;
    data[at + 3] = s;
    q.toArray(data, at + 4);
    data[at + 8] = c1;
    data[at + 9] = c2;
    // Whole metres and a fraction share a float; rounding must not carry over to the next metre.
    data[at + 10] = drawDistance(item, batch) + Math.min(seed, 0.9999);
    data[at + 11] = ReefSurface[reefKinds[name].surface];
    data[at + 12] = sx;
    data[at + 13] = sy;
    data[at + 14] = sz;
    data[at + 15] = flex;
  }
}
