/*
 * Holds the debris colours as three tables of named triples, for stones, for other natural things
 * and for grit. The stone and nature tables are written into shader code as constants with the
 * prefixes STONE_ and NATURE_, so renaming a key also concerns the WGSL that reads it.
 */
import type { Palette } from '../../terrain/wgslPalette.ts';

/**
 * Here satisfies checks the table against Palette without widening it, so the exact keys stay
 * known to the type checker.
 */
export const stonePalette = {
  basalt: [0.15, 0.145, 0.14],
  grey: [0.4, 0.38, 0.35],
  limestone: [0.76, 0.72, 0.63],
  ochre: [0.55, 0.4, 0.28],
  quartz: [0.7, 0.68, 0.62],
  lichenOrange: [0.72, 0.52, 0.2],
  lichenPale: [0.62, 0.64, 0.55],
} as const satisfies Palette;

export const naturePalette = {
  sand: [0.78, 0.7, 0.56],
  // Coconuts
  huskGreen: [0.4, 0.42, 0.12],
  huskBrown: [0.37, 0.23, 0.11],
  huskGrey: [0.36, 0.32, 0.27],
  huskInside: [0.52, 0.37, 0.21],
  // Seaweed
  weedGold: [0.46, 0.3, 0.08],
  weedOlive: [0.26, 0.22, 0.08],
  weedBrown: [0.12, 0.08, 0.04],
  weedBlack: [0.075, 0.06, 0.045],
  weedTips: [0.42, 0.38, 0.29],
  weedBladder: [0.62, 0.5, 0.16],
  // Shells
  shellWhite: [0.92, 0.9, 0.84],
  shellCream: [0.9, 0.8, 0.62],
  shellPink: [0.9, 0.64, 0.6],
  shellOrange: [0.8, 0.52, 0.3],
  bandGrey: [0.35, 0.3, 0.32],
  bandBrown: [0.5, 0.32, 0.2],
  // Coral
  coralGrey: [0.5, 0.48, 0.42],
  coralWhite: [0.88, 0.86, 0.8],
  coralAlgae: [0.4, 0.42, 0.3],
  // Driftwood
  woodGrey: [0.63, 0.61, 0.57],
  woodSilver: [0.83, 0.81, 0.77],
  woodWarm: [0.66, 0.57, 0.46],
  // Fronds
  frondOlive: [0.44, 0.42, 0.17],
  frondStraw: [0.6, 0.5, 0.3],
  frondBrown: [0.33, 0.24, 0.15],
  frondGrey: [0.46, 0.42, 0.36],
} as const satisfies Palette;

/**
 * Its sand is the same triple as in naturePalette; change both if they are to go on matching.
 */
export const gritPalette = {
  white: [0.94, 0.92, 0.88],
  cream: [0.86, 0.74, 0.56],
  pink: [0.9, 0.6, 0.56],
  brown: [0.58, 0.4, 0.28],
  violet: [0.36, 0.33, 0.4],
  glassGreen: [0.42, 0.62, 0.45],
  glassBrown: [0.52, 0.34, 0.18],
  glassWhite: [0.8, 0.84, 0.82],
  pumice: [0.66, 0.64, 0.6],
  earth: [0.38, 0.31, 0.23],
  sand: [0.78, 0.7, 0.56],
} as const satisfies Palette;
