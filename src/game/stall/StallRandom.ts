import { ParkMiller } from '../../math/ParkMiller.ts';

/** The small crookedness of hand-built stalls, the same at every start. */
export class StallRandom extends ParkMiller {
  /** As much to one side as to the other, `amount` apart. */
  jit(amount: number): number {
    return (this.rnd() - 0.5) * amount;
  }
}
