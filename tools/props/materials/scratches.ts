import { hash3, smoothstep } from '../../../src/math/numbers.ts';
import type { Spot } from '../Material.ts';

/** Ways across and along which things are dragged. */
const WAYS = [
  { across: [0.25, 0.93, 0.27], along: [0.9, -0.32, 0.3] },
  { across: [0.72, 0.6, -0.35], along: [-0.45, 0.75, 0.48] },
  { across: [-0.63, 0.71, 0.32], along: [0.58, 0.69, -0.42] },
  { across: [0.1, 0.35, 0.93], along: [0.5, 0.8, -0.35] },
] as const;
/** Metres between two that run the same way. */
const ROOM = 0.014;

/** Single straight scratches, 0 to 1, on about the given share of the places where one could be. */
export function scratches({ x, y, z, seed }: Spot, share: number): number {
  let deepest = 0;
  WAYS.forEach(({ across, along }, way) => {
    const over = (across[0] * x + across[1] * y + across[2] * z) / ROOM;
    const reach = along[0] * x + along[1] * y + along[2] * z;
    const row = Math.floor(over);
    const key = Math.floor(1000 * seed) + 7 * way;
    // Each row is cut into stretches, and each may have one.
    const stretch = Math.floor(reach / 0.11 + 5 * hash3(row, key, 1));
    if (hash3(row, key, 10 + stretch) > share) return;
    const start = 0.11 * (stretch - 5 * hash3(row, key, 1));
    const half = 0.005 + 0.022 * hash3(row, key, 200 + stretch) ** 3;
    const fromMiddle = reach - start - 0.055;
    const slant = 3 * (hash3(row, key, 400 + stretch) - 0.5) * fromMiddle;
    const away = Math.abs(over - row - 0.25 - 0.5 * hash3(row, key, 600 + stretch) - slant) * ROOM;
    const line = smoothstep(0.0011, 0.0004, away) * smoothstep(half, 0.4 * half, Math.abs(fromMiddle));
    deepest = Math.max(deepest, line * (0.25 + 0.75 * hash3(row, key, 800 + stretch) ** 2));
  });
  return deepest;
}
