import type { HexPalette } from '../../terrain/wgslPalette.ts';

/** sRGB colours that all items share, beside their own two. */
export const reefPalette = {
  turfDark: 0x5e5234,
  turfLight: 0x725c46,
  rockTurfDark: 0x6a5c44,
  rockTurfLight: 0x86744e,
  sediment: 0xa89e88,
  crustTan: 0xa89048,
  crustBrown: 0x8a6a48,
  crustOlive: 0x7a7c4a,
  spongeOrange: 0xc0662c,
  spongeRed: 0xa83a30,
  spongePurple: 0x7a3a82,
  spongeYellow: 0xc8a02c,
  recruitTan: 0xa89648,
  recruitRose: 0xb07a50,
  bleached: 0xd4ccbc,
  bleachedDark: 0xb9ad98,
  bladder: 0xa87a30,
  agedGrass: 0x8a7c48,
} satisfies HexPalette;
