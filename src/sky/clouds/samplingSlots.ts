interface Slot {
  readonly x: number;
  readonly y: number;
}

/**
 * The order in which the pixels of a square block are traced, for a side that is a power of two. Each new pixel
 * keeps far from the last ones, so that a few frames already cover the block evenly.
 */
export function samplingSlots(side: number): readonly Slot[] {
  return Array.from({ length: side * side }, (_, frame) => {
    let x = 0;
    let y = 0;
    let rest = frame;
    for (let bit = side >> 1; bit > 0; bit >>= 1) {
      if ((rest & 1) !== ((rest >> 1) & 1)) x |= bit;
      if (rest & 1) y |= bit;
      rest >>= 2;
    }
    return { x, y };
  });
}
