import { Vector3 } from 'three';
import type { AudioFrameState } from '../audio/AudioFrameState.ts';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { clamp } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { App } from './App.ts';

/** Surf of this amplitude (m) is as loud as it gets. */
const LOUD_SURF = 0.6;
const NOWHERE = new Vector3();
const forward = new Vector3();
const up = new Vector3();

/** What is heard of this frame. */
export function buildAudioFrameState(app: App): AudioFrameState {
  const { camera, boatCtl, player } = app;
  const { position } = camera;
  const coastDistance = app.terrainData?.coastDistance(position.x, position.z).d ?? 0;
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
