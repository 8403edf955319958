/** Draws from a random function. Every method takes exactly one number, so that builders can count their draws. */
export class RandomStream {
  constructor(readonly fn: () => number) {}

  next(): number {
    return this.fn();
  }

  range(a: number, b: number): number {
    return a + (b - a) * this.fn();
  }

  /** An integer from `a` to `b`, both included. */
  int(a: number, b: number): number {
    return Math.floor(this.range(a, b + 1));
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.fn() * list.length) % list.length];
  }

  chance(p: number): boolean {
    return this.fn() < p;
  }
}
