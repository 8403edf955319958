/** Bends the circle of a cross-section into a rounder square (p < 1), on both sides of the middle. */
export function signedPow(x: number, p: number): number {
  return Math.sign(x) * Math.abs(x) ** p;
}
