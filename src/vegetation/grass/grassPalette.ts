import type { HexPalette } from '../../terrain/wgslPalette.ts';

/** What grows among the meadow's grass; the meadow itself has the ground's colours. */
export const grassPalette = {
  duneFoot: 0x5d6232,
  duneFootPale: 0x7f8a40,
  duneTip: 0xb8ab6c,
  duneTipGreen: 0x9aa452,
  oatStalk: 0x9c9a62,
  oatStalkTip: 0xc2b27a,
  oatHead: 0xc9b27a,
  oatHeadBrown: 0xa8905a,
  creeper: 0x2e5219,
  creeperPale: 0x4a7328,
  creeperHeart: 0x7a8f4a,
  flowerRim: 0xb8479c,
  flowerHeart: 0xf2e8ee,
} as const satisfies HexPalette;
