/*
 * Builds a wheelbarrow and a pile of loose boards from boxes, beams and round parts. Both
 * functions push one frame at the given place and yaw, add their parts in its local coordinates,
 * with x pointing along the yaw, and pop it before returning. The wheelbarrow stands at the ground
 * height of its centre, the pile at the lowest ground around it.
 */
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import { type DebrisSite, minGroundAround, pickFrom } from '../builders/DebrisSite.ts';

const { galv, rubber } = propPalette;
const GREEN = hexColor(0x3f7f55);
const BOARD_PAINTS = [0x5dbcb0, 0xec8b76, 0xefe2c2, 0x8cc2e0, 0xf0cf7c].map(hexColor);

/** A rusty wheelbarrow, its wheel toward the yaw. */
export function addWheelbarrow(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  color?: Rgb,
) {
  const seed = rand();
  const rust = 0.4 + 0.4 * rand();
  const tray = {
    tint: color ?? (rand() < 0.5 ? galv : GREEN),
    data: hardData(seed, rust, 0.55, 0.55),
  };
  kit.pushAt(x, ground(x, z), z, yaw);
  kit.box('hard', 0, 0.42, 0, 0.62, 0.012, 0.46, tray);
  for (const side of [-1, 1]) {
    // The sign of side mirrors both the offset and the tilt, so the two walls lean opposite ways.
    kit.box('hard', 0.02, 0.55, 0.28 * side, 0.78, 0.26, 0.012, { ...tray, rx: 0.28 * side });
  }
  kit.box('hard', -0.33, 0.56, 0, 0.012, 0.28, 0.62, { ...tray, rz: 0.25 });
  kit.box('hard', 0.42, 0.53, 0, 0.012, 0.3, 0.62, { ...tray, rz: -0.7 });
  for (const side of [-1, 1]) {
    // Handles use seed - 1 and seed + 1, legs seed - 2 and seed + 2, which gives the four pieces
    // different seeds.
    const handle = { data: woodData(seed + side, 0.8) };
    kit.beam('wood', [0.55, 0.28, 0.12 * side], [-1, 0.5, 0.27 * side], 0.045, 0.045, handle);
    const leg = { data: woodData(seed + 2 * side, 0.8) };
    kit.beam('wood', [-0.25, 0.36, 0.2 * side], [-0.3, 0, 0.22 * side], 0.04, 0.04, leg);
  }
  // A quarter turn stands the wheel upright. Its lowest point is 0.17 - 0.14 - 0.045 = -0.015,
  // just below the frame's ground.
  kit.torus('hard', 0.62, 0.17, 0, 0.14, 0.045, {
    rx: Math.PI / 2,
    radial: 6,
    tubular: 14,
    tint: rubber,
    data: hardData(seed, 0, 0, 0.85),
  });
  kit.cyl('hard', 0.62, 0.17, -0.05, 0.05, 0.05, 0.1, {
    rx: Math.PI / 2,
    segs: 8,
    capBot: true,
    tint: galv,
    data: hardData(seed, rust, 0.6, 0.5),
  });
  kit.pop();
}

interface LumberOptions {
  /** Boards, and their length; drawn if left out. */
  n?: number;
  len?: number;
}

/** Loose boards, two by two on two bearers; returns how high and how long the pile is. */
export function addLumberPile(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  { n, len }: LumberOptions = {},
): { height: number; length: number } {
  const base = minGroundAround(ground, x, z, 0.8);
  const count = n ?? 4 + Math.floor(5 * rand());
  const length = len ?? 2.2 + 1.2 * rand();
  kit.pushAt(x, base, z, yaw);
  for (const end of [-0.245, 0.245]) {
    kit.box('wood', end * length, 0.04, 0, 0.09, 0.09, 0.9, { grain: 2, data: woodData(rand(), 0.9) });
  }
  // Just clear of the bearers, whose tops are at 0.04 + 0.045 = 0.085.
  let height = 0.09;
  for (let board = 0; board < count; board++) {
    const width = 0.14 + 0.1 * rand();
    const thickness = 0.025 + 0.015 * rand();
    const across = (rand() - 0.5) * 0.5;
    const paint = rand() < 0.3 ? 0.2 + 0.3 * rand() : 0;
    const color = pickFrom(rand, BOARD_PAINTS);
    const along = (rand() - 0.5) * 0.3;
    const boardLength = length * (0.8 + 0.25 * rand());
    const ry = (rand() - 0.5) * 0.12;
    kit.box('wood', along, height + thickness / 2, across, boardLength, thickness, width, {
      ry,
      grain: 0,
      tint: paint ? color : undefined,
      data: woodData(rand(), 0.9, paint),
    });
    // Boards 0 and 1 share a layer, as do 2 and 3, so the height rises only after each odd index.
    if (board % 2) height += thickness;
  }
  kit.pop();
  // With an odd count the last board is not yet in the height; the extra 0.05 covers it, since a
  // drawn thickness stays below 0.04.
  return { height: height + 0.05, length };
}
