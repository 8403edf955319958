/*
 * Lays one piece of each scanned model on the terrain around the given spot, then a second shell
 * beside the first. The stand waits for the models before it returns, so the first update already
 * has meshes to fill.
 */
import { Group } from 'three';
import type { Stand } from '../../testing/Stand.ts';
import { ScannedDebris } from './ScannedDebris.ts';
import { scanAssets } from './scanAssets.ts';

/** A trunk, two branches and two conches on the sand, each at its own size. */
export default {
  terrain: true,
  size: 2,
  lookAt: [0, 0.1, 0.2],
  async place({ scene, spot, need }) {
    const terrain = need('terrainData');
    const spread = [0, -0.45, 0.35, -0.02];
    const parent = new Group();
    scene.add(parent);
    const instances = scanAssets.map(({ size }, asset) => {
      const [x, z] = [spot.x + spread[asset], spot.z + (asset > 0 ? 0.45 : 0)];
      // The origin lies 0.4 of the model's height above the ground, so a model centred on it sinks
      // in by a tenth.
      const y = terrain.heightAt(x, z) + 0.4 * size[1];
      return { asset, x, y, z, yaw: 0.1, pitch: 0, roll: 0, sx: 1, sy: 1, sz: 1, rnd: 0.3 };
    });
    // Another conch, mouth up.
    const [, , , shell] = instances;
    instances.push({ ...shell, x: shell.x + 0.17, yaw: 0.7, roll: Math.PI });
    const debris = new ScannedDebris({ gpu: need('terrainGPU'), instances, parent });
    await debris.promise;
    return { update: (_dt, camera) => debris.update(camera) };
  },
} satisfies Stand;
