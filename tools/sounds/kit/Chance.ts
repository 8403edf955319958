import { seededRandom } from '../../../src/math/numbers.ts';

/** The dice of one sound: the same name always throws the same numbers. */
export class Chance {
  /** From 0 to below 1. */
  readonly next: () => number;

  constructor(name: string) {
    let seed = 0;
    for (const letter of name) {
      seed = (Math.imul(seed ^ letter.charCodeAt(0), 0x9e3779b1) + 0x7f4a7c15) | 0;
    }
    this.next = seededRandom(seed);
  }

  between(low: number, high: number): number {
    return low + (high - low) * this.next();
  }

  /** Off the centre by at most a share of it. */
  around(centre: number, share: number): number {
    return centre * this.between(1 - share, 1 + share);
  }

  /** As many between 100 and 200 as between 1000 and 2000. */
  octaves(low: number, high: number): number {
    return low * (high / low) ** this.next();
  }

  normal(): number {
    return Math.sqrt(-2 * Math.log(1 - this.next())) * Math.cos(2 * Math.PI * this.next());
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)];
  }

  sign(): number {
    return this.next() < 0.5 ? -1 : 1;
  }

  /** Seconds until the next of so many events a second. */
  wait(rate: number): number {
    return -Math.log(1 - this.next()) / rate;
  }
}
