import { waveHash } from '../shore/waves/waveHash.ts';

// What the sounds repeat of the surf's shaders (`shoreWaves.wgsl`), without the small ripples along the crests. It
// must change with them: a wave has to be heard when it is seen to break.

/** How far a crest runs ahead of the others here; in periods. */
export function crestWobble(along: number): number {
  return 0.07 * Math.sin(0.029 * along + 0.7) + 0.035 * Math.sin(0.083 * along + 2.1);
}

/** The surf's own handles, which the settings move. */
export interface SurfSize {
  readonly amplitude: { readonly value: number };
  readonly variation: { readonly value: number };
}

/** Amplitude (m) of wave `m` at a place along its crest: sets of seven, and no two waves alike. */
export function waveAmplitude(
  { amplitude, variation }: SurfSize,
  m: number,
  along: number,
  random = waveHash(m),
): number {
  const set = 0.6 * Math.abs(Math.sin((m * Math.PI) / 7)) + 0.55;
  const warp = 1.6 * Math.sin(0.016 * along + 0.9 * m);
  const long = Math.sin(0.062 * along + 1.7 * m + warp);
  const short = Math.sin(0.13 * along + 4.1 * m + 1.3 - 0.7 * warp);
  const varied = 1 + variation.value * (random - 0.5 + 0.7 * (0.6 * long + 0.4 * short));
  return Math.max(0.02, amplitude.value * set * varied);
}
