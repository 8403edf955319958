/** A point of a prop's skin, as its painter finds it. */
export interface Spot {
  /** Its place in the prop. */
  x: number;
  y: number;
  z: number;
  /** The way it faces there. */
  nx: number;
  ny: number;
  nz: number;
  /** Its place in the piece, from the middle: along the grain, across it, and through the thickness. */
  along: number;
  across: number;
  deep: number;
  /** Half sizes of the piece in those directions. */
  halfLength: number;
  halfWidth: number;
  halfDepth: number;
  /** Two numbers from 0 to 1 that tell this piece from all others. */
  seed: number;
  seed2: number;
  /** How much of the sky it sees, 0 to 1. */
  open: number;
  /** How close other things stand around it, 0 to 1: where dirt gathers. */
  crevice: number;
  /** Metres to the nearest sharp edge, 0.03 at most: where things are rubbed and knocked. */
  edge: number;
  /** How sharply the surface bends, as one over the radius: above 0 where it bulges, below in hollows. */
  bend: number;
}

/** What a painter puts there: linear colour, and height in metres for the relief. */
export interface Finish {
  r: number;
  g: number;
  b: number;
  roughness: number;
  metalness: number;
  height: number;
}

export type Material = (spot: Spot, finish: Finish) => void;
