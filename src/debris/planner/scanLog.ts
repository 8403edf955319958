import { scanAssets } from '../scanned/scanAssets.ts';
import type { DebrisScatter } from './DebrisScatter.ts';

/** A log as it has come to lie. */
export interface LaidLog {
  /** Height of its middle. */
  y: number;
  radius: number;
  length: number;
}

/** Marks the colliders of logs, which go if their models can't be loaded. */
export const LOG_TAG = 'log';

/** Where the room of a log is tested and claimed, in its lengths. */
const AXIS = [-0.5, -0.25, 0, 0.25, 0.5] as const;

/** Lays a model of driftwood along the ground, sunk in by a share of its thickness. */
export function scanLog(
  scatter: DebrisScatter,
  asset: number,
  x: number,
  z: number,
  yaw: number,
  [sx, sy]: readonly [length: number, thickness: number],
  sink: number,
): LaidLog {
  const { rand } = scatter;
  const [fullLength, fullHeight] = scanAssets[asset].size;
  const length = fullLength * sx;
  const thickness = fullHeight * sy;
  const dx = 0.3 * length * Math.cos(yaw);
  const dz = -0.3 * length * Math.sin(yaw);
  const behind = scatter.lowestAround(x - dx, z - dz, 0.4 * thickness);
  const ahead = scatter.lowestAround(x + dx, z + dz, 0.4 * thickness);
  const y = Math.min((behind + ahead) / 2, scatter.ground(x, z) + 0.05) + thickness * (0.5 - sink);
  const roll = (rand() - 0.5) * 0.6 + (rand() < 0.3 ? Math.PI : 0);
  const sz = sy * (0.9 + 0.2 * rand());
  scatter.scanned.push({
    asset,
    x,
    y,
    z,
    yaw,
    pitch: Math.atan2(ahead - behind, 0.6 * length),
    roll,
    sx,
    sy,
    sz,
    rnd: rand(),
  });
  return { y, radius: thickness / 2, length };
}

/** Whether a log finds room; `margin` is what it keeps from others. */
export function isLogClear(
  scatter: DebrisScatter,
  x: number,
  z: number,
  yaw: number,
  length: number,
  radius: number,
  margin: number,
): boolean {
  return AXIS.every(share => {
    const px = x + share * length * Math.cos(yaw);
    const pz = z - share * length * Math.sin(yaw);
    return (
      scatter.obstacles.dist(px, pz) >= radius &&
      scatter.pathDistance(px, pz) >= radius + 0.3 &&
      scatter.taken.free(px, pz, radius + (share === 0 ? margin : 0.3 * margin))
    );
  });
}

export function takeLog(
  scatter: DebrisScatter,
  x: number,
  z: number,
  yaw: number,
  length: number,
  radius: number,
) {
  for (const share of AXIS) {
    scatter.take(x + share * length * Math.cos(yaw), z - share * length * Math.sin(yaw), radius);
  }
}

export function blockLog(scatter: DebrisScatter, x: number, z: number, yaw: number, log: LaidLog) {
  const bottom = scatter.ground(x, z) - 0.1;
  const top = log.y + log.radius;
  const half = [log.length / 2, (top - bottom) / 2, 0.95 * log.radius] as const;
  scatter.block(x, (top + bottom) / 2, z, half, yaw, LOG_TAG);
}
