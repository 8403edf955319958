import type { HexPalette } from '../../terrain/wgslPalette.ts';

/** Leaves and bark of trees and shrubs, near and far. */
export const canopyPalette = {
  dark: 0x283a1b,
  darkPale: 0x364a23,
  bronze: 0x5e4a2e,
  medium: 0x34491f,
  mediumPale: 0x485c27,
  yellowish: 0x4f5a27,
  yellowishPale: 0x646a31,
  bluish: 0x2a3b2a,
  bluishPale: 0x3a4a36,
  seaGrape: 0x3f5522,
  seaGrapePale: 0x52662a,
  croton: 0x2c421e,
  crotonPale: 0x44561f,
  hibiscus: 0x34521c,
  hibiscusPale: 0x466624,
  dry: 0x5c5234,
  dryPale: 0x6e5a3a,
  flower: 0x8a4a2c,
  // Single leaves
  leafRed: 0x7a3a22,
  leafYellow: 0x9a8a30,
  hibiscusFlower: 0xb3261e,
  treeRed: 0x7e3e22,
  treeYellow: 0x8a7a3a,
  // Bark
  barkDark: 0x302a22,
  bark: 0x5c5549,
  barkLichen: 0x7b7b6a,
  moss: 0x2c3a18,
  mossPale: 0x44552a,
  limbDark: 0x1c1a13,
  limb: 0x2e2b20,
} as const satisfies HexPalette;
