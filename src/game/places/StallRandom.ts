const MODULUS = 2 ** 31 - 1;

/** The small crookedness of hand-built stalls, the same at every start. */
export class StallRandom {
  constructor(public seed: number) {}

  /** Between 0 and 1, without both. */
  rnd(): number {
    this.seed = (this.seed * 16807) % MODULUS;
    return this.seed / MODULUS;
  }

  /** As much to one side as to the other, `amount` apart. */
  jit(amount: number): number {
    return (this.rnd() - 0.5) * amount;
  }
}
