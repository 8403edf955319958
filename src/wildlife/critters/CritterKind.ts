/** The kinds of small animals on the sand, in the order of their shapes, limbs and colours on the GPU. */
export const CritterKind = { GHOST: 0, HERMIT: 1, BURROW: 2 } as const;

export type CritterKind = (typeof CritterKind)[keyof typeof CritterKind];
