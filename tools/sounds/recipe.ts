import type { Chance } from './kit/Chance.ts';

/** One or two channels of samples. */
export type Channels = Float32Array[];

/** A sound whose end runs on into its beginning. */
export interface LoopRecipe {
  make(dice: Chance): Channels;
  /** Its loudness in LUFS. */
  lufs: number;
}

export interface Bounds {
  least: number;
  most: number;
}

/** Single sounds of one kind. */
export interface SpriteRecipe {
  make(dice: Chance, slice: number): Channels;
  slices: number;
  /** The loudness of each, or bounds within which each keeps its own. */
  lufs: readonly number[] | Bounds;
}
