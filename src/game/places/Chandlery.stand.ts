/*
 * Sets up the chandlery on the terrain data, takes its vendor out of the scene again, registers
 * the lantern and waits until the stall has its mesh.
 */
import type { Stand } from '../../testing/Stand.ts';
import { Chandlery } from './Chandlery.ts';
import { chandlerySite } from './sites.ts';

/** Marta's table by the boathouse, while she is away. */
export default {
  terrain: true,
  at: [chandlerySite.x, chandlerySite.z],
  size: 3.4,
  lookAt: [0, 1.2, 0],
  async place({ scene, need }) {
    const chandlery = new Chandlery({ scene, terrain: need('terrainData') });
    scene.remove(chandlery.vendor.group);
    need('localLights').add(chandlery.lantern);
    await chandlery.ready;
    return undefined;
  },
} satisfies Stand;
