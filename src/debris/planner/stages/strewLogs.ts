/*
 * Lays driftwood on the beach in two passes, whole trunks first and smaller pieces on lower sand
 * after them. Both passes take shuffled beach points, shift them downhill, turn the wood across
 * the slope and test for room before anything is drawn. A log then claims its room by the length
 * and radius that scanLog returns. The helpers for shifting and turning are exported, so that
 * other things from the sea follow the same slope.
 */
import { ScanAssetId, scanAssets } from '../../scanned/scanAssets.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import { blockLog, isLogClear, scanLog, takeLog } from '../scanLog.ts';

/** What the sea leaves comes to lie so far down the slope from where its height was looked up. */
export const DOWNHILL_SHIFT = 2;

const LARGE_LOGS = 26;
const MIDDLE_PIECES = 36;
const TRUNK_LENGTH = scanAssets[ScanAssetId.TRUNK].size[0];
/** Of the trunk's model at scale 1. */
const TRUNK_GIRTH = 0.14;

/** Whole trunks at the last storm's line, and what has broken off them below. */
export function strewLogs(scatter: DebrisScatter) {
  const { rand } = scatter;
  // An upper limit: if the points run out first, fewer trunks lie on the beach.
  let left = LARGE_LOGS;
  for (const point of findBeachPoints(scatter, 1.9, 3.2, 1)) {
    if (left === 0) break;
    const { x, z } = moveDown(scatter, point);
    const length = 2.6 + 3.8 * rand();
    const girth = 0.16 + 0.16 * rand();
    const yaw = yawAcross(scatter, x, z, 0.9);
    if (!isLogClear(scatter, x, z, yaw, length, girth + 0.3, 3.5)) continue;
    // Length and girth are scaled apart, so a girth of 0.28 doubles the model's thickness whatever
    // the length.
    const scale = [length / TRUNK_LENGTH, girth / TRUNK_GIRTH] as const;
    const log = scanLog(scatter, ScanAssetId.TRUNK, x, z, yaw, scale, 0.2 + 0.2 * rand());
    takeLog(scatter, x, z, yaw, log.length, log.radius + 0.2);
    blockLog(scatter, x, z, yaw, log);
    left--;
  }

  left = MIDDLE_PIECES;
  for (const point of findBeachPoints(scatter, 1.3, 2, 1.5)) {
    if (left === 0) break;
    const { x, z } = moveDown(scatter, point);
    const length = 1.1 + 2 * rand();
    const girth = 0.06 + 0.08 * rand();
    const yaw = yawAcross(scatter, x, z, 1.4);
    if (!isLogClear(scatter, x, z, yaw, length, girth + 0.2, 1.2)) continue;
    const { asset, scale } = pickPiece(rand, length, girth);
    const log = scanLog(scatter, asset, x, z, yaw, scale, 0.15 + 0.2 * rand());
    takeLog(scatter, x, z, yaw, log.length, log.radius + 0.15);
    // Thin pieces claim room but get no block.
    if (log.radius > 0.1) blockLog(scatter, x, z, yaw, log);
    left--;
  }
}

function pickPiece(rand: () => number, length: number, girth: number) {
  if (rand() < 0.35) {
    return { asset: ScanAssetId.TRUNK, scale: [length / TRUNK_LENGTH, girth / TRUNK_GIRTH] as const };
  }
  // Branches are not fitted to the wanted length and girth but stretched by 1.4 to 3, and their
  // thickness by 0.8 to 1.1 times that.
  const asset = rand() < 0.5 ? ScanAssetId.BRANCH_A : ScanAssetId.BRANCH_B;
  const stretch = 1.4 + 1.6 * rand();
  return { asset, scale: [stretch, stretch * (0.8 + 0.3 * rand())] as const };
}

export function moveDown(scatter: DebrisScatter, { x, z }: { x: number; z: number }) {
  const { dx, dz } = scatter.downhill(x, z);
  return { x: x + DOWNHILL_SHIFT * dx, z: z + DOWNHILL_SHIFT * dz };
}

/** Waves roll wood until it lies along the beach, more or less. */
export function yawAcross(scatter: DebrisScatter, x: number, z: number, spread: number): number {
  const { dx, dz } = scatter.downhill(x, z);
  // With downhill along +z the angle is 0, which leaves the wood's length along x, across the
  // slope. A spread of 0.9 turns it by up to 0.45 radians either way.
  return Math.atan2(dx, dz) + (scatter.rand() - 0.5) * spread;
}

/** Spots of sand between two heights, in a random order. */
function findBeachPoints(scatter: DebrisScatter, hMin: number, hMax: number, step: number) {
  const { rand } = scatter;
  const points: { x: number; z: number }[] = [];
  for (let x = -190; x < 190; x += step) {
    for (let z = -95; z < -20; z += 0.5) {
      const h = scatter.ground(x, z);
      // The grid point is tested, not the jittered one, so a stored point can lie slightly outside
      // the band of heights.
      if (h < hMin || h > hMax || scatter.sand(x, z) < 0.55 || scatter.rockiness(x, z) > 0.3) continue;
      const px = x + (rand() - 0.5) * step;
      points.push({ x: px, z: z + (rand() - 0.5) * 0.5 });
    }
  }
  // Callers stop once they have enough, so points in scan order would crowd the wood at the low
  // end of x.
  return scatter.shuffle(points);
}
