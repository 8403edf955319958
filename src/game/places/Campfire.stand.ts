/*
 * Builds the campfire over a level terrain at the spot's height, gives it the scene copy without
 * which it gets no flames, and registers its light.
 */
import type { Stand } from '../../testing/Stand.ts';
import { Campfire } from './Campfire.ts';
import { campfireSite } from './sites.ts';

/** The fire on a flat beach; it burns with `--dt`. */
export default {
  at: [campfireSite.x, campfireSite.z],
  size: 1.1,
  lookAt: [0, 0.3, 0],
  place({ scene, spot, need }) {
    const terrain = { heightAt: () => spot.y };
    const campfire = new Campfire({ scene, terrain, sceneCopy: need('sceneRenderer').opaqueCopy });
    need('localLights').add(campfire.light);
    return campfire;
  },
} satisfies Stand;
