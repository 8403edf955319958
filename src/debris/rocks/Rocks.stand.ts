import type { Stand } from '../../testing/Stand.ts';
import { Rocks } from './Rocks.ts';

/** Boulders at the foot of a rock tower in the sea, and all others that can be seen from there. */
export default {
  terrain: true,
  at: [266, 239],
  size: 8,
  lookAt: [0, 0.8, 0],
  place({ scene, need }) {
    const rocks = new Rocks({ scene, terrain: need('terrain') });
    rocks.material.appliesHillShadow = true;
    rocks.material.localLightsCheap = true;
    return { update: (_dt, camera) => rocks.update(camera) };
  },
} satisfies Stand;
