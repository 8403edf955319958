import type { FishSection } from './fishSection.ts';

/** A station of the body. Two strips meet along the mouth's line, which goes on to the tail. */
export interface FishRing {
  u: number;
  z: number;
  along: number;
  section: FishSection;
  /** Angle at which the strips meet. */
  split: number;
  /** How much it moves with the lower jaw. */
  jaw: number;
  /** Vertices over the back from −x to +x, and back under the belly. */
  upper: number[];
  lower: number[];
}
