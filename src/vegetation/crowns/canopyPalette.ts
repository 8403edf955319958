import type { HexPalette } from '../../terrain/wgslPalette.ts';

/** Leaves and bark of trees and shrubs, near and far. */
export const canopyPalette = {
  dark: 0x425728,
  darkPale: 0x536a32,
  bronze: 0x6e5a36,
  medium: 0x4f662b,
  mediumPale: 0x627c34,
  yellowish: 0x60722e,
  yellowishPale: 0x76853c,
  bluish: 0x3f5837,
  bluishPale: 0x4f6a44,
  seaGrape: 0x566a2c,
  seaGrapePale: 0x6c7e38,
  croton: 0x42562a,
  crotonPale: 0x5c6c2c,
  hibiscus: 0x4c6628,
  hibiscusPale: 0x617e32,
  dry: 0x6e643e,
  dryPale: 0x867248,
  flower: 0x8a4a2c,
  // Single leaves
  leafRed: 0x7a3a22,
  leafYellow: 0x9a8a30,
  hibiscusFlower: 0xb3261e,
  treeRed: 0x7e3e22,
  treeYellow: 0x8a7a3a,
  // Bark
  barkDark: 0x4a4238,
  bark: 0x857a69,
  barkLichen: 0x9a9a86,
  moss: 0x43502a,
  mossPale: 0x66753f,
  limbDark: 0x2c2920,
  limb: 0x514b3c,
} as const satisfies HexPalette;
