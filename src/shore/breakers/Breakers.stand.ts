import type { Stand } from '../../testing/Stand.ts';

/** The surf of the main beach, without all that stands on it. */
export default {
  water: true,
  terrain: true,
  at: [20, -34],
  size: 8,
  lookAt: [0, 0.5, 0],
  place: () => undefined,
} satisfies Stand;
