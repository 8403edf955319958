import { lerp, smoothstep } from '../../math/numbers.ts';
import type { Cover, VegetationSite } from '../VegetationSite.ts';
import type { Groundcover } from './groundcoverMask.ts';

/** How far up the slope a scarp is looked for, and in which steps (m). */
const SCARP_REACH = 34;
const SCARP_STEP = 1.5;

/**
 * What grows on the backshore of the bay: wiry grass and oats above a wavy line some 2 m over the sea, creepers
 * down to the beach, and more of both on a bank. A scarp is nearly bare, and so is the sand below it.
 */
export function duneGrowth(
  site: VegetationSite,
  x: number,
  z: number,
  { h, slope, forest, scarp }: Cover,
  patches: number,
  out: Groundcover,
) {
  const { noise, noise2 } = site;
  const line = 0.6 * noise.noise(x / 16 + 4.4, z / 16 - 2.2) + 0.4 * noise2.noise(x / 6 - 1.7, z / 6 + 8.1);
  const below = scarp < 0.3 ? smoothstep(0.3, 0.5, scarpAbove(site, x, z)) : 0;
  const onScarp = smoothstep(0.3, 0.5, scarp);
  /** Metres above the line. */
  const rise = lerp(h - (2.15 - 0.4 * line), -2, below);

  const upper = smoothstep(0, 0.35, rise);
  const outposts =
    smoothstep(-0.8, -0.2, rise) *
    (1 - upper) *
    smoothstep(0.1, 0.4, noise.noise(x / 2.6 + 9.3, z / 2.6 - 4.1) + 3.5 * slope);
  const clumps =
    0.6 * noise2.noise(x / 4.2 + 5.5, z / 4.2 - 3.3) + 0.4 * noise.noise(x / 11 - 7.1, z / 11 + 1.9);
  const density =
    (0.3 + 0.7 * smoothstep(-0.45, 0.25, clumps)) * (0.6 + 0.4 * smoothstep(-0.35, 0.35, patches));
  const dune =
    Math.max(upper * density, 0.85 * outposts) *
    (1 - smoothstep(4.8, 6.5, h)) *
    (1 - smoothstep(0.4, 0.8, forest));
  out.dune = lerp(dune, 0.18 * smoothstep(0.7, 1, scarp) * smoothstep(0, 0.4, clumps), onScarp);

  out.oats =
    smoothstep(0, 0.25, rise) *
    (1 - smoothstep(1.4, 2.2, rise)) *
    smoothstep(0, 0.45, noise.noise(x / 13 + 3.1, z / 13 - 7.7));

  const vines =
    smoothstep(-0.6, -0.15, rise) *
    (1 - smoothstep(1.2, 2, rise)) *
    smoothstep(-0.15, 0.3, noise2.noise(x / 9 - 2.3, z / 9 + 5.3) + 3.5 * slope);
  const hanging = 0.6 * smoothstep(0, 0.35, noise2.noise(x / 3.5 + 1.1, z / 3.5 - 2.9));
  out.creepers = Math.max(vines * (1 - onScarp), onScarp * hanging);
}

/** The steepest piece of scarp uphill of a point, 0 to 1. */
function scarpAbove(site: VegetationSite, x: number, z: number): number {
  const dx = site.height(x + 8, z) - site.height(x - 8, z);
  const dz = site.height(x, z + 8) - site.height(x, z - 8);
  const length = Math.sqrt(dx * dx + dz * dz);
  if (length <= 0.001) return 0;
  let most = 0;
  for (let away = 1; away <= SCARP_REACH; away += SCARP_STEP) {
    most = Math.max(most, site.scarp(x + (dx / length) * away, z + (dz / length) * away));
  }
  return most;
}
