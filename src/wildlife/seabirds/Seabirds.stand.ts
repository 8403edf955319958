/*
 * Sets up one rail and a flock, then runs the birds without drawing until one is within the last
 * 1.5 s of its landing. From there each frame advances them and fills the batch between begin and
 * commit.
 */
import { BoxGeometry, Vector3 } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { Stand } from '../../testing/Stand.ts';
import { BirdBatch } from '../birds/BirdBatch.ts';
import { Seabirds } from './Seabirds.ts';

const { pier } = WorldLayout;
const RAIL = new Vector3(pier.x, pier.deckHeight + 0.95, 0);
const STEP = 1 / 30;

/** A gull comes down on a rail. Let time run: `--dt 0.033 --seq 8 --every 12`. */
export default {
  at: [RAIL.x, RAIL.z],
  size: 2.5,
  lookAt: [0, RAIL.y + 0.3, 0],
  place({ scene, spot }) {
    const colliders = new Colliders();
    // These are half sizes, so the rail is 4 m long: floor(4 / 3) = 1 perch, in its middle. The
    // tag is what makes it a place to perch.
    colliders.addBox(RAIL, new Vector3(0.09, 0.04, 2), 0, { tag: 'pierRail' });
    const rail = new SceneMesh(new BoxGeometry(0.18, 0.08, 4), sceneMaterial({ color: 0x9a8a74 }));
    rail.position.copy(RAIL);
    rail.castShadow = true;
    const batch = new BirdBatch();
    scene.add(rail, batch.mesh);
    const birds = new Seabirds({ terrain: { heightAt: () => spot.y }, colliders });
    const [perch] = birds.perches;
    // Whoever sits there leaves, and another one comes.
    while (perch.bird?.state !== 'land' || perch.bird.t < perch.bird.land.T - 1.5) {
      // Its rest is over, so the next step makes it take off and frees the perch.
      if (perch.bird?.state === 'perched') perch.bird.t = 0;
      birds.live(STEP, null);
    }
    return {
      update(dt, camera) {
        batch.begin();
        birds.update(dt, null, batch, camera);
        batch.commit();
      },
    };
  },
} satisfies Stand;
