import type { Stand } from '../../testing/Stand.ts';
import { BirdBatch } from '../birds/BirdBatch.ts';
import { WildlifeWaterSlots } from '../WildlifeWaterSlots.ts';
import { BirdBay } from './BirdBay.ts';
import { Pelican } from './Pelican.ts';

/** A pelican afloat after its meal. */
export default {
  water: true,
  size: 1.4,
  lookAt: [0, 0.1, 0],
  place({ scene, spot, need }) {
    const water = new WildlifeWaterSlots(need('query'));
    const bay = new BirdBay({ terrain: { heightAt: () => -20 }, water });
    const pelican = new Pelican(0, bay.rng);
    pelican.f.speed = 0;
    pelican.f.place(spot.x, spot.y, spot.z, 0);
    pelican.state = 'float';
    const batch = new BirdBatch();
    scene.add(batch.mesh);
    return {
      update(dt) {
        // It has swallowed, and stays.
        pelican.t = 5;
        pelican.update(dt, bay);
        batch.begin();
        batch.write(pelican.f.P);
        batch.commit();
        water.endFrame();
      },
    };
  },
} satisfies Stand;
