/*
 * Places palms in three ways, on the bay, between the houses and on the hills, and then turns
 * crowded ones apart. The three scatter functions append to the caller's list and claim room in
 * the shared trunk grid, so those called earlier get the better places. They test the crown grid
 * but add nothing to it. `spreadPalms` changes lean in place and needs the finished list, since it
 * looks at all neighbours.
 */
import { lerp, smoothstep } from '../../math/numbers.ts';
import { PlantKind } from '../../placement/SpacingGrid.ts';
import { vegRules } from '../../placement/vegRules.ts';
import type { VegetationSite } from '../VegetationSite.ts';
import type { PlantRecord } from './PlantRecord.ts';
import { jitteredGrid, type PlantScatter } from './PlantScatter.ts';

const BAY_LIMITS = { minH: 2, maxBare: 0.2, clear: 3, big: true, maxSand: 1.01, maxPath: 0.5 };
const HILL_LIMITS = { minH: 6, maxBare: 0.2, clear: 3, big: true };

/** Closer than this, palms lean away from each other. */
const CROWDED = 5;

/** Palms along the beach on either side of the village. */
export function scatterBayPalms(scatter: PlantScatter, palms: PlantRecord[]) {
  const { site, random, trunks, crowns, cover: c } = scatter;
  jitteredGrid(random, -240, -230, 250, -40, 3.4, (x, z) => {
    if (!site.inBay(x, z) || site.villageDist(x, z) < vegRules.villageRadius) return;
    site.cover(x, z, c);
    const groves = site.noise.fbm(x / 48, z / 48, 3) + 0.4 * site.noise2.fbm(x / 17, z / 17, 2);
    // At most 0.5, reached inside groves between heights 2.35 and 5.2; below 1.95 and above 7.2 no
    // palm grows.
    const chance =
      0.5 * smoothstep(-0.28, 0.22, groves) * smoothstep(1.95, 2.35, c.h) * (1 - smoothstep(5.2, 7.2, c.h));
    if (random() > chance || !site.allowed(x, z, c, BAY_LIMITS) || c.ny < 0.9) return;
    if (!trunks.free(x, z, 1.95) || !crowns.free(x, z, 1.5)) return;
    trunks.add(x, z, 1.95, PlantKind.PALM);
    palms.push(shorePalm(site, random, x, z, c.h));
  });
}

/** A few palms between the houses, in the best of all the places there. Returns how many. */
export function scatterVillagePalms(scatter: PlantScatter, palms: PlantRecord[]): number {
  const { site, random, trunks, crowns, cover: c } = scatter;
  // Candidates are gathered first and planted afterwards, because the best can't be known until
  // the whole area has been seen.
  const places: { x: number; z: number; h: number; rank: number }[] = [];
  jitteredGrid(random, -70, -220, 150, -60, 3.5, (x, z) => {
    if (site.villageDist(x, z) >= vegRules.villageRadius || (!site.hasVillage && z < -106)) return;
    site.cover(x, z, c);
    if (c.h < 2.05 || c.h > 14 || c.bare > 0.2 || c.ny < 0.9) return;
    if (site.pathDist(x, z) < vegRules.pathClear || site.spawnDist(x, z) < vegRules.spawnClear + 3) return;
    const obstacle = site.obstacleDist(x, z);
    if (obstacle < 3.5) return;
    // Best 6 to 10 from the nearest obstacle, fading to nothing at 4.5 and 16. Without a village
    // only the strip above the beach counts.
    const byHouses = site.hasVillage ? smoothstep(4.5, 6, obstacle) * (1 - smoothstep(10, 16, obstacle)) : 0;
    const aboveBeach = smoothstep(2, 2.3, c.h) * (1 - smoothstep(3.6, 4.4, c.h));
    // The better of the two merits counts, not their sum. The 0.25 gives plain places a chance,
    // and the random factor keeps the palms from lining up along the best band.
    places.push({ x, z, h: c.h, rank: random() * (0.25 + Math.max(byHouses, aboveBeach)) });
  });
  places.sort((a, b) => b.rank - a.rank);
  let planted = 0;
  for (const { x, z, h } of places) {
    // The limit may not be reached when spacing rules out too many places, hence the returned
    // count.
    if (planted === vegRules.villagePalms) break;
    if (!trunks.free(x, z, 5.5) || !crowns.free(x, z, 3)) continue;
    trunks.add(x, z, 5.5, PlantKind.PALM);
    palms.push(shorePalm(site, random, x, z, h));
    planted++;
  }
  return planted;
}

/** Lone palms that tower over the forest. */
export function scatterHillPalms(scatter: PlantScatter, palms: PlantRecord[]) {
  const { site, random, trunks, crowns, cover: c } = scatter;
  jitteredGrid(random, -660, -900, 660, -20, 12, (x, z) => {
    // Drawn before any test, so each rejected cell takes three draws, two of them for its
    // position, whatever the reason.
    const draw = random();
    const h = site.height(x, z);
    if (h < HILL_LIMITS.minH) return;
    const groups = smoothstep(0, 0.45, site.noise2.fbm(x / 110 + 3.3, z / 110 - 1.7, 3));
    // From 0.04 between groups to 0.44 within them, thinning out from height 60 and reaching none
    // at 160.
    if (draw > (0.04 + 0.4 * groups) * (1 - smoothstep(60, 160, h))) return;
    if (site.villageDist(x, z) < vegRules.villageRadius) return;
    site.cover(x, z, c);
    if (!site.allowed(x, z, c, HILL_LIMITS) || c.ny < 0.8) return;
    if (!trunks.free(x, z, 2) || !crowns.free(x, z, 1.2)) return;
    trunks.add(x, z, 2, PlantKind.PALM);
    const [dx, dz] = site.downhill(x, z);
    const s = 0.8 + 0.35 * random();
    const yaw = random() * 2 * Math.PI;
    // Leans downhill, give or take 0.75 radians.
    const la = Math.atan2(dz, dx) + (random() - 0.5) * 1.5;
    const l = 0.03 + 0.12 * random();
    const H = (8 + 7 * random()) * s;
    palms.push({ x, y: site.groundY(x, z, 0.35) - 0.05, z, s, yaw, la, l, H, seed: random() });
  });
}

/**
 * Turns each palm's lean away from its close neighbours. It reads only positions and changes only
 * `la` and `l`, so the order of the list doesn't affect the result.
 */
export function spreadPalms(palms: readonly PlantRecord[]) {
  for (const palm of palms) {
    let pushX = 0;
    let pushZ = 0;
    for (const other of palms) {
      const dx = palm.x - other.x;
      const dz = palm.z - other.z;
      // A cheap box test that spares most pairs the square root.
      if (Math.abs(dx) >= CROWDED || Math.abs(dz) >= CROWDED) continue;
      const apart = Math.hypot(dx, dz);
      // The lower bound skips the palm itself, which is in the list too, and avoids a division by
      // zero.
      if (apart >= CROWDED || apart <= 0.001) continue;
      // The push grows as the gap shrinks: a neighbour 4 away counts 1, one 2 away counts 3.
      pushX += (dx / apart) * (CROWDED - apart);
      pushZ += (dz / apart) * (CROWDED - apart);
    }
    const push = Math.hypot(pushX, pushZ);
    // No neighbours, or pushes that cancel out, leave the lean as it was.
    if (push === 0) continue;
    const weight = Math.min(1, push / 3);
    // Blends sine and cosine instead of the angles, so that 170° and -170° meet at 180° and not at
    // 0°. From a push of 3 on, the old direction has no say.
    palm.la = Math.atan2(
      lerp(Math.sin(palm.la), pushZ / push, weight),
      lerp(Math.cos(palm.la), pushX / push, weight),
    );
    // Only ever raises the lean, to at least 0.24 at full weight.
    palm.l = Math.max(palm.l, 0.14 + 0.1 * weight);
  }
}

/** Palms by the sea lean out over it, the lower they stand the more. */
function shorePalm(site: VegetationSite, random: () => number, x: number, z: number, h: number): PlantRecord {
  const [dx, dz] = site.downhill(x, z);
  // The 1 outweighs the slope's 0.35, so palms lean mostly toward +z and the slope only turns them
  // aside. A slope straight along +x gives about 71° from the x axis, before a random turn of up
  // to 0.55 radians.
  const la = Math.atan2(1 + 0.35 * dz, 0.35 * dx) + (random() - 0.5) * 1.1;
  // The first factor falls from 0.42 at height 2.3 to 0.1 at 5.5, and the random one ranges from
  // 0.55 to 1.3.
  const l = (0.1 + 0.32 * (1 - smoothstep(2.3, 5.5, h))) * (0.55 + 0.75 * random());
  const s = 0.85 + 0.32 * random();
  const H = (7 + 6.5 * random()) * (0.9 + 0.2 * s);
  const yaw = random() * 2 * Math.PI;
  return { x, y: site.groundY(x, z, 0.35) - 0.05, z, s, yaw, la, l, H, seed: random() };
}
