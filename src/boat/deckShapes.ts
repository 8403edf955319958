import type { HullLines } from './HullLines.ts';

// Where the deck's parts meet the hull. Heights and breadths are metres in the boat's frame.

/** Inner face of the hull's side. */
export function innerHalfBreadth(lines: HullLines, t: number, y: number): number {
  return lines.halfBreadth(t, y) - lines.shell;
}

/** The foredeck rises 6 cm toward the centreline, and meets the sheer at its edges. */
export function foredeckHeight(lines: HullLines, t: number, x: number): number {
  const across = Math.min(1, Math.abs(x) / Math.max(0.001, lines.sheerX(t) - lines.shell));
  return lines.sheerY(t) + 0.06 * (1 - across ** 2);
}

/** Half-breadth of the wheelhouse at its foot. */
export function houseSideX(lines: HullLines, z: number): number {
  return lines.sheerX(lines.tAtSheerZ(z)) - 0.2;
}

/** Height of the sheer abeam of a place. */
export function sheerHeight(lines: HullLines, z: number): number {
  return lines.sheerY(lines.tAtSheerZ(z));
}
