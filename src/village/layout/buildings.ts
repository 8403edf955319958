import { hexColor } from '../../render/kit/propColors.ts';
import { trimPaints } from './paints.ts';

export const sheds = [
  { name: 'shed1', x: 21.5, z: -119.5, yaw: 0.1, wall: hexColor(0xb9c9b0), door: trimPaints.red },
  { name: 'shed2', x: 68, z: -124, yaw: -0.2, wall: hexColor(0xd8b8a0), door: trimPaints.teal, galv: true },
  { name: 'shed3', x: 89, z: -146, yaw: -0.3, wall: hexColor(0xa8c4d4), door: trimPaints.yellow },
  { name: 'shed4', x: 43.5, z: -155.5, yaw: 0, wall: hexColor(0xe8d8a8), door: trimPaints.blue },
] as const;

export const boathouse = { x: 92.5, z: -57.5, yaw: -0.08, wall: hexColor(0x8fb3a8), paint: 0.58 } as const;

/** The open place between the walk and the stall. */
export const plaza = { x: 41.5, z: -111, r: 6 } as const;

export const marketStall = { x: 40.2, z: -113.2, yaw: 0.05 } as const;

/** The main walk starts at the foot of the pier's steps, and goes on through these points. */
export const mainWalk = [
  [54.6, -72],
  [52.4, -82],
  [48.4, -92],
  [44.8, -100.5],
  [42.6, -107.2],
] as const;

export const sideWalks = [
  [
    [36.8, -110.6],
    [32, -109.3],
    [27.4, -107.6],
  ],
  [
    [46.8, -97.8],
    [53.5, -98.5],
    [61.7, -99.1],
  ],
] as const;
