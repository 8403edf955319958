/** What a vertex of a bird belongs to, and so what moves and paints it. */
export const BirdPart = {
  BODY: 0,
  NECK: 1,
  HEAD: 2,
  BILL: 3,
  TAIL: 4,
  UPPER_ARM: 5,
  FOREARM: 6,
  HAND: 7,
  LEG: 8,
} as const;

export type BirdPart = (typeof BirdPart)[keyof typeof BirdPart];
