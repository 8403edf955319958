import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { Stand } from '../../testing/Stand.ts';
import { FishSchools } from './FishSchools.ts';

const { center } = WorldLayout.reef;

/** Who lives on the reef, over bare sand and without the water. */
export default {
  at: [center.x, center.z],
  ground: -6,
  size: 6,
  lookAt: [0, 2.5, 0],
  place({ scene, spot }) {
    const schools = new FishSchools({ parent: scene, terrain: { heightAt: () => spot.y } });
    return { update: (dt, camera) => schools.update(dt, camera) };
  },
} satisfies Stand;
