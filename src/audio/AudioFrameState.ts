import type { Vector3 } from 'three';

/** What the soundscape hears of a frame. Its vectors are the game's own: to be read, not kept. */
export interface AudioFrameState {
  listener: { position: Vector3; forward: Vector3; up: Vector3 };
  /** 0 in the air, 1 under water. */
  underwater: number;
  depthBelowSurface: number;
  /** 0 to 1. */
  surfIntensity: number;
  distanceToShore: number;
  /** Negative on land, positive at sea. */
  coastDistance: number;
  windSpeed: number;
  daylight: number;
  /** Of the day, in place of the settings' clock. */
  hour?: number;
  nearPier: boolean;
  boat: { active: boolean; rpm: number; speed: number; position: Vector3; listenerInside: boolean };
}
