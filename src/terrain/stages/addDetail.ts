/*
 * Adds metre-scale relief to the height grid, on land and in water down to 6 m deep. The loop
 * first finds a weight that fades the work out on the beach and in the village, then sums up to
 * four parts into one addition and stores it in place. Slopes and the coast distance decide which
 * parts a texel gets. The rock weight is only read here, and coast and beach are fetched row by
 * row from the base grids.
 */
import { smoothstep } from '../../math/numbers.ts';
import { TERRAIN_RES, WorldLayout } from '../WorldLayout.ts';
import type { BaseGrids, TerrainGrids } from './TerrainGrids.ts';

const N = TERRAIN_RES;
const { center } = WorldLayout.village;

/**
 * Small relief that the 2 m base cannot carry: soil bumps, shore crags, terraces, outcrops. Written in place:
 * a texel's slope already sees its left and upper neighbours' new heights, so the order belongs to the result.
 */
export function addDetail(terrain: TerrainGrids, base: BaseGrids): void {
  const { heights, rock, noise2, noise3 } = terrain;
  // The outer ring is left out because the slope below reads the neighbours on all four sides.
  for (let j = 1; j < N - 1; j++) {
    const z = j + 0.5 - N / 2;
    if (z > 320 || z < -900) continue;
    const coast = base.coast.row(j);
    const beach = base.beach.row(j);
    for (let i = 1; i < N - 1; i++) {
      const at = j * N + i;
      const h = heights[at];
      if (h < -6) continue;
      const x = i + 0.5 - N / 2;
      const inland = -coast[i];
      const villageX = x - center.x;
      const villageZ = z - center.z;
      const village = 1 - smoothstep(105, 150, Math.sqrt(villageX * villageX + villageZ * villageZ));
      // The larger of beach and village wins. Within 105 m of the village centre w is 0 and the
      // texel is skipped; at the shoreline a beach weight of 0.5 halves all that is added.
      const w = 1 - Math.max(beach[i] * (1 - smoothstep(70, 130, inland)), village);
      if (w <= 0.01) continue;

      const across = heights[at + 1] - heights[at - 1];
      const along = heights[at + N] - heights[at - N];
      const slope = 0.5 * Math.sqrt(across * across + along * along);
      const r = rock[at];
      let add = 0;
      if (inland > 4) add += noise3.fbm(x / 17, z / 17, 2) * 0.28 * smoothstep(4, 30, inland);

      if (r > 0.35 && inland > -25 && inland < 40) {
        const wet = smoothstep(-3, 1.5, h);
        if (wet > 0) {
          add +=
            ((noise2.ridged(x / 11 + 1.3, z / 11 - 4.4, 3) - 0.45) * 1.6 +
              (noise3.ridged(x / 4.3 + 8.8, z / 4.3, 2) - 0.45) * 0.5) *
            smoothstep(0.35, 0.7, r) *
            wet *
            (1 - smoothstep(15, 38, inland));
        }
      }

      const cliff =
        smoothstep(0.45, 0.9, slope) * r * (1 - smoothstep(60, 140, inland)) * smoothstep(1, 5, h);
      if (cliff > 0.02) {
        const terrace = cliff * smoothstep(-0.1, 0.35, noise3.noise(x / 53 + 4.1, z / 53));
        if (terrace > 0.02) {
          const offset = noise2.noise(x / 41, z / 41) * 5 + noise3.noise(x / 17, z / 17) * 1.5;
          const step = 6 + 5 * (0.5 + 0.5 * noise3.noise(x / 97, z / 97));
          const n = (h + offset) / step;
          const k = Math.floor(n);
          // Heights are pulled toward flat levels. With step 8.5 and offset 0, h = 10 gives n =
          // 1.18 and k = 1; the rest, 0.18, lies below 0.25, so the level is 8.5 and a full
          // terrace adds -0.45.
          const level = (k + smoothstep(0.25, 0.9, n - k)) * step - offset;
          add += (level - h) * 0.3 * terrace;
        }
      }

      const outcrop = Math.max(smoothstep(0.35, 0.8, slope), 0.8 * r);
      if (outcrop > 0.05) {
        const e = noise2.fbm(x / 24 + 3.1, z / 24 - 7.7, 3) + 0.08 * noise3.noise(x / 6.3, z / 6.3);
        const a = smoothstep(0.3, 0.36, e);
        if (a > 0) {
          const b = smoothstep(0.36, 0.6, e);
          const crack = 1 - smoothstep(0.03, 0.09, Math.abs(noise3.noise(x / 4.6 + 7.3, z / 4.6 - 1.9)));
          // A crack takes away at most 30 % of the outcrop, so it shows as a groove and not as a
          // gap.
          add += outcrop * (1.5 + 1.5 * r) * (0.7 * a + 0.45 * b) * (1 - 0.3 * crack * a);
        }
      }
      heights[at] = h + add * w;
    }
  }
}
