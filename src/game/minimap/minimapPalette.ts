/**
 * Gives the map painter its base colours, which it blends by depth, height and ground; `satisfies`
 * checks each triple yet keeps the exact keys.
 */
export type Rgb = readonly [red: number, green: number, blue: number];

/** Bytes in sRGB. */
export const minimapPalette = {
  deep: [12, 44, 78],
  mid: [22, 104, 150],
  shallow: [62, 186, 190],
  foam: [186, 232, 226],
  grassSea: [34, 110, 108],
  rubble: [30, 84, 104],
  sand: [232, 216, 172],
  wet: [206, 190, 150],
  grass: [128, 160, 88],
  scrub: [88, 128, 64],
  forest: [52, 92, 50],
  rock: [132, 134, 126],
  path: [205, 182, 136],
  scarp: [176, 146, 104],
  pad: [196, 184, 162],
} as const satisfies Record<string, Rgb>;
