import type { WaterQuery } from '../ocean/query/WaterQuery.ts';

/** Four terns and nine pelicans may ask in one frame. */
const SLOTS = 13;
/** Frames until the answer for a slot's new owner has come back. */
const SETTLING = 4;

/** Tells each bird how high the water stands under it. A bird keeps its slot until another one needs it. */
export class WildlifeWaterSlots {
  readonly query: Pick<WaterQuery, 'allocate' | 'setPoint' | 'cpu' | 'cpuValid'> | undefined;
  readonly n: number;
  /** First slot in the water query, −1 without any. */
  start = -1;
  readonly keys: (object | null)[];
  /** Frames in which each slot was last used, and given away. */
  readonly used: Int32Array;
  readonly since: Int32Array;
  frame = 0;

  constructor(query: WildlifeWaterSlots['query'], n = SLOTS) {
    this.query = query;
    this.n = n;
    this.keys = Array(n).fill(null);
    this.used = new Int32Array(n).fill(-1_000_000);
    this.since = new Int32Array(n);
    try {
      if (query) this.start = query.allocate('wildlife', n);
    } catch (error) {
      console.warn('Wildlife: no water query slots', error);
    }
  }

  /** World height of the water at a point, or 0 while it is not known yet. */
  height(key: object, x: number, z: number): number {
    const { query, start, frame } = this;
    if (!query || start < 0) return 0;
    const slot = this._slotOf(key);
    this.used[slot] = frame;
    query.setPoint(start + slot, x, z);
    const height = query.cpu[(start + slot) * 4];
    const isKnown = query.cpuValid && frame - this.since[slot] > SETTLING && Number.isFinite(height);
    return isKnown ? height : 0;
  }

  /** Once a frame, after all birds have asked. */
  endFrame() {
    this.frame++;
  }

  private _slotOf(key: object): number {
    const { keys, used } = this;
    const own = keys.indexOf(key);
    if (own >= 0) return own;
    let oldest = 0;
    for (let slot = 1; slot < this.n; slot++) if (used[slot] < used[oldest]) oldest = slot;
    keys[oldest] = key;
    this.since[oldest] = this.frame;
    return oldest;
  }
}
