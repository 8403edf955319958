/** How a species rests, and what disturbs it. */
export interface PerchingHabits {
  /** Of the body, the bill up. */
  pitch: number;
  /** Knees bend: share of the full height at which it stands. */
  stance: number;
  /** How the head is held, and how far it turns. */
  headPitch: number;
  headTurn: number;
  /** The neck is drawn in or out, in lengths of the bird. */
  neckUp: number;
  neckOut: number;
  /** It stays for the night. */
  sleeps: boolean;
  /** People may come so near, and for so many seconds. */
  shyness: number;
  nerves: number;
  /** It doesn't land so near to them. */
  keepOff: number;
  /** Landings begin so far from the perch, and so high above it. */
  approach: number;
  approachHeight: number;
  /** Of the circle round that point in which they may begin. */
  approachRadius: number;
}
