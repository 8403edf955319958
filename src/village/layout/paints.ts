/*
 * Names the colours for walls, trim, roofs and curtains. Each is converted once, at load, and
 * users share the same value.
 */
import { hexColor } from '../../render/kit/propColors.ts';

/** The village's tins of paint. */
export const wallPaints = {
  turquoise: hexColor(0x5dbcb0),
  coral: hexColor(0xec8b76),
  cream: hexColor(0xefe2c2),
  sky: hexColor(0x8cc2e0),
  yellow: hexColor(0xf0cf7c),
  mint: hexColor(0xa9dcbf),
  pink: hexColor(0xf2b3aa),
  white: hexColor(0xf1ede2),
  lavender: hexColor(0xbdb3da),
  sea: hexColor(0x6aa6b8),
} as const;

/**
 * Shed doors and painted fences use these too.
 */
export const trimPaints = {
  white: hexColor(0xf3efe6),
  cream: hexColor(0xe9dfc6),
  navy: hexColor(0x2e4f73),
  teal: hexColor(0x2d7f7a),
  red: hexColor(0xa8463a),
  green: hexColor(0x4c7d4c),
  yellow: hexColor(0xe0b545),
  blue: hexColor(0x3f79ae),
} as const;

export const roofPaints = {
  red: hexColor(0xa64a35),
  green: hexColor(0x5f8a6a),
  blue: hexColor(0x4f7898),
  teal: hexColor(0x3f8a86),
  rust: hexColor(0x8a5a40),
  grey: hexColor(0x8c9296),
} as const;

/**
 * Order matters: the houses' test turns a colour's index into its name, and a seeded pick would
 * land on other colours.
 */
export const curtainColors = [
  hexColor(0xe8d6b0),
  hexColor(0xd98c7a),
  hexColor(0x9cc0d8),
  hexColor(0xf0e8d8),
  hexColor(0xc9d89a),
] as const;
