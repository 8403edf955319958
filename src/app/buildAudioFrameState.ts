/*
 * Gathers what the sound needs to know of a frame: the listener's pose, water, surf, wind,
 * daylight, pier and boat. It reads the camera, the shared uniforms and those parts of the app
 * that exist, with neutral values for the others. The record is reused, and its positions can be
 * the live vectors of camera and boat, so its contents change after the call.
 */
import { Vector3 } from 'three';
import type { AudioFrameState } from '../audio/AudioFrameState.ts';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { clamp } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { App } from './App.ts';

/** Surf of this amplitude (m) is as loud as it gets. */
const LOUD_SURF = 0.6;
/**
 * Shared by every frame without a boat, so nobody may write to it.
 */
const NOWHERE = new Vector3();

const coast = { d: 0, beachZone: 0 };
/** The one record of every frame: whoever hears it reads it at once. */
const state: AudioFrameState = {
  listener: { position: new Vector3(), forward: new Vector3(), up: new Vector3() },
  underwater: 0,
  depthBelowSurface: 0,
  surfIntensity: 0,
  distanceToShore: 0,
  coastDistance: 0,
  windSpeed: 0,
  daylight: 1,
  nearPier: false,
  boat: { active: false, rpm: 0, speed: 0, position: NOWHERE, listenerInside: false },
};

/** What is heard of this frame. */
export function buildAudioFrameState(app: App): AudioFrameState {
  const { camera, boatCtl, player } = app;
  const { position } = camera;
  const { listener, boat } = state;
  listener.position = position;
  camera.getWorldDirection(listener.forward);
  listener.up.set(0, 1, 0).applyQuaternion(camera.quaternion);

  // Positive under water: a surface at 0.5 and a camera at -1.5 give a depth of 2. Above the
  // surface it is negative, and the stored depth stays 0.
  const depth = (app.cameraWaterHeight ?? 0) - position.y;
  state.underwater = depth > 0 ? 1 : 0;
  state.depthBelowSurface = Math.max(0, depth);
  state.surfIntensity = clamp((app.shore?.amplitude.value ?? 0) / LOUD_SURF, 0, 1);
  state.coastDistance = app.terrainData?.coastDistance(position.x, position.z, coast).d ?? 0;
  state.distanceToShore = Math.abs(state.coastDistance);
  state.windSpeed = sharedUniforms.windSpeed.value;
  state.daylight = 1 - sharedUniforms.night.value;
  const { pier } = WorldLayout;
  state.nearPier =
    Math.abs(position.x - pier.x) < 12 && position.z > pier.zStart - 5 && position.z < pier.zEnd + 8;

  boat.active = boatCtl?.driven ?? false;
  boat.rpm = boatCtl?.rpm ?? 0;
  boat.speed = boatCtl?.velocity.length() ?? 0;
  boat.position = app.boat?.group.position ?? NOWHERE;
  // The free camera leaves the player's mode as it was, so it has to be ruled out separately.
  boat.listenerInside = player?.mode === 'boat' && player.camMode === 'first' && !app.freeCam;
  return state;
}
