import type { Rgb } from '../../render/kit/propColors.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import type { DebrisSite } from '../builders/DebrisSite.ts';

interface PlankOptions {
  /** Height of what it lies on; the ground if left out. */
  y?: number;
  /** The share of its thickness that is buried. */
  sink?: number;
  /** How far its far end is propped up, in radians. */
  lift?: number;
  paint?: number;
  tint?: Rgb;
  weather?: number;
}

/** A washed-up board that follows the slope; returns the height of its middle. */
export function addPlank(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  [length, width, thickness]: readonly [length: number, width: number, thickness: number],
  { y, sink = 0.3, lift = 0, paint = 0, tint = [1.02, 1, 0.96], weather = 0.95 }: PlankOptions = {},
): number {
  const seed = rand();
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  const along = 0.4 * length;
  const across = 0.4 * width;
  const behind = ground(x - along * cos, z + along * sin);
  const ahead = ground(x + along * cos, z - along * sin);
  const left = ground(x - across * sin, z - across * cos);
  const right = ground(x + across * sin, z + across * cos);
  const centre = (y ?? (behind + ahead) / 2) + thickness / 2 - thickness * sink;
  kit.box('wood', x, centre, z, length, thickness, width, {
    ry: yaw,
    rz: Math.atan2(ahead - behind, 2 * along) + lift,
    rx: -Math.atan2(right - left, 2 * across),
    grain: 0,
    tint,
    data: woodData(seed, weather, paint),
  });
  return centre;
}
