import type { WildlifeViewer } from '../WildlifeViewer.ts';
import type { CrabBeach } from './CrabBeach.ts';
import type { CrabBurrow } from './CrabHomes.ts';
import type { GhostCrab } from './GhostCrab.ts';

/** Farther than this is no refuge (m). */
const REACH = 11;

/** The burrow for which a frightened crab runs: near, and away from whoever comes. */
export function chooseRefuge(
  crab: GhostCrab,
  viewer: WildlifeViewer,
  { ground, nearBurrows }: CrabBeach,
): CrabBurrow | undefined {
  let best: CrabBurrow | undefined;
  let bestScore = Number.NEGATIVE_INFINITY;
  const awayX = crab.x - viewer.x;
  const awayZ = crab.z - viewer.z;
  const threat = Math.hypot(awayX, awayZ) || 1;

  // Its own home comes first, and may be out of the camera's sight.
  for (let i = -1; i < nearBurrows.length; i++) {
    const burrow = i < 0 ? crab.home : nearBurrows[i];
    if (burrow.crab && burrow.crab !== crab) continue;
    const dx = burrow.x - crab.x;
    const dz = burrow.z - crab.z;
    const distance = Math.hypot(dx, dz);
    if (distance > REACH) continue;
    const leadsAway = distance > 0.01 ? (dx * awayX + dz * awayZ) / (distance * threat) : 1;
    // Toward the viewer only when it is almost underfoot.
    if (leadsAway < -0.35 && distance > 1.2) continue;
    const score = -0.5 * distance + 2 * leadsAway + (burrow === crab.home ? 1.5 : 0);
    if (score <= bestScore || !ground.hasClearWay(crab.x, crab.z, burrow.x, burrow.z)) continue;
    best = burrow;
    bestScore = score;
  }
  return best;
}
