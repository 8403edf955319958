import { Vector2, Vector3 } from 'three';

/** Texels per side of every full-resolution terrain grid; one texel is one metre. */
export const TERRAIN_RES = 2048;

/** Where everything stands. Metres and radians, y up, mean sea level at 0; ground heights come from the terrain. */
export const WorldLayout = {
  terrainSize: 2048,
  terrainRes: TERRAIN_RES,
  beach: { xMin: -150, xMax: 170 },
  pier: { x: 55, zStart: -64, zEnd: 40, deckHeight: 2.3, width: 2.6, headWidth: 14, headDepth: 7 },
  boatDock: { position: new Vector3(64.5, 0, 36.5), heading: 0 },
  village: { center: new Vector3(40, 0, -118), radius: 95 },
  reef: { center: new Vector3(-78, 0, 58), radius: 58 },
  spawn: { position: new Vector3(18, 0, -60), yaw: Math.PI },
  /** Straight ahead lies the gate of the pier. */
  start: { position: new Vector3(53.6, 0, -77), yaw: Math.PI + 0.045 },
  /** Direction (x, z) in which the swell travels, towards the island. */
  swellDir: new Vector2(-0.12, -1).normalize(),
} as const;
