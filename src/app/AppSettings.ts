/** What the player can change while the game runs; nothing stores it. */
export interface AppSettings {
  /** Hours, in [0, 24). */
  timeOfDay: number;
  /** Degrees by which the sun's path is turned about the vertical axis. */
  sunAzimuth: number;
  /** Game hours per second; 0 stops the clock. */
  timeSpeed: number;
  exposure: number;
  /** Share of the window's resolution in which the world is drawn, 0.5 to 1. */
  renderScale: number;
}

export function createAppSettings(): AppSettings {
  return { timeOfDay: 16.2, sunAzimuth: 0, timeSpeed: 0, exposure: 0.55, renderScale: 1 };
}
