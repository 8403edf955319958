import { Vector2, Vector3 } from 'three';
import { clamp, lerp } from '../math/numbers.ts';
import { houseSideX } from './deckShapes.ts';
import type { HullLines } from './HullLines.ts';

/** Measures of the wheelhouse (m), in the boat's frame. */
export const wheelhouseDims = {
  wallT: 0.045,
  /** Lower edge of the windshield. */
  wsBottomY: 1.48,
  roofUnderY: 2.31,
  /** The roof's ends: aft it hangs over the open back. */
  roofZ0: -0.95,
  roofZ1: 1.34,
  winBottom: 1.56,
  winTop: 2.12,
  /** The console: its aft face, the knee and the top of the sloped instrument face, and its top. */
  dash: { zFace: 0.98, yKnee: 1.08, zTop: 1.16, yTop: 1.4, zBack: 1.41, halfW: 1.1 },
  /** Where the helmsman stands and sits. */
  helmX: -0.55,
  seatZ: 0.22,
} as const;

const { wallT, wsBottomY, roofUnderY, roofZ0, roofZ1, winBottom, winTop, dash } = wheelhouseDims;

/** The windshield leans aft by 25 cm over 76 cm of height. */
export function windshieldZ(lines: HullLines, y: number): number {
  return lines.houseFront - ((y - wsBottomY) * 0.25) / 0.76;
}

/** Outer face of the wall, which leans in above the rail. */
export function houseWallX(lines: HullLines, z: number, y: number): number {
  return houseSideX(lines, z) - Math.max(0, y - 1.15) * 0.04;
}

/** Inner face of the wall on a side, 1 for port and −1 for starboard. */
export function wallInnerX(lines: HullLines, side: number, z: number, y: number): number {
  return side * (houseWallX(lines, z, y) - wallT);
}

const ROOF_CROWN = 2.41;

/** Top of the crowned roof. */
export function roofTopY(x: number): number {
  return ROOF_CROWN - 0.035 * (x / 1.35) ** 2;
}

/** Radius of the roof's corners, seen from above. */
const ROOF_CORNER = 0.22;

/** Edge of the roof, 9 cm outside of the wall. */
export function roofEdgeX(lines: HullLines, z: number): number {
  const edge = houseWallX(lines, clamp(z, lines.houseBack, 1.18), roofUnderY) + 0.09;
  const fromEnd = Math.min(z - roofZ0, roofZ1 - z);
  if (fromEnd >= ROOF_CORNER) return edge;
  return edge - ROOF_CORNER + Math.sqrt(ROOF_CORNER ** 2 - (ROOF_CORNER - fromEnd) ** 2);
}

/** The windows of either wall as (z, y); the forward one follows the slope of the windshield. */
export function sideWindows(lines: HullLines): Vector2[][] {
  const front = (y: number) => windshieldZ(lines, y) - 0.1;
  return [
    [
      [0.3, winBottom],
      [0.78, winBottom],
      [0.78, winTop],
      [0.3, winTop],
    ],
    [
      [0.84, winBottom],
      [front(winBottom), winBottom],
      [front(winTop), winTop],
      [0.84, winTop],
    ],
  ].map(corners => corners.map(([z, y]) => new Vector2(z, y)));
}

const rise = dash.yTop - dash.yKnee;
const run = dash.zTop - dash.zFace;
const slope = Math.hypot(rise, run);

/** The sloped face of the console that carries the instruments. */
export const dashFace = {
  /** Up the slope. */
  along: new Vector3(0, rise / slope, run / slope),
  /** Up and aft, toward the helmsman. */
  normal: new Vector3(0, run / slope, -rise / slope),
  length: slope,
  /** By which the slope leans forward. */
  angle: Math.atan2(run, rise),
  /** The point at x and at a share of the slope. */
  at: (x: number, share: number) =>
    new Vector3(x, lerp(dash.yKnee, dash.yTop, share), lerp(dash.zFace, dash.zTop, share)),
} as const;
