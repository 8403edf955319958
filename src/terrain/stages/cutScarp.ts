/*
 * Lifts the ground behind a wavering line on the back of the beach, so that a low step faces the
 * sea, and marks the bare face in the scarp mask. Each texel first gets a strength from its
 * clearance of village, pier, rock and paths, then a profile from its distance past the line.
 * paintMasks uses the mask to take rock off the face, so this has to run before it.
 */
import { clamp, smoothstep } from '../../math/numbers.ts';
import { polylineDistance } from '../shapeDistance.ts';
import { TERRAIN_RES, WorldLayout } from '../WorldLayout.ts';
import type { BaseGrids, TerrainGrids } from './TerrainGrids.ts';

const N = TERRAIN_RES;
const HALF = N / 2;
const { center } = WorldLayout.village;
const pierX = WorldLayout.pier.x;

/** The step that storms have cut into the back of the main beach, clear of village, pier and paths. */
export function cutScarp(terrain: TerrainGrids, base: BaseGrids): void {
  const { heights, scarp, paths, noise, noise2, noise3 } = terrain;
  for (let j = HALF - 190; j <= HALF; j++) {
    const coastRow = base.coast.row(j);
    const beachRow = base.beach.row(j);
    for (let i = HALF - 200; i <= HALF + 230; i++) {
      const at = j * N + i;
      const beach = beachRow[i];
      const inland = -coastRow[i];
      if (beach < 0.3 || inland < 36 || inland > 95) continue;
      const x = i + 0.5 - HALF;
      const z = j + 0.5 - HALF;
      let clear =
        smoothstep(45, 70, Math.sqrt(((x - center.x) * 0.8) ** 2 + (z - center.z) ** 2)) *
        smoothstep(10, 22, Math.abs(x - pierX)) *
        (1 - smoothstep(0.15, 0.4, terrain.rock[at]));
      // Once a factor has brought clear to 0, the costly polyline distances are skipped.
      for (const { w, pts } of paths) {
        if (clear > 0) clear *= smoothstep(w + 1.5, w + 6, polylineDistance(pts, x, z)[0]);
      }
      const v =
        (0.5 + 0.7 * smoothstep(-0.4, 0.4, noise3.noise(x / 38, 4.1))) * clear * smoothstep(0.3, 0.7, beach);
      if (v < 0.02) continue;

      const y = smoothstep(0.15, 0.6, noise.noise(x / 23, 9.1));
      // This is the width of the rise in metres, not its height, which comes from strength. At y =
      // 0 the step climbs over 1.1 m; at y = 1 it takes 2.9 m and reaches only 65 % of v.
      const drop = 1.1 + 1.8 * y;
      const half = drop / 2;
      const strength = v * (1 - 0.35 * y);
      const edge = 49 + 5 * noise.noise(x / 45, 1.7) + 1.5 * noise2.noise(x / 11, z / 11);
      // Negative values lie seaward of the step's middle. The maximum keeps the foot of the rise
      // at least 44 m inland, whatever the noise does to the edge.
      const past = inland - Math.max(44 + half, edge);
      const step = smoothstep(-half, half, past);
      const back = 1 - smoothstep(6, 24 + 6 * noise2.noise(x / 30, 3.3), past);
      const toe = smoothstep(-4.5, -2.5, past) * (1 - smoothstep(-half - 0.4, -half + 0.3, past));
      const lumps = noise3.noise(x / 1.4, z / 1.4) + 0.5 * noise2.noise(x / 3.1, z / 3.1);
      const bumps = toe * Math.max(0, lumps) * 0.22 * strength;
      // The lift is full just behind the step and ramps down from 6 m past it to about 24 m, so
      // the ground joins the old surface without a second edge.
      heights[at] += strength * step * back + bumps;

      const face =
        smoothstep(-half - 0.35, -half + 0.25, past) * (1 - smoothstep(half - 0.1, half + 0.7, past));
      const bare = Math.max(
        face * (0.55 + 0.45 * step) * smoothstep(0.12, 0.35, strength),
        toe * smoothstep(0.02, 0.1, bumps) * 0.3,
      );
      scarp[at] = Math.max(scarp[at], Math.floor(255 * clamp(bare, 0, 1) + 0.5));
    }
  }
}
