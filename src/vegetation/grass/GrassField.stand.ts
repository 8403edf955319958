/*
 * Shows the grass field by itself on the real terrain, with a mask built from the vegetation site.
 */
import type { Stand } from '../../testing/Stand.ts';
import { stepVegParams } from '../foliage/vegModule.ts';
import { VegetationSite } from '../VegetationSite.ts';
import { GrassField } from './GrassField.ts';
import { buildGroundcoverMask } from './groundcoverMask.ts';

/** The meadow west of the village, without its trees. */
export default {
  terrain: true,
  at: [-80, -200],
  size: 10,
  lookAt: [0, 0.6, 0],
  place({ scene, need }) {
    const terrain = need('terrainData');
    const grass = new GrassField({ terrain, mask: buildGroundcoverMask(new VegetationSite(terrain)) });
    for (const mesh of grass.meshes) scene.add(mesh);
    return {
      update(dt, camera) {
        // This comes first because it also updates the camera's world matrix, and the listing of
        // cells depends on where the camera is.
        stepVegParams(dt, camera);
        grass.update(camera);
      },
    };
  },
} satisfies Stand;
