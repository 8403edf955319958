/*
 * Checks the viewer that the animals react to, first for a walking player and then for a free
 * camera. One `Wildlife` serves the whole test, so the order of calls matters: speed is 0 only
 * because the first call has no earlier place to compare with.
 */
import { PerspectiveCamera, Scene, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { TerrainData } from '../terrain/TerrainData.ts';
import { Wildlife } from './Wildlife.ts';

const wildlife = new Wildlife({ scene: new Scene(), terrain: new TerrainData() });
const camera = new PerspectiveCamera();

test('animals see who walks, and a free camera only near the ground', () => {
  const position = new Vector3(20, 0.5, -50);
  const player = { position, mode: 'walk' as const };
  expect(wildlife.updateViewer(0.1, camera, player)).toMatchObject({ mode: 'walk', speed: 0, z: -50 });
  for (let time = 0; time < 3; time += 0.1) {
    // 0.15 m in 0.1 s is 1.5 m/s; the smoothed speed needs these frames to get there.
    position.x += 0.15;
    wildlife.updateViewer(0.1, camera, player);
  }
  expect(wildlife.viewer.speed).toBeCloseTo(1.5, 2);

  camera.position.set(0, 4.5, 20);
  // The feet are 1.6 below the eyes: 4.5 gives 2.9, within the limit of 3, and 4.7 gives 3.1,
  // beyond it.
  expect(wildlife.updateViewer(0.1, camera, null)).toMatchObject({ mode: 'fly', y: 2.9 });
  camera.position.y = 4.7;
  expect(wildlife.updateViewer(0.1, camera, null)).toBeNull();
});
