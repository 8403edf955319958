/** How finely each level of detail is built, from the nearest to the farthest. */
export const fishDetail = [
  {
    stations: 34,
    firstStation: 0.006,
    around: 26,
    ringAtMouth: true,
    notches: true,
    median: { rays: 40, steps: 3 },
    tail: { rays: 40, steps: 3 },
    paired: { rays: 24, steps: 2 },
    eyes: { around: 18, rings: 5 },
  },
  {
    stations: 16,
    firstStation: 0.014,
    around: 14,
    ringAtMouth: true,
    notches: true,
    median: { rays: 7, steps: 1 },
    tail: { rays: 9, steps: 1 },
    paired: { rays: 5, steps: 1 },
    eyes: { around: 10, rings: 2 },
  },
  {
    stations: 7,
    firstStation: 0.03,
    around: 7,
    ringAtMouth: false,
    notches: false,
    median: { rays: 3, steps: 1 },
    tail: { rays: 5, steps: 1 },
    paired: { rays: 3, steps: 1 },
    eyes: { around: 10, rings: 2 },
  },
  {
    stations: 4,
    firstStation: 0.05,
    around: 5,
    ringAtMouth: false,
    notches: false,
    median: { rays: 2, steps: 1 },
    tail: { rays: 3, steps: 1 },
    paired: { rays: 2, steps: 1 },
    eyes: { around: 10, rings: 2 },
  },
] as const;

export type FishLod = 0 | 1 | 2 | 3;

export interface FishBuildOptions {
  lod?: FishLod;
  pose?: 'swim' | 'dead';
  /** Builds a mouth that opens. */
  mouth?: boolean;
  fins?: boolean;
  /** Domes over the painted eyes. */
  eyes?: boolean;
  /** A piece of the fish; where it was cut off, its flesh shows. */
  u0?: number;
  u1?: number;
}
