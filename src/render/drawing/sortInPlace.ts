interface Sortable<T> {
  readonly length: number;
  [index: number]: T;
}

/** Shell sort of the first `count` items: unlike the built-in sort it needs no memory of its own in every frame. */
export function sortInPlace<T>(items: Sortable<T>, compare: (a: T, b: T) => number, count = items.length) {
  for (let gap = count >> 1; gap > 0; gap = gap === 2 ? 1 : Math.floor(gap / 2.2)) {
    for (let i = gap; i < count; i++) {
      const item = items[i];
      let at = i;
      for (; at >= gap && compare(items[at - gap], item) > 0; at -= gap) items[at] = items[at - gap];
      items[at] = item;
    }
  }
}

/** The order of two numbers. Their difference would do, but the script engine keeps such an answer in an object. */
export function compare(a: number, b: number): -1 | 0 | 1 {
  if (a < b) return -1;
  return a > b ? 1 : 0;
}
