import type { Stand } from '../../testing/Stand.ts';
import boatStand from '../BoatModel.stand.ts';

/** From behind, at a distance of 1.03 m and a height of 1.85 m, one looks through the helmsman's eyes. */
export default {
  ...boatStand,
  lookAt: [-0.55, 1.6, 1.3],
} satisfies Stand;
