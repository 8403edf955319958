/*
 * Sets up the village, the rocks and the debris on the real terrain. The order matters, because
 * the rocks are given the village and the debris is given both; all three share one set of
 * colliders. Each frame only passes the camera on.
 */
import { Colliders } from '../terrain/Colliders.ts';
import type { Stand } from '../testing/Stand.ts';
import { Village } from '../village/Village.ts';
import { Debris } from './Debris.ts';
import { Rocks } from './rocks/Rocks.ts';

/** The whole beach with all that lies on it, but without plants. */
export default {
  terrain: true,
  at: [10, -52],
  size: 6,
  lookAt: [0, 0, 0],
  place({ scene, need }) {
    const terrain = need('terrain');
    const colliders = new Colliders();
    const village = new Village({ scene, terrain: terrain.data, colliders });
    const rocks = new Rocks({ scene, terrain, village, colliders });
    const debris = new Debris({ scene, terrain, village, rocks, colliders });
    return {
      update(_dt, camera) {
        rocks.update(camera);
        debris.update(camera);
      },
    };
  },
} satisfies Stand;
