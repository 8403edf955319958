import { type Matrix4, Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, spherePart } from '../../render/parts/partShapes.ts';
import type { BoatBuilder, BoatParts } from '../boatParts.ts';
import { quadPart } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';

/** Along the boat, across it, and upward (m). */
export const trapSize = { length: 0.95, width: 0.55, height: 0.37 } as const;

const YELLOW = 0xd8b21c;

/** The traps on the after deck; those of tier 1 stand on others. */
export const trapStack = [
  { x: 0.66, tier: 0, z: -3.25, yaw: 0.02, color: YELLOW },
  { x: 0.66, tier: 1, z: -3.23, yaw: -0.03, color: 0x2f7a3c },
  { x: 0.64, tier: 0, z: -2.2, yaw: -0.04, color: YELLOW },
  { x: -0.68, tier: 0, z: -3.25, yaw: 0.03, color: 0x1f2326 },
] as const;

/** Height of a trap's floor above the deck. */
export function trapFloor(tier: number): number {
  return 0.03 + tier * (trapSize.height + 0.035);
}

type Corner = readonly [x: number, y: number, z: number];

/** Adds a flat panel with its width and height, by which the material frames it. */
function addPanel(
  parts: BoatParts,
  corners: readonly Corner[],
  [w, h]: readonly [number, number],
  look: { color: number; pattern: number; matrix: Matrix4 },
) {
  const places = corners.map(corner => new Vector3(...corner));
  const normal = places[1].clone().sub(places[0]).cross(places[2].clone().sub(places[0]));
  parts.add('trap', quadPart(places, [0, 0, w, 0, w, h, 0, h], normal), { rough: w, metal: h, ...look });
}

/** Wire lobster traps, stacked for the next haul. */
export const buildTrapStack: BoatBuilder = (parts, { deckY }) => {
  for (const { x, tier, z, yaw, color } of trapStack) {
    const trap = composeMatrix(x, deckY + trapFloor(tier), z, 0, yaw, 0);
    addWalls(parts, trap, color);
    addFunnels(parts, trap);
    addFittings(parts, trap);
  }
};

function addWalls(parts: BoatParts, matrix: Matrix4, color: number) {
  const { length, width, height } = trapSize;
  const x = width / 2;
  const z = length / 2;
  const look = { color, pattern: PATTERN.trap.wire, matrix };
  // Both ends, and the wall between kitchen and parlour.
  for (const at of [-z, z, 0.08]) {
    const wall: Corner[] = [
      [-x, 0, at],
      [x, 0, at],
      [x, height, at],
      [-x, height, at],
    ];
    addPanel(parts, wall, [width, height], look);
  }
  for (const at of [-x, x]) {
    const side: Corner[] = [
      [at, 0, -z],
      [at, 0, z],
      [at, height, z],
      [at, height, -z],
    ];
    addPanel(parts, side, [length, height], look);
  }
  for (const at of [0, height]) {
    const lid: Corner[] = [
      [-x, at, -z],
      [x, at, -z],
      [x, at, z],
      [-x, at, z],
    ];
    addPanel(parts, lid, [width, length], look);
  }
}

/** Net funnels that lead in from both sides. */
function addFunnels(parts: BoatParts, matrix: Matrix4) {
  const middle = trapSize.height / 2;
  const opening = (x: number, reach: number, from: number, to: number): Corner[] => [
    [x, middle - reach, from],
    [x, middle - reach, to],
    [x, middle + reach, to],
    [x, middle + reach, from],
  ];
  const distance = (a: Corner, b: Corner) => Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);
  for (const side of [-1, 1]) {
    const mouth = opening((side * trapSize.width) / 2, 0.12, -0.35, -0.05);
    const throat = opening(side * 0.07, 0.045, -0.26, -0.14);
    mouth.forEach((corner, k) => {
      const next = (k + 1) % 4;
      const size = [distance(corner, mouth[next]), distance(corner, throat[k])] as const;
      addPanel(parts, [corner, mouth[next], throat[next], throat[k]], size, {
        color: 0x264f6e,
        pattern: PATTERN.trap.net,
        matrix,
      });
    });
  }
}

/** Runners under the trap, bricks that hold it on the ground, and the bait bag under its lid. */
function addFittings(parts: BoatParts, trap: Matrix4) {
  const at = (x: number, y: number, z: number) => trap.clone().multiply(composeMatrix(x, y, z));
  for (const x of [-0.2, 0, 0.2]) {
    const runner = boxPart(0.05, 0.04, trapSize.length + 0.02);
    parts.add('wood', runner, { color: 0x9a9a92, rough: 0.8, matrix: at(x, -0.016, 0) });
  }
  for (const z of [-0.3, 0.3]) {
    const brick = boxPart(0.2, 0.06, 0.09);
    parts.add('fittings', brick, { color: 0x8e3a26, rough: 0.9, matrix: at(0.05, 0.03, z) });
  }
  const bag = spherePart(0.06, 8, 6).scale(1, 1.3, 1);
  parts.add('fittings', bag, { color: 0xb3261e, rough: 0.8, matrix: at(0, trapSize.height - 0.075, -0.2) });
}
