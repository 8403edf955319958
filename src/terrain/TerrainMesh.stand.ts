import type { Stand } from '../testing/Stand.ts';

/** The bare ground of the valley, where the path runs through the meadow. */
export default {
  terrain: true,
  at: [31.5, -213.5],
  size: 3,
  lookAt: [0, 0.2, 0],
  place: () => undefined,
} satisfies Stand;
