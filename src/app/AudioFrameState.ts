/*
 * Gathers from the app what sound depends on in one frame: the camera as listener, water, shore,
 * wind, daylight, pier and boat. Parts of the world that don't exist yet count as zero, false or
 * the origin, so a complete state comes out at any stage of building.
 */
import { Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { clamp } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { App } from './App.ts';

/** What the soundscape hears of a frame. Its vectors are the game's own: to be read, not kept. */
export interface AudioFrameState {
  listener: { position: Vector3; forward: Vector3; up: Vector3 };
  underwater: 0 | 1;
  /**
   * Zero above the water, never negative.
   */
  depthBelowSurface: number;
  /** 0 to 1. */
  surfIntensity: number;
  /**
   * The size of coastDistance without its sign.
   */
  distanceToShore: number;
  /** Negative on land, positive at sea. */
  coastDistance: number;
  windSpeed: number;
  /**
   * 1 by day, 0 at full night.
   */
  daylight: number;
  nearPier: boolean;
  boat: { active: boolean; rpm: number; speed: number; position: Vector3; listenerInside: boolean };
}

/** Surf of this amplitude (m) is as loud as it gets. */
const LOUD_SURF = 0.6;
/**
 * Shared by every state without a boat, so writing to it would shift them all.
 */
const NOWHERE = new Vector3();
/**
 * Filled anew by each call, which overwrites the directions in the state returned before.
 */
const forward = new Vector3();
const up = new Vector3();

export function audioFrameState(app: App): AudioFrameState {
  const { camera, boatCtl, player } = app;
  const { position } = camera;
  const coastDistance = app.terrainData?.coastDistance(position.x, position.z).d ?? 0;
  // Water at 0.5 and a camera at -3 give 3.5; a height not yet measured counts as 0.
  const depth = (app.cameraWaterHeight ?? 0) - position.y;
  const { pier } = WorldLayout;
  return {
    listener: {
      position,
      forward: camera.getWorldDirection(forward),
      up: up.set(0, 1, 0).applyQuaternion(camera.quaternion),
    },
    underwater: depth > 0 ? 1 : 0,
    depthBelowSurface: Math.max(0, depth),
    surfIntensity: clamp((app.shore?.amplitude.value ?? 0) / LOUD_SURF, 0, 1),
    distanceToShore: Math.abs(coastDistance),
    coastDistance,
    windSpeed: sharedUniforms.windSpeed.value,
    daylight: 1 - sharedUniforms.night.value,
    nearPier:
      Math.abs(position.x - pier.x) < 12 && position.z > pier.zStart - 5 && position.z < pier.zEnd + 8,
    boat: {
      active: boatCtl?.driven ?? false,
      rpm: boatCtl?.rpm ?? 0,
      speed: boatCtl?.velocity.length() ?? 0,
      position: app.boat?.group.position ?? NOWHERE,
      listenerInside: player?.mode === 'boat' && player.camMode === 'first',
    },
  };
}
