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
