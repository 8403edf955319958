/*
 * Chooses spots, sizes and kinds for the island's rocks in successive passes, and leaves the last
 * word on each to one `RockPlacer`. A pass proposes points, sorts them out by height, rockiness or
 * slope and hands the rest to `settle`, which draws size and style and tries to place the rock.
 * The passes share the placer's random stream and its list of rocks already set, so their order
 * decides both the numbers they draw and who gets the room.
 */
import { smoothstep } from '../../math/numbers.ts';
import type { Footprint } from '../../placement/Obstacles.ts';
import { Noise2D } from '../../terrain/Noise2D.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { type RockInstance, RockPlacer, type RockPose, type StyleWeights } from './RockPlacer.ts';

/**
 * Weights are in the order boulder, block, slab, spire and count only against each other: 3, 3, 1,
 * 1 gives a boulder in 3 of 8 cases. What a pose leaves out falls back to the defaults of
 * `RockPlacer.place`, such as no tumbling.
 */
interface RockSort {
  weights: StyleWeights;
  pose: RockPose;
}

const AT_STACKS: RockSort = {
  weights: [3, 3, 1, 1],
  pose: { sink: 0.25, tilt: 0.6, align: 0.5, tumble: 0.4 },
};
const IN_WATER: RockSort = {
  weights: [4, 3, 2, 1],
  pose: { sink: 0.2, tilt: 0.7, align: 0.3, tumble: 0.45 },
};
/**
 * The inner spread is needed, as a new `pose` replaces the old one whole: without it, tilt, align
 * and tumble would fall back to the placer's defaults.
 */
const ON_SHORE: RockSort = { ...IN_WATER, pose: { ...IN_WATER.pose, sink: 0.22 } };
const OUTCROP: RockSort = { weights: [1, 3, 2, 1], pose: { sink: 0.45, tilt: 0.5, align: 0.8 } };
const SCREE: RockSort = { weights: [4, 2, 1, 0.5], pose: { sink: 0.3, tilt: 0.5, align: 0.4 } };
const LONE: RockSort = { weights: [1, 2, 3, 0.5], pose: { sink: 0.55, tilt: 0.3, align: 0.9 } };
const FLANK: RockSort = { weights: [3, 2, 1, 0], pose: { sink: 0.3, tilt: 0.4, align: 0.4, tumble: 0.3 } };
const BESIDE_FLANK: RockSort = {
  weights: [4, 2, 1, 0],
  pose: { sink: 0.2, tilt: 0.6, align: 0.4, tumble: 0.5 },
};
const RUBBLE: RockSort = { weights: [3, 3, 1, 0], pose: { sink: 0.4, tilt: 0.5, align: 0.6, tumble: 0.5 } };

/** Every rock of the island. All draw from one stream, so each depends on those before it. */
export function placeRocks(
  terrain: TerrainData,
  { seed = 4242, footprints = [] }: { seed?: number; footprints?: readonly Footprint[] } = {},
): RockInstance[] {
  const placer = new RockPlacer(terrain, footprints, seed);
  surroundStacks(placer);
  strewIsland(placer);
  placeFlank(placer, -195);
  placeFlank(placer, 145);
  strewSeabed(placer);
  return placer.instances;
}

/** `small` draws twice, so that most rocks stay near the lower end. */
function settle(
  placer: RockPlacer,
  x: number,
  z: number,
  sort: RockSort,
  least: number,
  spread: number,
  small: boolean,
): boolean {
  const { random } = placer;
  // With 0.8 and 3.5, sizes run from 0.8 to 4.3 and average 1.7 if `small`, otherwise 2.55. `least
  // + spread` must stay within the placer's `LARGEST_SIZE` of 6, on which its search for
  // neighbours relies.
  const size = least + spread * random() * (small ? random() : 1);
  // Size and style are drawn even if the rock is then refused, so failed attempts move the stream
  // on too.
  return placer.place(x, z, size, placer.pickStyle(sort.weights), sort.pose);
}

/** Boulders that have fallen from the rock towers in the sea. */
function surroundStacks(placer: RockPlacer) {
  const { terrain, random } = placer;
  for (const { x, z, r } of terrain.rockSites) {
    const wanted = Math.round(6 + 1.2 * r);
    let placed = 0;
    // Refused spots are tried again, but not for ever: a tower with `r` of 10 wants 18 rocks in at
    // most 54 attempts, one of 30 wants 42 in at most 80.
    for (let attempt = 0; attempt < Math.min(3 * wanted, 80) && placed < wanted; attempt++) {
      const angle = 2 * Math.PI * random();
      const away = r * (0.9 + 1.4 * random());
      const stands = settle(
        placer,
        x + away * Math.cos(angle),
        z + away * Math.sin(angle),
        AT_STACKS,
        0.8,
        3.5,
        true,
      );
      if (stands) placed++;
    }
  }
}

function strewIsland(placer: RockPlacer) {
  const { terrain, random } = placer;
  // The patches have a fixed seed of their own, so another `seed` moves the rocks but not the
  // areas where they gather.
  const clusters = new Noise2D(913);
  for (let row = -880; row < 330; row += 2.2) {
    for (let column = -640; column < 640; column += 2.2) {
      const x = column + (random() - 0.5) * 2.2;
      const z = row + (random() - 0.5) * 2.2;
      const h = terrain.heightAt(x, z);
      if (h < -7 || h > 250) continue;
      const rocky = placer.rockiness(x, z);
      // Drawn once, ahead of the branches, and compared with whichever chance applies.
      const draw = random();
      if (h < 3.5) {
        if (rocky < 0.45) continue;
        // At most 0.09 per point. Within the rectangle round the main beach that drops to 0.0315,
        // and to about 0.011 where the water is also deeper than 2.5.
        const chance =
          0.09 *
          smoothstep(-0.05, 0.45, clusters.noise(x / 23, z / 23)) *
          (Math.abs(x - 10) < 210 && z > -130 && z < 80 ? 0.35 : 1) *
          smoothstep(0.45, 0.8, rocky) *
          (h > -2.5 ? 1 : 0.35);
        if (draw <= chance) settle(placer, x, z, h < 0 ? IN_WATER : ON_SHORE, 0.6, 3.4, true);
      } else if (rocky > 0.35) {
        // A cheap first test: the slope can only lower the chance, so whoever fails here would
        // fail below as well. This spares at least 97% of the points the four height lookups of
        // `slope`.
        if (draw > 0.03 * smoothstep(0.35, 0.7, rocky)) continue;
        const slope = placer.slope(x, z);
        if (slope >= 0.75) continue;
        // The full chance, with the same draw. On firm rock with a slope of 0.625 it is half of
        // 0.03, that is 0.015.
        if (draw > 0.03 * smoothstep(0.35, 0.7, rocky) * (1 - smoothstep(0.5, 0.75, slope))) continue;
        if (random() < 0.25) settle(placer, x, z, OUTCROP, 1.6, 3.2, false);
        else settle(placer, x, z, SCREE, 0.4, 1.6, true);
      } else if (h > 6 && rocky < 0.35 && draw <= 0.0016) {
        const slope = placer.slope(x, z);
        if (slope > 0.25 && slope < 0.9) settle(placer, x, z, LONE, 1.5, 3.5, false);
      }
    }
  }
}

/** Groups of rocks where the main beach ends, from `west` on 60 m to the east. */
function placeFlank(placer: RockPlacer, west: number) {
  const { terrain, random } = placer;
  const sites: { x: number; z: number }[] = [];
  for (let attempt = 0; attempt < 400 && sites.length < 3; attempt++) {
    const x = west + 60 * random();
    const z = -70 + 90 * random();
    const h = terrain.heightAt(x, z);
    if (h < -1.5 || h > 2.5 || placer.rockiness(x, z) < 0.25) continue;
    // Sites keep 14 m apart, so that the groups stay distinct. Fewer than three, or none, may be
    // found in 400 attempts.
    if (sites.every(site => Math.hypot(x - site.x, z - site.z) >= 14)) sites.push({ x, z });
  }
  for (const site of sites) {
    // The result is not used: the smaller rocks are strewn round the site even if the big one
    // found no room.
    settle(placer, site.x, site.z, FLANK, 1.8, 1.4, false);
    const wanted = 3 + Math.floor(5 * random());
    let placed = 0;
    for (let attempt = 0; attempt < 3 * wanted && placed < wanted; attempt++) {
      const angle = 2 * Math.PI * random();
      const away = 2.5 + 5 * random();
      const x = site.x + away * Math.cos(angle);
      const z = site.z + away * Math.sin(angle);
      const h = terrain.heightAt(x, z);
      // The height is tested first, so an unsuitable spot draws neither size nor style.
      if (h >= -2 && h <= 3 && settle(placer, x, z, BESIDE_FLANK, 0.4, 1.4, true)) placed++;
    }
  }
}

function strewSeabed(placer: RockPlacer) {
  const { terrain, random } = placer;
  const { rubble, origin, texel, res } = terrain;
  for (let row = -120; row < 360; row += 3) {
    for (let column = -420; column < 420; column += 3) {
      const x = column + (random() - 0.5) * 3;
      const z = row + (random() - 0.5) * 3;
      const i = Math.floor((x - origin) / texel);
      const j = Math.floor((z - origin) / texel);
      // The map is read without clamping, so the grid has to lie within it. Of the points with
      // enough rubble, 12% go on to the test of depth.
      if (rubble[j * res + i] < 170 || random() > 0.12) continue;
      const h = terrain.heightAt(x, z);
      if (h >= -10 && h <= -2) settle(placer, x, z, RUBBLE, 0.45, 1.1, true);
    }
  }
}
