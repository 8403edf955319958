import type { MapPoint } from './shapeDistance.ts';

/** A point on a mountain crest; a missing width is 2.5 · height + 50. */
type RidgePoint = readonly [x: number, z: number, height: number, width?: number];

/** The crests of the mountain horseshoe: main ridge, west and east arm, spurs to the bay, spurs to the north. */
export const ridgeLines: readonly (readonly RidgePoint[])[] = [
  [
    [-480, -360, 40],
    [-380, -410, 110],
    [-250, -460, 150],
    [-120, -495, 178],
    [-35, -510, 215],
    [50, -495, 176],
    [150, -470, 168],
    [270, -430, 124],
    [400, -360, 60],
    [470, -320, 25],
  ],
  [
    [-250, -460, 140],
    [-262, -340, 100],
    [-272, -200, 66],
    [-278, -70, 48, 120],
    [-274, 60, 36, 100],
    [-264, 165, 20, 70],
  ],
  [
    [150, -470, 155],
    [240, -340, 108],
    [284, -190, 70],
    [294, -50, 50, 125],
    [294, 80, 36, 105],
    [290, 190, 18, 70],
  ],
  [
    [-35, -505, 195],
    [-15, -410, 138],
    [8, -330, 80, 180],
    [22, -275, 38, 110],
  ],
  [
    [-150, -485, 160],
    [-135, -370, 104],
    [-118, -280, 44, 120],
  ],
  [
    [105, -485, 162],
    [140, -370, 110],
    [162, -275, 42, 120],
  ],
  [
    [-110, -500, 170],
    [-160, -640, 110],
    [-200, -770, 38],
  ],
  [
    [50, -495, 168],
    [115, -630, 112],
    [165, -765, 38],
  ],
  [
    [-380, -410, 100],
    [-440, -560, 56],
  ],
  [
    [270, -430, 115],
    [390, -550, 52],
  ],
];

/** Rocky tops set on the main ridge. */
export const peakDomes = [
  { x: -42, z: -505, radius: 72, height: 62 },
  { x: 152, z: -466, radius: 46, height: 38 },
  { x: -238, z: -458, radius: 40, height: 26 },
] as const;

/** Rock towers in the sea off the two headlands. */
export const seaStacks = [
  { x: -272, z: 216, radius: 9, height: 17 },
  { x: -300, z: 196, radius: 6, height: 11 },
  { x: -244, z: 240, radius: 5.5, height: 8 },
  { x: -316, z: 152, radius: 7, height: 13 },
  { x: -286, z: 238, radius: 4, height: 6 },
  { x: 298, z: 252, radius: 10, height: 19 },
  { x: 262, z: 246, radius: 6, height: 10 },
  { x: 328, z: 228, radius: 7, height: 12 },
  { x: 322, z: 186, radius: 5, height: 9 },
  { x: 280, z: 272, radius: 4.5, height: 7 },
] as const;

/** A worn footpath with its half-width. */
export interface TerrainPath {
  readonly w: number;
  readonly pts: readonly MapPoint[];
}

/** Beach to the stall, village up the valley, pier to the village, along the beach to the west. */
export const terrainPaths: readonly TerrainPath[] = [
  {
    w: 1.1,
    pts: [
      [21, -56],
      [20, -68],
      [18.5, -80],
      [16.5, -92],
      [15.5, -100],
      [20, -102.5],
      [28, -104.5],
      [35.5, -108.5],
    ],
  },
  {
    w: 0.6,
    pts: [
      [42, -116.5],
      [45.5, -126],
      [48, -138],
      [49, -150],
      [49.5, -162],
      [47, -175],
      [41, -188],
      [36, -199],
      [31, -212],
      [33, -224],
      [26, -236],
      [20, -247],
      [24, -258],
      [16, -270],
      [11, -283],
      [15, -296],
      [8, -309],
      [4, -322],
    ],
  },
  {
    w: 0.9,
    pts: [
      [88, -62],
      [80, -72],
      [70, -80],
      [60, -86],
      [54.5, -90],
    ],
  },
  {
    w: 0.8,
    pts: [
      [18, -62],
      [5, -68],
      [-12, -73],
      [-30, -77],
      [-50, -80],
      [-72, -84],
    ],
  },
];
