import type { Stand } from '../../testing/Stand.ts';
import { ContactShadows } from '../contactShadows/ContactShadows.ts';
import { CritterBatch } from '../critters/CritterBatch.ts';
import { Crabs } from './Crabs.ts';

/** The crabs of the upper beach, with nobody to frighten them; with `--seq` one sees them feed and run. */
export default {
  terrain: true,
  at: [0, -72],
  size: 3,
  lookAt: [0, 0, 0],
  place({ scene, need }) {
    const batch = new CritterBatch();
    const shadows = new ContactShadows();
    scene.add(batch.mesh, shadows.mesh);
    const crabs = new Crabs({ terrain: need('terrainData') });
    return {
      update(dt, camera) {
        // The camera jumps from picture to picture.
        crabs.scan = 0;
        batch.begin();
        shadows.begin();
        crabs.update(dt, null, batch, camera, shadows);
        batch.commit();
        shadows.commit();
      },
    };
  },
} satisfies Stand;
