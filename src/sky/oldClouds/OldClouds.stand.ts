import type { Stand } from '../../testing/Stand.ts';

/** An empty beach: with `--query oldClouds` these clouds are over it. */
export default {
  clouds: true,
  size: 4,
  place() {
    return undefined;
  },
} satisfies Stand;
