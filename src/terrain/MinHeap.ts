/** A binary heap of (key, value) pairs with a fixed capacity. */
export class MinHeap {
  readonly keys: Float64Array;
  readonly vals: Int32Array;
  size = 0;

  constructor(capacity: number) {
    this.keys = new Float64Array(capacity);
    this.vals = new Int32Array(capacity);
  }

  push(key: number, value: number): void {
    const { keys, vals } = this;
    let at = this.size++;
    while (at > 0) {
      const parent = (at - 1) >> 1;
      if (keys[parent] <= key) break;
      keys[at] = keys[parent];
      vals[at] = vals[parent];
      at = parent;
    }
    keys[at] = key;
    vals[at] = value;
  }

  /** The value with the smallest key. Never call it on an empty heap. */
  pop(): number {
    const { keys, vals } = this;
    const top = vals[0];
    const size = --this.size;
    const key = keys[size];
    const value = vals[size];
    let at = 0;
    for (let child = 1; child < size; child = 2 * at + 1) {
      if (child + 1 < size && keys[child + 1] < keys[child]) child++;
      if (keys[child] >= key) break;
      keys[at] = keys[child];
      vals[at] = vals[child];
      at = child;
    }
    keys[at] = key;
    vals[at] = value;
    return top;
  }
}
