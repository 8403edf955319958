import { smoothstep } from '../../math/numbers.ts';
import { PlantKind } from '../../placement/SpacingGrid.ts';
import type { Cover, GrowthLimits, VegetationSite } from '../VegetationSite.ts';
import type { PlantRecords } from './PlantRecord.ts';
import type { Area } from './PlantScatter.ts';

export interface UnderstoryRule {
  list: Exclude<keyof PlantRecords, 'villagePalms'>;
  kind: PlantKind;
  area: Area;
  step: number;
  /** Heights of the ground and distance from the village beyond which it isn't even tried. */
  lowest?: number;
  highest?: number;
  villageReach?: number;
  /** How fertile the ground is for it, up to `MOST_FERTILE`. */
  ground: (site: VegetationSite, x: number, z: number, c: Cover) => number;
  /** Noise from 0 to 1 that gathers its plants in groups. */
  groups: (site: VegetationSite, x: number, z: number) => number;
  limits: GrowthLimits;
  /** How level the ground has to be. */
  minNy?: number;
  /** Least size, and what may come on top. */
  scale: readonly [least: number, spread: number];
  /** Distance that it keeps, at size 1. */
  radius: number;
  /** Greatest lean; 0 leaves the plant upright. */
  lean: number;
  stemHeight: (s: number, random: () => number) => number;
  /** Radius of the foot whose lowest point it stands on, and how deep it sits in the ground. */
  foot?: number;
  sunk: number;
}

/** No ground holds more: where the groups are thin, this saves a look at it. */
export const MOST_FERTILE = 1.3;

const SOUTH: Area = [-660, -900, 660, -20];
const noStem = () => 0.02;

/** In the order of planting: who comes first takes the room. */
export const understoryRules: readonly UnderstoryRule[] = [
  {
    list: 'bananas',
    kind: PlantKind.BANANA,
    area: [-280, -420, 360, -40],
    step: 4.2,
    villageReach: 330,
    ground: (site, x, z, c) =>
      0.75 * (1 - smoothstep(220, 330, site.villageDist(x, z))) * (1 - 0.6 * smoothstep(0.8, 1, c.forest)),
    groups: ({ noise2 }, x, z) => smoothstep(0.12, 0.38, noise2.fbm(x / 38 - 5.1, z / 38 + 2.2, 3)),
    limits: { minH: 3.4, maxBare: 0.2, clear: 1.5 },
    minNy: 0.82,
    scale: [0.8, 0.45],
    radius: 1.1,
    lean: 0.08,
    stemHeight: (s, random) => 1.8 * s * (0.8 + 0.5 * random()),
    foot: 0.2,
    sunk: 0.05,
  },
  {
    list: 'youngPalms',
    kind: PlantKind.YOUNG,
    area: SOUTH,
    step: 6.5,
    lowest: 2.3,
    highest: 120,
    ground: (site, x, z, c) => (site.inBay(x, z) ? 0.22 : 0.1) * (1 - 0.6 * c.forest),
    groups: ({ noise }, x, z) => smoothstep(-0.3, 0.2, noise.fbm(x / 48, z / 48, 3)),
    limits: { minH: 2.3, maxBare: 0.2, clear: 1.5 },
    scale: [0.7, 0.6],
    radius: 1.1,
    lean: 0.1,
    stemHeight: s => 0.35 * s,
    sunk: 0.05,
  },
  {
    list: 'ferns',
    kind: PlantKind.FERN,
    area: SOUTH,
    step: 2.2,
    lowest: 4,
    ground: (_site, _x, _z, c) => 0.08 + 0.72 * smoothstep(0.3, 0.8, c.forest) + 0.4 * c.gully,
    groups: ({ noise2 }, x, z) => smoothstep(-0.35, 0.2, noise2.fbm(x / 28 - 9.9, z / 28 + 3.7, 3)),
    limits: { minH: 4, maxBare: 0.45, clear: 0.5 },
    scale: [0.75, 0.7],
    radius: 0.5,
    lean: 0,
    stemHeight: () => 0.05,
    sunk: 0.03,
  },
  {
    list: 'monsteras',
    kind: PlantKind.BROAD,
    area: SOUTH,
    step: 3.2,
    lowest: 3.5,
    ground: (site, x, z, c) => {
      const inGardens = site.villageDist(x, z) < 95 ? 0.18 * smoothstep(0.3, 0.7, c.forest + 0.4) : 0;
      return 0.5 * smoothstep(0.35, 0.75, c.forest) + 0.35 * c.gully + inGardens;
    },
    groups: ({ noise2 }, x, z) => smoothstep(0, 0.35, noise2.fbm(x / 22 + 7.7, z / 22 - 1.3, 3)),
    limits: { minH: 3.5, maxBare: 0.35, clear: 1, maxSand: 0.15 },
    minNy: 0.75,
    scale: [0.8, 0.6],
    radius: 0.9,
    lean: 0.05,
    stemHeight: noStem,
    sunk: 0.04,
  },
  {
    list: 'elephantEars',
    kind: PlantKind.BROAD,
    area: SOUTH,
    step: 3.6,
    lowest: 2.6,
    ground: (_site, _x, _z, c) =>
      0.8 * c.gully +
      0.25 * (1 - smoothstep(3, 7, c.h)) +
      0.25 * smoothstep(0.25, 0.5, c.forest) * (1 - smoothstep(0.7, 0.95, c.forest)),
    groups: ({ noise }, x, z) => smoothstep(0.05, 0.4, noise.fbm(x / 30 - 3.1, z / 30 + 8.4, 3)),
    limits: { minH: 2.6, maxBare: 0.3, clear: 1, maxSand: 0.15 },
    minNy: 0.8,
    scale: [0.95, 0.55],
    radius: 1.1,
    lean: 0.05,
    stemHeight: noStem,
    sunk: 0.04,
  },
  {
    list: 'heliconias',
    kind: PlantKind.BROAD,
    area: SOUTH,
    step: 3.4,
    lowest: 3,
    ground: (site, x, z, c) => {
      const atForestEdge = smoothstep(0.2, 0.45, c.forest) * (1 - smoothstep(0.7, 0.9, c.forest));
      const byHouses = 1 - smoothstep(4, 16, site.obstacleDist(x, z));
      return 0.12 * atForestEdge + (site.villageDist(x, z) < 110 ? 0.45 * byHouses + 0.04 : 0);
    },
    groups: ({ noise2 }, x, z) => smoothstep(-0.1, 0.3, noise2.fbm(x / 18 + 2.2, z / 18 - 6.6, 2)),
    limits: { minH: 3, maxBare: 0.3, clear: 1.2, maxSand: 0.25 },
    minNy: 0.8,
    scale: [0.85, 0.35],
    radius: 0.9,
    lean: 0.04,
    stemHeight: noStem,
    sunk: 0.04,
  },
  {
    list: 'strelitzias',
    kind: PlantKind.BROAD,
    area: SOUTH,
    step: 3,
    lowest: 3,
    villageReach: 105,
    ground: (site, x, z) => 0.35 * (1 - smoothstep(3.5, 10, site.obstacleDist(x, z))),
    groups: ({ noise }, x, z) => smoothstep(-0.2, 0.3, noise.fbm(x / 14 - 4.4, z / 14 + 6.6, 2)),
    limits: { minH: 3, maxBare: 0.3, clear: 0.8, maxSand: 0.25 },
    minNy: 0.85,
    scale: [0.85, 0.3],
    radius: 0.7,
    lean: 0.03,
    stemHeight: noStem,
    sunk: 0.03,
  },
];
