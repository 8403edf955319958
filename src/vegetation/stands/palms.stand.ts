import { standPlants } from './standPlants.ts';

/** Straight, leaning and grown around its own foot; far forms from 120 m on. */
export default standPlants(
  {
    palms: [
      { x: -6, z: 0, H: 8, l: 0.05 },
      { x: 0, z: 1, H: 11, l: 0.35, seed: 0.41 },
      { x: 6, z: -1, H: 9.5, l: 0.2, seed: 0.95 },
    ],
  },
  { size: 20, lookAt: [0, 6, 0] },
);
