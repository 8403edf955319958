/*
 * Scatters trees and shrubs over the island on jittered grids. Each candidate passes height, a
 * random chance drawn from forest cover and noise, the site's limits and the spacing grids, and
 * then becomes a record. One cover object is refilled for each point and read by the helpers, so
 * it holds only until the next `site.cover` call. Draws come from a shared random stream: changing
 * their number or order moves later plants too.
 */
import { smoothstep } from '../../math/numbers.ts';
import { PlantKind } from '../../placement/SpacingGrid.ts';
import { vegRules } from '../../placement/vegRules.ts';
import { SHRUB_HEIGHT_SCALE } from '../plants/shrub.ts';
import { TREE_HEIGHT_SCALE } from '../plants/tree.ts';
import type { Cover, VegetationSite } from '../VegetationSite.ts';
import type { PlantRecord } from './PlantRecord.ts';
import { type Area, jitteredGrid, type PlantScatter } from './PlantScatter.ts';

const ISLAND: Area = [-660, -900, 660, 320];

/** Metres over the land around from which the wind lets no tree grow: summits are bare, and one sees the sea. */
const WINDSWEPT = 22;

const TREE_LIMITS = { minH: 3, maxBare: 0.3, clear: 5, big: true };
const SHRUB_LIMITS = { minH: 2.3, maxBare: 0.4, clear: 1.2 };

export function scatterTrees({ site, random, trunks, crowns, cover: c }: PlantScatter): PlantRecord[] {
  const trees: PlantRecord[] = [];
  jitteredGrid(random, ...ISLAND, 4.6, (x, z) => {
    if (site.height(x, z) < 3) return;
    site.cover(x, z, c);
    const inForest = c.forest > 0.5;
    // The draw comes first, so it is used up whether or not the site allows a tree.
    if (random() > treeChance(site, x, z, c) || !site.allowed(x, z, c, TREE_LIMITS)) return;
    let s: number;
    // In the forest three trees in ten are small, 0.55 to 0.75; the rest reach 0.8 to 1.3. In the
    // open the range is 0.68 to 1.105.
    if (inForest) s = random() < 0.3 ? 0.55 + 0.2 * random() : 0.8 + 0.5 * random();
    else s = (0.8 + 0.5 * random()) * 0.85;
    if (random() < 0.08) s *= 1.3;
    let sy = 0.78 + 0.34 * random();
    if (random() < 0.1) sy += 0.25;
    if (!crowns.free(x, z, 2.5 * s)) return;
    // Trees keep apart by their crowns, while the trunk grid gets a much smaller circle, which
    // leaves room for undergrowth between them.
    crowns.add(x, z, 2.5 * s, PlantKind.TREE);
    trunks.add(x, z, 0.5 * s, PlantKind.TREE);
    const yaw = random() * 2 * Math.PI;
    const y = site.groundY(x, z, 0.6) - 0.15;
    const seed = random();
    // Last of all, so that the forest below stays the same.
    if (site.prominence(x, z) > WINDSWEPT + 6 * (seed - 0.5)) return;
    trees.push({ x, y, z, s, sy, yaw, la: yaw, l: sy, H: TREE_HEIGHT_SCALE * s * sy, seed });
  });
  return trees;
}

export function scatterShrubs({ site, random, trunks, cover: c }: PlantScatter): PlantRecord[] {
  const shrubs: PlantRecord[] = [];
  jitteredGrid(random, ...ISLAND, 3, (x, z) => {
    if (site.height(x, z) < 2.3) return;
    site.cover(x, z, c);
    const edge = villageEdgeDensity(site, x, z, c, true);
    if (random() > shrubChance(site, x, z, c, edge) || !site.allowed(x, z, c, SHRUB_LIMITS)) return;
    // On the green belt shrubs grow 1.35 times as large.
    const s = (0.75 + 0.8 * random()) * (edge > 0.3 ? 1.35 : 1);
    const sy = 0.65 + 0.65 * random();
    // The crown grid isn't asked, so shrubs may stand under trees.
    if (!trunks.free(x, z, 0.85 * s)) return;
    trunks.add(x, z, 0.85 * s, PlantKind.SHRUB);
    const yaw = random() * 2 * Math.PI;
    const y = site.groundY(x, z, 0.3) - 0.08 * s;
    shrubs.push({ x, y, z, s, sy, yaw, la: yaw, l: -sy, H: SHRUB_HEIGHT_SCALE * s * sy, seed: random() });
  });
  return shrubs;
}

/** Dense forest on the slopes, groves in the meadows, a green belt round the village. */
function treeChance(site: VegetationSite, x: number, z: number, c: Cover): number {
  // Deep in the forest the noise has no say.
  if (c.forest > 0.5 && z <= -20) return 0.9;
  // Broad groves with finer patches mixed in.
  const groves = 0.6 * site.noise.fbm(x / 60, z / 60, 3) + 0.4 * site.noise2.fbm(x / 17, z / 17, 2);
  if (c.forest > 0.5) return 0.45 * smoothstep(-0.2, 0.2, groves);
  // The small constant leaves a few lone trees even where neither forest nor grove favours them.
  const meadow = 0.38 * smoothstep(0.15, 0.5, c.forest) * smoothstep(-0.25, 0.2, groves) + 0.008;
  return meadow + villageEdgeDensity(site, x, z, c) * (0.9 * smoothstep(-0.2, 0.2, groves) + 0.1);
}

function shrubChance(site: VegetationSite, x: number, z: number, c: Cover, edge: number): number {
  // Shrubs favour the forest's margin: this term is full for cover from 0.45 to 0.75 and gone
  // below 0.2 and above 0.95. Gullies, deep forest and the low bay add their own share.
  let chance =
    0.75 * smoothstep(0.2, 0.45, c.forest) * (1 - smoothstep(0.75, 0.95, c.forest)) +
    0.5 * c.gully +
    (c.forest > 0.9 ? 0.12 : 0) +
    (site.inBay(x, z) && c.h < 5.5 ? 0.08 : 0.03);
  chance += edge * (0.32 + 0.45 * (1 - smoothstep(3.5, 9, c.h))) * (1 - smoothstep(0.5, 0.8, c.forest));
  const thickets =
    0.7 * site.noise.fbm(x / 26 + 11.3, z / 26 - 4.1, 3) + 0.3 * site.noise2.fbm(x / 9, z / 9, 2);
  chance *= smoothstep(-0.2, 0.25, thickets);
  return site.villageDist(x, z) < vegRules.villageRadius ? 0.35 * chance : chance;
}

/** How densely the land round the village is grown over, 0 to about 1.5. */
export function villageEdgeDensity(
  site: VegetationSite,
  x: number,
  z: number,
  c: Cover,
  isShrub = false,
): number {
  if (c.h < 2.3 || c.h > 80 || c.bare > 0.45 || c.path > 0.3) return 0;
  const { villageRadius } = vegRules;
  const edge = smoothstep(villageRadius + 5, villageRadius + 40, site.villageDist(x, z));
  if (edge === 0) return 0;
  // Low ground gives 1 and dry ground above 55 gives 0.4. A full gully gives 1.5 at any height,
  // since it cancels the loss and adds a half.
  const wet = 1 - 0.6 * smoothstep(18, 55, c.h) * (1 - c.gully) + 0.5 * c.gully;
  // Sand holds back trees but not shrubs.
  const soil = isShrub ? 1 : 1 - smoothstep(0.35, 0.7, c.sand);
  return edge * wet * soil * (1 - smoothstep(0.25, 0.45, c.rock));
}
