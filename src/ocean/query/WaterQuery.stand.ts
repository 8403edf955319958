/*
 * Sets a row of spheres on the water, each with its own query slot, and moves their centres to the
 * newest measured heights in every update.
 */
import { SphereGeometry } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';

const COUNT = 5;

/** A row of floats that ride on the measured heights: half of each must stay under water. */
export default {
  water: true,
  place({ scene, need }) {
    const query = need('query');
    const first = query.allocate('floats', COUNT);
    const material = sceneMaterial({ name: 'float', color: [0.8, 0.12, 0.02], roughness: 0.4 });
    const floats = Array.from({ length: COUNT }, (_, i) => {
      const float = new SceneMesh(new SphereGeometry(0.4, 32, 16), material);
      // Centres the row on x = 0: -3, -1.5, 0, 1.5 and 3.
      float.position.x = (i - (COUNT - 1) / 2) * 1.5;
      float.castShadow = true;
      // Written once, since the spheres never move sideways.
      query.setPoint(first + i, float.position.x, 0);
      scene.add(float);
      return float;
    });
    return {
      update() {
        // Before the first answer the heights are only the array's initial zeros.
        if (!query.cpuValid) return;
        floats.forEach((float, i) => {
          float.position.y = query.get(first + i).height;
        });
      },
    };
  },
} satisfies Stand;
