import { smoothstep } from '../../math/numbers.ts';

/** Metres at which one level of detail follows another, and at the last of which nothing is left. */
export const SCAN_LOD = { distances: [22, 70, 260], band: 0.12 } as const;

/** What a piece shows at a distance: how far it has gone over to the second level, the third, and to nothing. */
export interface ScanFades {
  second: number;
  third: number;
  gone: number;
}

/** `distance` counts from a place nearer to the camera than the piece, the more so the larger it is. */
export function scanFades(distance: number, out: ScanFades) {
  const { distances, band } = SCAN_LOD;
  const [near, middle, far] = distances;
  out.second = smoothstep((1 - band / 2) * near, (1 + band / 2) * near, distance);
  out.third = smoothstep((1 - band / 2) * middle, (1 + band / 2) * middle, distance);
  out.gone = smoothstep((1 - band) * far, far, distance);
}
