/*
 * Shows the shorebirds on real terrain and water, with the GPU probe telling them where the waves
 * end. Each update opens the bird and shadow batches, lets the flocks write into them, and commits
 * both.
 */
import type { Stand } from '../../testing/Stand.ts';
import { BirdBatch } from '../birds/BirdBatch.ts';
import { ContactShadows } from '../contactShadows/ContactShadows.ts';
import { Shorebirds } from './Shorebirds.ts';
import { SwashProbe } from './SwashProbe.ts';

/** Both flocks at the edge of the island's own surf: `--at=22,1.3,-50,3.14,-0.12 --dt 0.0333 --frames 30`. */
export default {
  terrain: true,
  water: true,
  at: [22, -52],
  size: 4,
  lookAt: [0, 0, 0],
  place({ scene, need }) {
    const birds = new BirdBatch();
    const shadows = new ContactShadows();
    scene.add(birds.mesh, shadows.mesh);
    const probe = new SwashProbe({ shore: need('shore'), terrainGPU: need('terrainGPU') });
    const shorebirds = new Shorebirds({ terrain: need('terrainData'), probe });
    return {
      update(dt, camera) {
        birds.begin();
        shadows.begin();
        // Without a viewer nothing comes near enough to frighten the flocks, so they go on
        // feeding.
        shorebirds.update(dt, null, birds, camera, shadows);
        birds.commit();
        shadows.commit();
      },
    };
  },
} satisfies Stand;
