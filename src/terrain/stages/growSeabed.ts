/*
 * Covers the shallow sea floor with seagrass and rubble, storing each as a byte mask and raising
 * the floor a little beneath it. Grass is worked out first, because rubble thins out where grass
 * grows. A texel reads only its own height and rock weight, so the order of the scan doesn't
 * affect the result.
 */
import { smoothstep } from '../../math/numbers.ts';
import { TERRAIN_RES, WorldLayout } from '../WorldLayout.ts';
import type { TerrainGrids } from './TerrainGrids.ts';

const N = TERRAIN_RES;
const { reef, pier } = WorldLayout;

/** Seagrass meadows and rubble fields on the shallow sea floor, off the reef and the pier's channel. */
export function growSeabed(terrain: TerrainGrids): void {
  const { heights, seagrass, rubble, noise, noise2, noise3 } = terrain;
  for (let j = 1; j < N - 1; j++) {
    const z = j + 0.5 - N / 2;
    if (z < -900 || z > 420) continue;
    for (let i = 1; i < N - 1; i++) {
      const at = j * N + i;
      const g = heights[at];
      // From here on depth lies between 1.2 and 14 m.
      if (!(g >= -14 && g <= -1.2)) continue;
      const x = i + 0.5 - N / 2;
      const depth = -g;
      const rock = terrain.rock[at];

      const reefX = x - reef.center.x;
      const reefZ = z - reef.center.z;
      const toReef = Math.sqrt(reefX * reefX + reefZ * reefZ);
      const toChannel = Math.abs(x - pier.x - 4);
      // The wobbly edges of reef and channel; too far away to matter elsewhere.
      const wobble =
        toReef < 60 || toChannel < 20
          ? 5 * noise2.noise(x / 9, z / 9) + 1.5 * noise3.noise(x / 3.1, z / 3.1)
          : 0;
      const reefCore = 1 - smoothstep(0.6 * reef.radius, 0.8 * reef.radius, toReef + 2 * wobble);
      const channel =
        (1 - smoothstep(9, 13, toChannel + wobble)) *
        smoothstep(-70, -55, z) *
        (1 - smoothstep(45, 60, z + 2 * wobble));
      // Either one alone can close a texel: in the heart of the reef or in mid-channel open is 0,
      // and neither grass nor rubble is placed.
      const open = (1 - reefCore) * (1 - channel);
      if (open <= 0) continue;

      // Noise shifts the depth used for the band, so meadow edges don't follow a contour line. The
      // last factor of the band takes the true depth, which keeps grass out of water shallower
      // than 1.2 m.
      const level = depth + 1.1 * noise.noise(x / 23 + 5.5, z / 23) + 0.3 * noise3.noise(x / 7, z / 7);
      const band =
        smoothstep(1.7, 2.8, level) * (1 - smoothstep(8.5, 12.5, level)) * smoothstep(1.2, 1.6, depth);
      let grass = 0;
      let h = g;
      if (band > 0) {
        // The lookup point itself is pushed about by noise, which gives the meadows winding
        // outlines instead of round blobs.
        const wx = x + 26 * noise3.fbm(x / 60, z / 60, 2);
        const wz = z + 26 * noise3.fbm(x / 60 + 3.7, z / 60 - 8.1, 2);
        const meadow =
          noise.fbm(wx / 85, wz / 85, 3) +
          0.22 * noise2.noise(x / 17, z / 17) +
          0.08 * noise3.noise(x / 6, z / 6) +
          0.12 * (1 - Math.abs(depth - 5.5) / 4) -
          0.2 * rock;
        grass = smoothstep(0.1, 0.3, meadow) * band * open;
      }
      if (grass > 0) {
        const hole = noise2.noise(x / 7.5 + 4.4, z / 7.5) + 0.15 * noise3.noise(x / 2.7, z / 2.7);
        // Bare patches inside a meadow: a hole value of 0.62 or more leaves 5 % of the grass.
        grass *= 1 - 0.95 * smoothstep(0.42, 0.62, hole);
        seagrass[at] = Math.floor(255 * grass + 0.5);
        // In less than 2.2 m of water the grass is painted but doesn't lift the floor.
        h += 0.12 * grass * smoothstep(2.2, 3.2, depth);
      }

      const stony = smoothstep(1.8, 3, depth) * (1 - smoothstep(11, 14, depth)) * open;
      if (stony > 0) {
        const field =
          noise3.noise(x / 13 + 9.1, z / 13 - 2.2) + 0.3 * noise.noise(x / 4.3, z / 4.3) + 0.35 * rock;
        // Full grass leaves 40 % of the rubble.
        const t = smoothstep(0.52, 0.66, field) * stony * (1 - 0.6 * grass);
        if (t > 0) {
          rubble[at] = Math.floor(255 * t + 0.5);
          h += 0.38 * t * (0.5 + 0.5 * noise2.ridged(x / 2.3, z / 2.3, 2)) * smoothstep(2.4, 3.4, depth);
        }
      }
      // Written once at the end, so both lifts start from the same depth g.
      heights[at] = h;
    }
  }
}
