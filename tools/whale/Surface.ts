/** Metres: x to her left, y up, z forward. */
export type Point = [x: number, y: number, z: number];

/** A place on a cross-section, by its share of the way around it from the seam. */
export type Ring = (around: number) => Point;

/**
 * A part of her skin: rings from one end to the other. Each ring begins and ends at the seam, in the same point, so
 * that whatever is painted by the way around also agrees there.
 */
export interface Surface {
  /** The cross-section at a share of the way from end to end. */
  ring(along: number): Ring;
}
