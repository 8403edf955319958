/** Length, height and width in metres of a model that lies along x, its origin in the middle. */
export interface ScanAsset {
  readonly file: string;
  readonly size: readonly [x: number, y: number, z: number];
}

/** The pieces of which the sea leaves whole models; a placement names one by its place in `scanAssets`. */
export const ScanAssetId = { TRUNK: 0, BRANCH_A: 1, BRANCH_B: 2, SHELL: 3 } as const;

export const scanAssets: readonly ScanAsset[] = [
  { file: 'driftwood_trunk', size: [1.994, 0.306, 0.268] },
  { file: 'driftwood_branch_b', size: [0.526, 0.287, 0.201] },
  { file: 'driftwood_branch_a', size: [0.439, 0.255, 0.227] },
  { file: 'conch', size: [0.139, 0.047, 0.075] },
];

/** One model on the ground. */
export interface ScanPlacement {
  /** Its place in `scanAssets`. */
  asset: number;
  x: number;
  y: number;
  z: number;
  yaw: number;
  /** Lets its length follow the slope. */
  pitch: number;
  /** Turns it about its length. */
  roll: number;
  /** Scales of length, height and width. */
  sx: number;
  sy: number;
  sz: number;
  /** 0 to 1: what makes it differ from its neighbours. */
  rnd: number;
}
