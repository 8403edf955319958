const { PI } = Math;

/** A place to look from. */
export interface View {
  /** Camera position. */
  p: readonly [x: number, y: number, z: number];
  /** 0 looks toward −z, and a positive yaw turns toward −x. */
  yaw: number;
  pitch: number;
  /** The hour that belongs to the view. */
  time?: number;
  /** Yaw and pitch away from the sun, for captures: they hold instead of `yaw` and `pitch`. */
  lookSun?: readonly [yaw: number, pitch: number];
}

/** The places from which we look at the game, again and again. */
export const VIEWS: Readonly<Record<string, View>> = {
  beach: { p: [15, 3, -58], yaw: PI, pitch: -0.08, time: 16.2 },
  surf: { p: [12, 1.7, -44], yaw: PI + 0.25, pitch: -0.02, time: 16.2 },
  surfSide: { p: [40, 2.2, -36], yaw: 0.62 * PI, pitch: -0.08, time: 10.5 },
  swash: { p: [10, 1.6, -49], yaw: PI + 0.1, pitch: -0.35, time: 16.2 },
  sunGlitter: { p: [0, 12, 120], yaw: 0.5 * PI, pitch: -0.1, time: 16.2 },
  deepBlue: { p: [0, 3, 200], yaw: -0.5 * PI, pitch: -0.06, time: 12.5 },
  aerial: { p: [60, 95, 140], yaw: 0.08 * PI, pitch: -0.55, time: 15 },
  shallowSeabed: { p: [8, 1.6, -30], yaw: PI, pitch: -0.75, time: 13 },
  underwater: { p: [-71.5, -2.1, 49], yaw: 0.8 * PI, pitch: 0.25, time: 13 },
  waterline: { p: [5, 0.02, -10], yaw: PI, pitch: 0, time: 14 },
  sunset: { p: [20, 2.5, -50], yaw: 1.35 * PI, pitch: 0.02, time: 18.35 },
  sunsetWest: { p: [20, 2.5, -50], yaw: 2.02, pitch: 0.03, time: 18.05 },
  pier: { p: [75, 4, -10], yaw: 1.15 * PI, pitch: -0.1, time: 15.5 },
  village: { p: [62, 7, -62], yaw: 0.34, pitch: -0.12, time: 15.5 },
  pierShallows: { p: [53.4, 3.92, 5], yaw: 1.2, pitch: -0.45, time: 9 },
  pierShallowsE: { p: [56.6, 3.92, 5], yaw: -1.2, pitch: -0.45, time: 16.5 },
  sunFlare: { p: [15, 3, -58], yaw: 0, pitch: 0, time: 11, lookSun: [0.18, -0.08] },
  swashFilm: { p: [10, 1.7, -44], yaw: 0, pitch: 0, time: 16.2, lookSun: [-0.5, -1] },
  swashFilmE: { p: [30, 1.7, -39], yaw: 0, pitch: 0, time: 16.2, lookSun: [-0.5, -0.9] },
  swashAbove: { p: [46.08, 23.35, -53.27], yaw: 1.87, pitch: -0.57, time: 16.2 },
  palms: { p: [-30, 3.2, -58], yaw: 0.42 * PI, pitch: -0.1, time: 9.5 },
  tHeadW: { p: [-150, 6, 40], yaw: 1.156, pitch: 0.02, time: 15 },
  tLowSun: { p: [60, 95, 140], yaw: 0.08 * PI, pitch: -0.35, time: 17.6 },
  tValley: { p: [35, 16, -175], yaw: 0.1, pitch: 0.12, time: 10 },
  tSummit: { p: [-60, 300, -470], yaw: 1.02 * PI, pitch: -0.35, time: 16 },
  tStacks: { p: [-240, 8, 300], yaw: 0.15, pitch: -0.05, time: 16.5 },
  tCove: { p: [-160, 2.2, -30], yaw: 1.35, pitch: -0.08, time: 10.5 },
  tMorning: { p: [18, 3, -60], yaw: 0.2, pitch: 0.05, time: 7.2 },
};

export function findView(name: string): View | undefined {
  return Object.hasOwn(VIEWS, name) ? VIEWS[name] : undefined;
}
