import { reefKinds } from '../placement/kinds/reefKinds.ts';
import type { ReefItem } from '../placement/ReefItem.ts';

export type ReefBatchName = 'hard' | 'soft';

/** Farthest that items are drawn (m), by size. */
const FARTHEST = { soft: 40, small: 45, large: 110 };
const LARGE = 0.5;

/** Whole metres from which on an item is not drawn. */
export function drawDistance({ name, radius }: ReefItem, batch: ReefBatchName): number {
  const { lod, far } = reefKinds[name];
  const cap = batch === 'soft' ? FARTHEST.soft : far || radius > LARGE ? FARTHEST.large : FARTHEST.small;
  return Math.floor(Math.min(cap, lod[lod.length - 1] * radius));
}

/** What the cull asks of each item of a batch, in flat arrays. */
export class CullTable {
  /** Middle and radius. */
  readonly x: Float32Array;
  readonly y: Float32Array;
  readonly z: Float32Array;
  readonly r: Float32Array;
  /** Distances at which the levels of detail end, three to an item, and at which the item does. */
  readonly levelEnds: Float32Array;
  readonly range: Float32Array;
  readonly kind0: Uint16Array;
  readonly lods: Uint8Array;
  readonly proxy: Int16Array;

  constructor(items: readonly ReefItem[], batch: ReefBatchName) {
    this.x = Float32Array.from(items, item => item.x);
    this.y = Float32Array.from(items, ({ y, radius }) => y + 0.4 * radius);
    this.z = Float32Array.from(items, item => item.z);
    this.r = Float32Array.from(items, item => item.radius);
    this.range = Float32Array.from(items, item => drawDistance(item, batch));
    this.kind0 = Uint16Array.from(items, item => item.model.kind0);
    this.lods = Uint8Array.from(items, item => item.model.lods);
    this.proxy = Int16Array.from(items, item => item.model.proxy);
    this.levelEnds = new Float32Array(3 * items.length);
    items.forEach(({ name, radius }, k) => {
      const { lod } = reefKinds[name];
      this.levelEnds[3 * k] = lod[0] * radius;
      this.levelEnds[3 * k + 1] = lod[1] * radius;
      this.levelEnds[3 * k + 2] = lod.length > 3 ? lod[2] * radius : Infinity;
    });
  }
}
