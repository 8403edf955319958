import type { Stand } from '../../testing/Stand.ts';
import { BirdBatch } from '../birds/BirdBatch.ts';
import { WildlifeWaterSlots } from '../WildlifeWaterSlots.ts';
import { BirdBay } from './BirdBay.ts';
import { Pelican } from './Pelican.ts';

/** A pelican afloat after its meal; it finds the water within `--frames 30`. */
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
    // Its wings are folded when the first picture is taken.
    for (let i = 0; i < 40; i++) pelican.update(1 / 20, bay);
    const batch = new BirdBatch();
    scene.add(batch.mesh);
    return {
      update(dt) {
        // It has swallowed, and stays.
        pelican.t = 5;
        // It comes to rest on the waves even while they stand still.
        pelican.update(Math.max(dt, 0.05), bay);
        batch.begin();
        batch.write(pelican.f.P);
        batch.commit();
        water.endFrame();
      },
    };
  },
} satisfies Stand;
