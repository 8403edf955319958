import type { Palette } from './wgslPalette.ts';

/** Weathered volcanic rock, from the mountains to the boulders in the surf. */
export const rockPalette = {
  rockDark: [0.23, 0.22, 0.205],
  rockMid: [0.37, 0.35, 0.325],
  rockLight: [0.53, 0.5, 0.46],
  rockWarm: [0.49, 0.415, 0.335],
  lichenPale: [0.7, 0.7, 0.64],
  lichenOrange: [0.78, 0.5, 0.2],
  blackZone: [0.075, 0.075, 0.07],
  barnacle: [0.78, 0.76, 0.7],
  algae: [0.2, 0.27, 0.1],
  coralline: [0.62, 0.44, 0.46],
  moss: [0.19, 0.29, 0.08],
  mossDry: [0.3, 0.34, 0.14],
} as const satisfies Palette;

/** Grass from damp to dry, and the soil between its clumps. */
export const meadowPalette = {
  lush: [0.13, 0.2, 0.05],
  green: [0.25, 0.32, 0.1],
  olive: [0.36, 0.37, 0.14],
  yellow: [0.5, 0.46, 0.2],
  straw: [0.62, 0.54, 0.33],
  soil: [0.17, 0.13, 0.08],
} as const satisfies Palette;

/** What only the island's ground wears. */
export const groundPalette = {
  // Sea floor
  seaSandShallow: [0.84, 0.78, 0.64],
  seaSandDeep: [0.72, 0.7, 0.58],
  seagrassDark: [0.12, 0.16, 0.07],
  seagrassPale: [0.27, 0.29, 0.15],
  seagrassTips: [0.24, 0.2, 0.11],
  rubbleDark: [0.2, 0.19, 0.15],
  rubblePale: [0.36, 0.33, 0.26],
  algalTurf: [0.2, 0.24, 0.1],
  pinkCrust: [0.58, 0.38, 0.44],
  reefRubble: [0.56, 0.5, 0.44],
  reefCrust: [0.6, 0.43, 0.46],
  // Beach
  coralSand: [0.83, 0.75, 0.6],
  drySand: [0.9, 0.84, 0.72],
  coarseSand: [0.84, 0.72, 0.55],
  shellPale: [0.86, 0.82, 0.74],
  shellPink: [0.78, 0.64, 0.6],
  pebbleDark: [0.36, 0.33, 0.3],
  seaweed: [0.24, 0.18, 0.11],
  swashGrit: [0.9, 0.88, 0.84],
  foamLace: [0.88, 0.9, 0.9],
  // Bare rock and the scree round it
  humusDark: [0.31, 0.265, 0.2],
  humusGreen: [0.355, 0.355, 0.215],
  mossDeep: [0.29, 0.355, 0.16],
  mossPale: [0.38, 0.425, 0.21],
  screeDark: [0.285, 0.25, 0.2],
  screePale: [0.42, 0.38, 0.32],
  screeMoss: [0.255, 0.31, 0.14],
  // Meadow, forest, slides
  sandySoil: [0.64, 0.56, 0.44],
  litterDark: [0.24, 0.21, 0.165],
  litterPale: [0.395, 0.345, 0.25],
  forestFloor: [0.21, 0.245, 0.135],
  gullyFloor: [0.2, 0.175, 0.115],
  coverDark: [0.165, 0.22, 0.09],
  coverPale: [0.245, 0.315, 0.115],
  coverDry: [0.31, 0.33, 0.15],
  canopyGap: [0.155, 0.19, 0.095],
  canopyGreen: [0.235, 0.305, 0.125],
  canopyPale: [0.32, 0.38, 0.16],
  laterite: [0.37, 0.24, 0.165],
  lateritePale: [0.45, 0.33, 0.235],
  // Paths
  dirt: [0.38, 0.31, 0.23],
  dirtPale: [0.5, 0.43, 0.32],
  forestDirt: [0.3, 0.22, 0.15],
  pathGrit: [0.56, 0.53, 0.48],
  // Beach scarp
  scarpDark: [0.5, 0.42, 0.31],
  scarpPale: [0.68, 0.6, 0.46],
  buriedSoil: [0.26, 0.2, 0.14],
  liveRoot: [0.17, 0.12, 0.08],
  deadRoot: [0.8, 0.75, 0.66],
  topsoil: [0.2, 0.15, 0.1],
  slumpedSand: [0.63, 0.56, 0.44],
} as const satisfies Palette;
