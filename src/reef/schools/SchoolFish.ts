/** States of a leap. */
export const Leap = { NONE: 0, RISING: 1, FLYING: 2 } as const;

/** Marks a floor that is yet to be looked up. */
export const UNKNOWN_FLOOR = -1000;

/** All fish of all groups, in the order of the groups. */
export class SchoolFish {
  /** Three numbers each: place (m), velocity (m/s), place at the start of the frame, smoothed direction. */
  readonly pos: Float32Array;
  readonly vel: Float32Array;
  readonly prev: Float32Array;
  readonly head: Float32Array;
  readonly roll: Float32Array;
  readonly bend: Float32Array;
  /** Of the tail beat (radians). */
  readonly phase: Float32Array;
  /** Length (m). */
  readonly size: Float32Array;
  /** Some swim faster than others. */
  readonly speedMul: Float32Array;
  /** 0 to 1. */
  readonly panic: Float32Array;
  readonly seed: Float32Array;
  /** Four numbers each: a place in the bait ball or beside the whale, or the number of a pile. */
  readonly slot: Float32Array;
  readonly leap: Uint8Array;
  /** Highest floor below and ahead, and whether the water ahead is too shallow; looked up now and then. */
  readonly floor: Float32Array;
  readonly isShallow: Uint8Array;

  constructor(readonly count: number) {
    const numbers = (perFish: number) => new Float32Array(perFish * count);
    this.pos = numbers(3);
    this.vel = numbers(3);
    this.prev = numbers(3);
    this.head = numbers(3);
    this.roll = numbers(1);
    this.bend = numbers(1);
    this.phase = numbers(1);
    this.size = numbers(1);
    this.speedMul = numbers(1);
    this.panic = numbers(1);
    this.seed = numbers(1);
    this.slot = numbers(4);
    this.leap = new Uint8Array(count);
    this.floor = numbers(1).fill(UNKNOWN_FLOOR);
    this.isShallow = new Uint8Array(count);
  }
}
