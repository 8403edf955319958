/*
 * Passes the view between player and free camera at the camera's own place and heading. Switching
 * on gives the camera's pose to the fly camera; switching off sets the player down there, swimming
 * or walking by the water height, unless he is on the boat.
 */
import { Euler, Vector3 } from 'three';
import { clamp } from '../math/numbers.ts';
import { MAX_PITCH, PLAYER_EYE_HEIGHT, SWIM_EYE_HEIGHT } from '../player/playerBody.ts';
import type { App } from './App.ts';

const SEABED_CLEARANCE = 0.3;

const angles = new Euler();
const position = new Vector3();

/** Hands the view to the free camera, or back to the player where the camera is. */
export function switchFreeCamera(app: App, on: boolean) {
  if (on === app.freeCam) return;
  app.freeCam = on;
  if (on) {
    // In YXZ order the x and y angles are pitch and yaw; another order would mix them.
    const { x: pitch, y: yaw } = angles.setFromQuaternion(app.camera.quaternion, 'YXZ');
    app.fly.setPose(position.copy(app.camera.position), yaw, pitch);
    app.fly.velocity.set(0, 0, 0);
  } else if (app.player?.mode !== 'boat' && app.player?.mode !== 'deck') {
    // On the boat the player keeps its place.
    dropPlayerAtCamera(app);
  }
}

export function dropPlayerAtCamera({ camera, player, terrainData, colliders, cameraWaterHeight = 0 }: App) {
  if (!player) return;
  const { x: pitch, y: yaw } = angles.setFromQuaternion(camera.quaternion, 'YXZ');
  player.yaw = yaw;
  player.pitch = clamp(pitch, -MAX_PITCH, MAX_PITCH);
  player.velocity.set(0, 0, 0);

  const { x, y, z } = camera.position;
  // Missing ground counts as minus infinity, so it never wins the maximum and cannot lift the
  // player.
  const ground = Math.max(
    terrainData?.heightAt(x, z) ?? Number.NEGATIVE_INFINITY,
    colliders?.groundHeightAt(x, z, y) ?? Number.NEGATIVE_INFINITY,
  );
  if (y < cameraWaterHeight) {
    player.mode = 'swim';
    // Over ground at -4 the player is placed no lower than -3.7, however deep the camera is.
    player.position.set(x, Math.max(y - SWIM_EYE_HEIGHT, ground + SEABED_CLEARANCE), z);
  } else {
    player.mode = 'walk';
    player.position.set(x, Math.max(y - PLAYER_EYE_HEIGHT, ground), z);
    // The camera may have been high in the air, so the player must not count as standing.
    player.grounded = false;
  }
  player.waterH = cameraWaterHeight;
  player.waterMean = cameraWaterHeight;
}
