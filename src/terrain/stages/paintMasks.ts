/*
 * Derives the final rock, sand and gully masks from the finished heights. The rock grid is input
 * and output at once: a texel reads its base weight, then replaces it with the mask, so the pass
 * can't be repeated on its own result. Heights must be complete beforehand, since slopes and
 * hollows come from differences with neighbours, and they are not changed here. The scarp mask
 * must be ready too, as it takes rock away.
 */
import { clamp, smoothstep } from '../../math/numbers.ts';
import { TERRAIN_RES, WorldLayout } from '../WorldLayout.ts';
import type { BaseGrids, TerrainGrids } from './TerrainGrids.ts';

const N = TERRAIN_RES;
const { center } = WorldLayout.village;
const pierX = WorldLayout.pier.x;

/** Bare rock, loose sand and gullies, read off the finished shape. The base rock weight becomes the mask. */
export function paintMasks(terrain: TerrainGrids, base: BaseGrids): void {
  const { heights, rock, sand, gully, scarp, noise2, noise3 } = terrain;
  // The loop below skips the outer ring, which would otherwise keep base weights among the
  // finished mask values.
  clearRing(rock);
  for (let j = 1; j < N - 1; j++) {
    const coast = base.coast.row(j);
    const beach = base.beach.row(j);
    const carve = base.carve.row(j);
    for (let i = 1; i < N - 1; i++) {
      const at = j * N + i;
      const g = heights[at];
      const c = coast[i];
      const r = rock[at];
      // The deep floor is all sand. Its rock fades between 80 and 260 m from the coast, and the
      // slope work is spared.
      if (g < -14) {
        if (r > 0) rock[at] = r * (1 - smoothstep(80, 260, c));
        sand[at] = 255;
        continue;
      }
      // Carving is negative where the noise cut into the mountain: -11 lies midway between 4 and
      // 18 and gives 128.
      gully[at] = Math.floor(255 * smoothstep(4, 18, -carve[i]) + 0.5);
      const inland = -c;
      const atSea = c >= 0;
      const bz = beach[i];
      const across = heights[at + 1] - heights[at - 1];
      const along = heights[at + N] - heights[at - N];
      const slope = 0.5 * Math.sqrt(across * across + along * along);
      // Gentle slopes inland wear neither rock nor sand.
      if (inland > 38 && slope < 0.55 && bz === 0) {
        // Rock needs the reset because it still holds the base weight; sand is simply not written.
        rock[at] = 0;
        continue;
      }
      const x = i + 0.5 - N / 2;
      const z = j + 0.5 - N / 2;
      const w = 0.5 * noise2.noise(x / 23, z / 23) + 0.25 * noise3.noise(x / 7, z / 7);
      // Distance to the nearest grid edge. The two curvature tests below reach 5 and 3 texels out
      // and would otherwise read outside the grid or wrap into the next row.
      const edge = Math.min(i, j, N - 1 - i, N - 1 - j);

      const shoreRock = atSea ? 0 : r * (1 - smoothstep(6, 38, inland));
      // With w = 0, rock starts to show at a slope of 1.45 on soil but already at 0.7 on a fully
      // rocky shore.
      const threshold = 1.45 - 0.75 * shoreRock + 0.35 * w;
      let steep = smoothstep(threshold, threshold + 0.35, slope);
      if (steep > 0 && edge >= 6) {
        // Hollows hold soil.
        const hollow =
          (heights[at + 5] + heights[at - 5] + heights[at + 5 * N] + heights[at - 5 * N] - 4 * g) / 25;
        // Positive values mean that the surroundings lie higher. Four neighbours 0.5 m above the
        // texel give 2 / 25 = 0.08, which leaves 15 % of the steepness.
        steep *= 1 - 0.85 * smoothstep(0.01, 0.08, hollow);
      }
      const coastal = r * (atSea ? 1 - smoothstep(80, 260, c) : 1 - smoothstep(2, 16 + 12 * w, inland));
      let bare = Math.max(steep, coastal * (0.75 + 0.5 * w));
      if (edge >= 4 && slope > 0.55) {
        const bend =
          (heights[at + 3] + heights[at - 3] + heights[at + 3 * N] + heights[at - 3 * N] - 4 * g) / 9;
        const ridge = smoothstep(0.55, 0.9, slope) * smoothstep(-0.12, -0.3, bend) * (1 - bz) * 0.8;
        bare = Math.max(bare, ridge);
      }
      rock[at] = clamp(bare * (1 - scarp[at] / 255), 0, 1);

      let loose = 1 - smoothstep(0.4, 0.8, bare);
      if (!atSea) {
        const shore =
          (1 - smoothstep(6, 16, inland)) *
          (1 - smoothstep(0.25, 0.5, bare)) *
          (1 - smoothstep(1.8, 3.2, g)) *
          heldSand(slope);
        loose = shore;
        if (bz > 0) {
          const front = bz * (1 - smoothstep(36 + 10 * w, 50 + 14 * w, inland));
          const back = 0.45 * bz * (1 - smoothstep(60 + 20 * w, 100 + 20 * w, inland));
          const dunes =
            bz *
            smoothstep(80, 120, Math.sqrt(((x - center.x) * 0.8) ** 2 + (z - center.z) ** 2)) *
            smoothstep(14, 30, Math.abs(x - pierX)) *
            (1 - smoothstep(4.5 + 2 * w, 7 + 2 * w, g)) *
            (1 - smoothstep(110, 140, inland));
          // The zones overlap, so the strongest one counts; a sum would overfill the places where
          // they meet.
          loose = Math.max(front, back, dunes, shore);
        }
        loose *= heldSand(slope);
      }
      sand[at] = Math.floor(255 * clamp(loose, 0, 1) + 0.5);
    }
  }
}

/** How much sand stays on a slope: damp and held by roots, it stands steeper than a heap of dry sand. */
function heldSand(slope: number): number {
  // Sand lies in full up to a slope of 1.1, about 48 degrees, and is gone at 1.4, about 54
  // degrees.
  return 1 - smoothstep(1.1, 1.4, slope);
}

/**
 * Zeroes the first and last row in one go each, then the two end texels of the rows between.
 */
function clearRing(rock: Float32Array): void {
  rock.fill(0, 0, N);
  rock.fill(0, N * (N - 1));
  for (let j = 1; j < N - 1; j++) {
    rock[j * N] = 0;
    rock[j * N + N - 1] = 0;
  }
}
