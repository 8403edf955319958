import type { Stand } from '../../testing/Stand.ts';
import { FishDisplay } from '../FishDisplay.ts';
import { FishStand } from './FishStand.ts';
import { fishStandSite } from './sites.ts';

/** Joe's stall on its beach with his fish on ice, while he is away. */
export default {
  terrain: true,
  at: [fishStandSite.x, fishStandSite.z],
  size: 3.4,
  lookAt: [0, 1.2, 0],
  async place({ scene, need }) {
    const stand = new FishStand({ scene, terrain: need('terrainData') });
    scene.remove(stand.vendor.group);
    need('localLights').add(stand.lantern);
    new FishDisplay({ scene, stall: stand.iceFish() });
    await stand.ready;
    return undefined;
  },
} satisfies Stand;
