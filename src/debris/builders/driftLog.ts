import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { cachedShape, type MeshData } from '../../render/kit/shapes/MeshData.ts';
import { valueNoise3 } from '../rocks/rockNoise.ts';
import { hash1, hash4 } from './hashes.ts';
import { loftRings } from './loftRings.ts';

const RINGS = 16;
const COLUMNS = 14;
export const DRIFT_LOGS = 6;

/** Splintered ends: how far a ring is in from the tip, in lengths, and its share of the full thickness. */
const END_RINGS = [
  [0, 0.03],
  [0.002, 0.55],
  [0.012, 0.92],
] as const;

/**
 * A trunk that the sea has worn: 1 long along x and about 1 thick, bent, furrowed, with stumps of its limbs and
 * broken ends. Stretch it to its size.
 */
export function driftLogGeometry(variant: number): MeshData {
  return cachedShape(`driftLog${variant}`, () => {
    const luck = (k: number) => hash1(variant + 0.1 * k);
    const bend = luck(1) - 0.5;
    const sway = 0.7 * (luck(2) - 0.5);
    const twist = 3 * (luck(3) - 0.5);
    const limbs = [4, 6, 8].map(k => ({ at: 0.2 + 0.6 * luck(k), angle: 2 * Math.PI * luck(k + 1) }));
    const isRoot = luck(9) < 0.5;
    const middle = Array.from({ length: RINGS }, (_, i) => [(i + 1) / (RINGS + 1), 1] as const);
    const stations = [
      ...END_RINGS,
      ...middle,
      ...END_RINGS.map(([inset, share]) => [1 - inset, share] as const).toReversed(),
    ];
    const rings = stations.map(([t, share]) => {
      const flare = isRoot ? 0.45 * Math.max(0, 1 - t / 0.14) : 0;
      const thickness = 0.5 * lerp(0.95, 0.6, t) * share;
      const y = 0.6 * bend * (Math.sin(Math.PI * t) - 0.6);
      const z = sway * Math.sin(2 * Math.PI * t);
      return Array.from({ length: COLUMNS }, (_, j) => {
        const angle = (2 * Math.PI * j) / COLUMNS;
        const grain = angle + twist * t;
        const [gx, gz] = [Math.cos(grain), Math.sin(grain)];
        const furrows =
          0.2 * valueNoise3(1.4 * gx, 1.4 * gz, 3 * t, variant, hash4) +
          0.1 * valueNoise3(3.7 * gx, 3.7 * gz, 1.5 * t, variant + 9, hash4);
        // Roots spread in a few directions only.
        const spread = flare * (0.6 + Math.cos(4 * angle + variant));
        const stumps = limbs.reduce(
          (sum, limb) =>
            sum + 0.7 * Math.exp(5 * (Math.cos(angle - limb.angle) - 1) - ((t - limb.at) / 0.035) ** 2),
          0,
        );
        const r = thickness * (1 + furrows + spread + stumps);
        const splinter = share < 1 ? 0.035 * (hash1(31 * variant + 7 * Number(t > 0.5) + j) - 0.5) : 0;
        return new Vector3(t - 0.5 + splinter, y + r * Math.cos(angle), z + r * Math.sin(angle));
      });
    });
    return loftRings(rings, {
      closed: true,
      uvOf: (j, ring) => [3 * stations[ring][0], (0.5454 * j) / COLUMNS],
    });
  });
}
