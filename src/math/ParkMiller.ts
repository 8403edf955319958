const MODULUS = 2 ** 31 - 1;

/** The minimal standard generator of Park and Miller. */
export class ParkMiller {
  constructor(public seed: number) {}

  /** Between 0 and 1, without both. */
  rnd(): number {
    this.seed = (this.seed * 16807) % MODULUS;
    return this.seed / MODULUS;
  }
}
