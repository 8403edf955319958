import { reefKinds } from '../placement/kinds/reefKinds.ts';
import type { ReefItem } from '../placement/ReefItem.ts';

export type ReefBatchName = 'hard' | 'soft';

/** Farthest that items are drawn (m), by size. */
const FARTHEST = { soft: 40, small: 45, large: 110 };
const LARGE = 0.5;
/** How much longer the finer levels last than their kinds ask for: a diver looks from two metres away. */
const CLOSE_LOOK = 2;
/** Items larger than `size` cast shadows within `reach` of their rim. */
const SHADOW = { reach: 22, size: 0.6 };

/** Whole metres from which on an item is not drawn. */
export function drawDistance({ name, radius }: ReefItem, batch: ReefBatchName): number {
  const { lod, far } = reefKinds[name];
  const cap = batch === 'soft' ? FARTHEST.soft : far || radius > LARGE ? FARTHEST.large : FARTHEST.small;
  return Math.floor(Math.min(cap, lod[lod.length - 1] * radius));
}

/** Distance from which on an item neither is seen nor casts a shadow into the view. */
export function reachOf(item: ReefItem, batch: ReefBatchName): number {
  return Math.max(drawDistance(item, batch), shadowDistance(item));
}

function shadowDistance({ model, radius }: ReefItem): number {
  return model.proxy >= 0 && radius > SHADOW.size ? SHADOW.reach + radius : 0;
}

/** What the cull asks of the items of a batch, in flat arrays and in the order in which it asks. */
export class CullTable {
  /** Number of the item in its batch. */
  readonly item: Uint32Array;
  /** Middle. */
  readonly x: Float32Array;
  readonly y: Float32Array;
  readonly z: Float32Array;
  /** Distances at which the levels of detail end, three to an item, and at which the item does. */
  readonly levelEnds: Float32Array;
  readonly range: Float32Array;
  /** Distance within which the item casts a shadow; 0 for what casts none. */
  readonly shadowRange: Float32Array;
  readonly kind0: Uint16Array;
  readonly lods: Uint8Array;
  readonly proxy: Int16Array;

  constructor(items: readonly ReefItem[], batch: ReefBatchName, order: readonly number[]) {
    const { length } = order;
    this.item = Uint32Array.from(order);
    this.x = new Float32Array(length);
    this.y = new Float32Array(length);
    this.z = new Float32Array(length);
    this.range = new Float32Array(length);
    this.shadowRange = new Float32Array(length);
    this.kind0 = new Uint16Array(length);
    this.lods = new Uint8Array(length);
    this.proxy = new Int16Array(length);
    this.levelEnds = new Float32Array(3 * length);
    for (let k = 0; k < length; k++) {
      const item = items[order[k]];
      const { model, radius } = item;
      const { lod } = reefKinds[item.name];
      this.x[k] = item.x;
      this.y[k] = item.y + 0.4 * radius;
      this.z[k] = item.z;
      this.range[k] = drawDistance(item, batch);
      this.shadowRange[k] = shadowDistance(item);
      this.kind0[k] = model.kind0;
      this.lods[k] = model.lods;
      this.proxy[k] = model.proxy;
      this.levelEnds[3 * k] = CLOSE_LOOK * lod[0] * radius;
      this.levelEnds[3 * k + 1] = Math.max(lod[1], CLOSE_LOOK * lod[0]) * radius;
      this.levelEnds[3 * k + 2] = lod.length > 3 ? lod[2] * radius : Infinity;
    }
  }
}
