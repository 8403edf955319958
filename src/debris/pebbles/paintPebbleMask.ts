/*
 * Paints a square byte map of the terrain with four channels: pebbles, cobbles, grit and paleness.
 * A first pass weighs height, ground cover and two noises for each texel between LOWEST and
 * HIGHEST; then stamps add pebbles and cobbles around rocks near sea level and around the
 * scatter's rockSpots. Those spots must be listed before the call, as the map is painted once from
 * what is there. Nothing is drawn from the scatter's random stream.
 */
import { clamp, smoothstep } from '../../math/numbers.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { DebrisScatter } from '../planner/DebrisScatter.ts';
import type { PebbleMask } from './PebbleMask.ts';

const RES = 1024;
const LOWEST = -0.6;
const HIGHEST = 45;

/** Where pebbles gather: at the tide's line, among rocks, on paths and in the village. */
export function paintPebbleMask(scatter: DebrisScatter): PebbleMask {
  const { surroundings, rockSpots } = scatter;
  const { terrain, rocks } = surroundings;
  const texel = terrain.size / RES;
  const data = new Uint8Array(4 * RES * RES);
  const every = terrain.res / RES;
  for (let row = 0; row < RES; row++) {
    for (let column = 0; column < RES; column++) {
      // Needs terrain.res to be a multiple of RES, since a fractional index reads undefined from a
      // typed array. With a res of 2048, `every` is 2, and row 3, column 5 reads the sample at 6 *
      // 2048 + 10: one of the four it covers, not their mean.
      const ground = Math.min(terrain.res - 1, every * row) * terrain.res + every * column;
      const h = terrain.heights[ground];
      // Skipped texels keep the zeros of the new array, though a stamp may still add to them.
      if (h < LOWEST || h > HIGHEST) continue;
      const x = terrain.origin + (column + 0.5) * texel;
      const z = terrain.origin + (row + 0.5) * texel;
      paintTexel(scatter, data, 4 * (row * RES + column), ground, x, z);
    }
  }
  const mask = { data, res: RES, texel };
  for (const { x, y, z, size } of rocks?.instances ?? []) {
    if (y > -1.5 && y < 4 && size > 0.5) stamp(mask, terrain.origin, x, z, 2.2 * size + 1, 0.25, 0.35);
  }
  for (const { x, z, size } of rockSpots) stamp(mask, terrain.origin, x, z, 4 * size + 0.6, 0.15, 0.1);
  return mask;
}

function paintTexel(
  { surroundings: { terrain }, noise }: DebrisScatter,
  data: Uint8Array,
  at: number,
  ground: number,
  x: number,
  z: number,
) {
  const h = terrain.heights[ground];
  const sand = terrain.sand[ground] / 255;
  const rock = terrain.rock[ground];
  const path = terrain.path[ground] / 255;
  const coarse = noise.noise(x / 9, z / 9);
  const fine = noise.noise(x / 3.1 + 5, z / 3.1);

  // Edges given from high to low make a falling step: smoothstep(2.3, 1.8, h) is 1 up to 1.8 and 0
  // from 2.3. The product is a band, full between heights of 1.35 and 1.8 where sand is at least
  // 0.7.
  const tide = smoothstep(1.05, 1.35, h) * smoothstep(2.3, 1.8, h) * smoothstep(0.4, 0.7, sand);
  const wet = smoothstep(0.3, 0.6, h) * smoothstep(1.2, 0.95, h) * sand;
  const dry = smoothstep(2, 2.6, h) * sand * (1 - smoothstep(6, 10, h));
  const rocky = smoothstep(-0.4, 0.1, h) * smoothstep(3.5, 2.2, h);
  const { center } = WorldLayout.village;
  const away = Math.sqrt((x - center.x) ** 2 + (z - center.z) ** 2);
  const near = smoothstep(120, 70, away) * smoothstep(1.5, 2.5, h) * (1 - 0.6 * sand);

  const pebbles =
    tide * (0.25 + 0.45 * smoothstep(-0.3, 0.5, coarse)) +
    0.12 * wet +
    0.06 * dry * smoothstep(0.2, 0.7, fine) +
    0.6 * rocky * smoothstep(0.25, 0.5, rock) +
    0.45 * path * smoothstep(1, 2, h) +
    0.12 * near * smoothstep(0, 0.6, fine);
  const cobbles =
    rocky * smoothstep(0.3, 0.6, rock) * (0.35 + 0.5 * smoothstep(-0.4, 0.4, coarse)) +
    0.06 * tide +
    0.08 * path * smoothstep(1.5, 2.5, h) +
    0.05 * near;
  const grit =
    tide * (0.35 + 0.5 * smoothstep(-0.2, 0.6, fine)) +
    0.25 * wet +
    0.08 * dry +
    0.1 * rocky * smoothstep(0.25, 0.5, rock);
  const pale = clamp(0.7 * sand - 0.35 * rock + 0.12 * fine * sand, 0, 1);
  // The shares can add up to more than 1, and a Uint8Array wraps instead of stopping: 256 would be
  // stored as 0. They can't go below 0, unlike `pale`, which is therefore clamped at both ends.
  data[at] = Math.min(255, 255 * pebbles);
  data[at + 1] = Math.min(255, 255 * cobbles);
  data[at + 2] = Math.min(255, 255 * grit);
  data[at + 3] = 255 * pale;
}

/** More pebbles and cobbles around a stone. */
function stamp(
  { data, texel }: PebbleMask,
  origin: number,
  x: number,
  z: number,
  reach: number,
  pebbles: number,
  cobbles: number,
) {
  const texelAt = (metres: number) => clamp(Math.floor((metres - origin) / texel), 0, RES - 1);
  const lastColumn = texelAt(x + reach);
  const lastRow = texelAt(z + reach);
  for (let row = texelAt(z - reach); row <= lastRow; row++) {
    for (let column = texelAt(x - reach); column <= lastColumn; column++) {
      const dx = origin + (column + 0.5) * texel - x;
      const dz = origin + (row + 0.5) * texel - z;
      // Full up to 0.4 of the reach and 0 at its rim. Texels at the map's edge that only the
      // clamping brought in lie beyond the reach and so gain nothing.
      const weight = 255 * smoothstep(reach, 0.4 * reach, Math.hypot(dx, dz));
      const at = 4 * (row * RES + column);
      data[at] = Math.min(255, data[at] + pebbles * weight);
      data[at + 1] = Math.min(255, data[at + 1] + cobbles * weight);
    }
  }
}
