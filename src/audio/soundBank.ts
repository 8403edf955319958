import { soundClips } from './soundClips.ts';

/** A bed that plays on and on. */
export interface LoopSound {
  file: string;
  loop: true;
  /** Loudness in LUFS; it sets the gain. */
  lufs: number;
}

/** Single sounds in one file; a play takes one slice. */
export interface SpriteSound {
  file: string;
  /** Start and duration in seconds. */
  slices: readonly (readonly [start: number, duration: number])[];
  /** Loudness of each slice in LUFS. */
  lufs: readonly number[];
}

type Clips = typeof soundClips;
export type SoundName = keyof Clips;
export type LoopName = { [N in SoundName]: Clips[N] extends LoopSound ? N : never }[SoundName];
export type SpriteName = Exclude<SoundName, LoopName>;

/** Every recording of the game. */
export const soundBank: Readonly<Record<LoopName, LoopSound> & Record<SpriteName, SpriteSound>> = soundClips;

/** Fetched as soon as there is sound at all: a sound that comes without warning would be silent the first time. */
export const preloadSounds = [
  'surf_crash',
  'surf_wash',
  'surf_backwash',
  'surf_far',
  'wind',
  'palms',
  'step_sand',
  'step_wetsand',
  'step_wood',
  'step_water',
  'step_grass',
  'step_rock',
  'splash',
  'swim',
  'gull',
  'tern',
  'coins',
] as const satisfies readonly SoundName[];

/** Fetched when the player takes the rod out. */
export const rodSounds = [
  'reel_wind',
  'reel_drag',
  'line_strain',
  'rod_swish',
  'bail_click',
  'line_out',
  'plop',
  'line_snap',
  'fish_splash',
  'fish_flop',
] as const satisfies readonly SoundName[];

/** Fetched while the whale is near. */
export const whaleEventSounds = [
  'whale_blow',
  'big_splash',
  'emerge',
] as const satisfies readonly SoundName[];

/** Slices of `bird_forest` that one singer draws from, so that it keeps its voice. */
export const birdSliceGroups = [
  [0, 1, 2, 3, 4, 5, 6],
  [7, 8, 9, 10, 11, 12],
] as const;
