import { clamp, smoothstep } from '../../math/numbers.ts';
import { vegRules } from '../../placement/vegRules.ts';
import { TURF_HEIGHTS } from '../../terrain/turf.ts';
import { type Cover, createCover, type VegetationSite } from '../VegetationSite.ts';
import { duneGrowth } from './duneGrowth.ts';

/** How densely the ground is covered: four bytes a texel for dune grass, meadow grass, oats and creepers. */
export interface GroundcoverMask {
  readonly data: Uint8Array<ArrayBuffer>;
  /** Texels per side. */
  readonly res: number;
}

/** Metres per texel. */
const TEXEL = 2;
/** Beyond these rows lies only the sea. */
const NORTH = -950;
const SOUTH = 240;
const LOWEST = 1.7;

/** Shares of the ground, each 0 to 1. */
export interface Groundcover {
  dune: number;
  lush: number;
  oats: number;
  creepers: number;
}

/** Decides for the whole island where grass grows, and which. */
export function buildGroundcoverMask(site: VegetationSite): GroundcoverMask {
  const { origin, texel, res: groundRes } = site.terrain;
  const res = Math.round((texel * groundRes) / TEXEL);
  const data = new Uint8Array(4 * res * res);
  const cover = createCover();
  const growth: Groundcover = { dune: 0, lush: 0, oats: 0, creepers: 0 };
  for (let row = 1; row < res - 1; row++) {
    const z = origin + (row + 0.5) * TEXEL;
    if (z < NORTH || z > SOUTH) continue;
    for (let column = 1; column < res - 1; column++) {
      const x = origin + (column + 0.5) * TEXEL;
      if (site.height(x, z) < LOWEST || site.rock(x, z) > 0.45) continue;
      const clear = clearance(site, x, z);
      if (clear <= 0) continue;
      site.cover(x, z, cover);
      const { bare, path } = cover;
      if (bare > 0.5) continue;
      const open = clear * (1 - smoothstep(0.2, 0.5, path)) * (1 - smoothstep(0.25, 0.45, bare));
      if (open <= 0) continue;
      grow(site, x, z, cover, growth);
      const at = 4 * (row * res + column);
      data[at] = toByte(growth.dune * open);
      data[at + 1] = toByte(growth.lush * (1 - growth.dune) * open);
      data[at + 2] = toByte(growth.oats * open);
      data[at + 3] = toByte(growth.creepers * open);
    }
  }
  return { data, res };
}

/** 0 at people's feet: where the game begins, on walks and in houses. */
function clearance(site: VegetationSite, x: number, z: number): number {
  const { spawnClear, obstacleClear } = vegRules;
  return (
    smoothstep(spawnClear + 2, spawnClear + 4, site.spawnDist(x, z)) *
    smoothstep(obstacleClear + 1, obstacleClear + 3.5, site.obstacleDist(x, z))
  );
}

function grow(site: VegetationSite, x: number, z: number, c: Cover, out: Groundcover) {
  const patches = 0.65 * site.noise.noise(x / 7.5, z / 7.5) + 0.35 * site.noise2.noise(x / 19, z / 19);
  out.lush =
    smoothstep(TURF_HEIGHTS[0], TURF_HEIGHTS[1], c.h) *
    (1 - smoothstep(0.45, 0.85, c.forest)) *
    (1 - smoothstep(0.3, 0.7, c.sand)) *
    villageWear(site, x, z) *
    (0.75 + 0.25 * smoothstep(-0.4, 0.3, patches));
  if (site.inBay(x, z)) {
    duneGrowth(site, x, z, c, patches, out);
  } else {
    out.dune = 0;
    out.oats = 0;
    out.creepers = 0;
  }
}

/** The turf is thinner where people live. */
function villageWear(site: VegetationSite, x: number, z: number): number {
  if (site.hasVillage) return 1 - 0.55 * (1 - smoothstep(3, 9, site.obstacleDist(x, z)));
  const { villageRadius } = vegRules;
  return 1 - 0.85 * (1 - smoothstep(villageRadius - 6, villageRadius + 4, site.villageDist(x, z)));
}

function toByte(share: number): number {
  return Math.round(255 * clamp(share, 0, 1));
}
