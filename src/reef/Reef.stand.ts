import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { Stand } from '../testing/Stand.ts';
import { Reef } from './Reef.ts';
import { FishSchools } from './schools/FishSchools.ts';

const { center } = WorldLayout.reef;

/** The whole reef with its fish on the sea floor where it belongs: dive there with `--at`. */
export default {
  water: true,
  terrain: true,
  caustics: true,
  at: [center.x, center.z],
  size: 30,
  place({ scene, need }) {
    const terrain = need('terrainData');
    const reef = new Reef({ scene, terrain });
    const schools = new FishSchools({ parent: scene, terrain, reef, shoreField: need('shoreField') });
    return {
      update(dt, camera) {
        reef.update(dt, camera);
        schools.update(dt, camera);
      },
    };
  },
} satisfies Stand;
