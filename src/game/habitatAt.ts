import { WorldLayout } from '../terrain/WorldLayout.ts';
import { type HabitatProfile, habitatWeights } from './habitat.ts';

/** What lives at a point of the sea, by its depth and the way to reef and pier. */
export function habitatAtPoint(x: number, z: number, depth: number): HabitatProfile {
  const { reef, pier } = WorldLayout;
  const reefDist = Math.hypot(x - reef.center.x, z - reef.center.z) - reef.radius;
  const toBox = (halfWidth: number, zStart: number) => {
    const aside = Math.max(0, Math.abs(x - pier.x) - halfWidth);
    const along = Math.max(0, zStart - z, z - pier.zEnd);
    return Math.hypot(aside, along);
  };
  const pierDist = Math.min(
    toBox(pier.width / 2, pier.zStart),
    toBox(pier.headWidth / 2, pier.zEnd - pier.headDepth),
  );
  return habitatWeights({ depth, reefDist, pierDist });
}
