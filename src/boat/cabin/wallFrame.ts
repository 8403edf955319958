import type { Matrix4 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import type { HullLines } from '../HullLines.ts';
import { wallInnerX } from '../wheelhouse.ts';

/**
 * A place on the inner face of a wall, 1 for port and −1 for starboard. Parts fixed there stand with the wall,
 * which narrows forward and leans in; x still leads to port.
 */
export function wallFrame(lines: HullLines, side: number, z: number, y: number): Matrix4 {
  const x = wallInnerX(lines, side, z, y);
  const yaw = Math.atan(10 * (wallInnerX(lines, side, z + 0.1, y) - x));
  const lean = Math.atan(10 * (x - wallInnerX(lines, side, z, y + 0.1)));
  return composeMatrix(x, y, z, 0, yaw, lean);
}
