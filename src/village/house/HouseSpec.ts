import type { Rgb } from '../../render/kit/propColors.ts';

/** Which side of the house an extra stands on: −1 or +1 along the front wall, 0 for none. */
export type Side = -1 | 0 | 1;

/** What makes one house of the village. Lengths in metres, angles in radians, colours linear. */
export interface HouseSpec {
  name: string;
  /** The middle of the body; its front looks to +z before the turn by `yaw`. */
  x: number;
  z: number;
  yaw: number;
  w: number;
  d: number;
  stories?: 1 | 2;
  storyH?: number;
  /** Stilt houses say how high they stand; others follow the ground, `clearance` above its highest point. */
  floorY?: number;
  clearance?: number;
  foundation?: 'posts' | 'stone' | 'stilts';
  plaster?: Rgb;
  /** 0 bare dressed stone, 1 lime plaster over stone. */
  stoneStyle?: 0 | 1;
  /** The boards around the floor stay unpainted. */
  rimRaw?: boolean;

  wall: Rgb;
  trim: Rgb;
  accent: Rgb;
  curtain?: Rgb;
  /** 1 lap siding, 2 board and batten. */
  siding?: 1 | 2;
  paint?: number;
  weather?: number;

  shutters?: 'louver' | 'board' | 'bahama' | 'none';
  doorGlass?: boolean;
  litChance?: number;
  closedChance?: number;
  /** Back and sides keep one window a storey. */
  fewWindows?: boolean;
  winW?: number;
  winH?: number;
  doorX?: number;

  /** `gable` has its ridge along the front, `gableFront` shows its gable there. */
  roof?: 'gable' | 'gableFront' | 'hip';
  roofMat?: 'metal' | 'thatch';
  pitch?: number;
  /** Overhang at the eaves, and beyond a gable. */
  ovE?: number;
  ovR?: number;
  roofColor?: Rgb;
  rust?: number;
  galv?: boolean;
  thatchAge?: number;
  noVent?: boolean;

  porch?: PorchSpec;
  porchPaint?: Rgb;
  porchPitch?: number;
  /** The colour of a net hung over the rail. */
  railNet?: Rgb;
  porchBench?: boolean;
  lantern?: boolean;

  annex?: AnnexSpec;
  stovepipe?: boolean;
  chimney?: Side;
  antenna?: boolean;
  gutter?: boolean;
  buoys?: Side;
  tank?: Side;
  /** +1 puts the pile on the −x side. */
  woodpile?: Side;
}

export interface PorchSpec {
  depth: number;
  width?: number;
  /** How far along x the porch's middle lies from the house's. */
  offset?: number;
  stairX?: number;
  rail?: 'balusters' | 'x';
}

/** A lean-to behind the house. */
export interface AnnexSpec {
  w?: number;
  d?: number;
  x?: number;
  wall?: Rgb;
}
