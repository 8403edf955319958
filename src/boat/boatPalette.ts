/** Paint and metal of the whole boat, in sRGB. */
export const boatPalette = {
  gelcoat: 0xf1eee6,
  lining: 0xe9e6dc,
  deck: 0xe2ddcf,
  antifouling: 0x7a1d15,
  stainless: 0xd0d3d6,
} as const;
