import { standPlants } from './standPlants.ts';

/** What grows below the trees, from left to right: banana, young palm, fern and the four broad-leaved plants. */
export default standPlants(
  {
    bananas: [{ x: -4.5, z: 0, H: 2 }],
    youngPalms: [{ x: -1.6, z: -0.5, H: 0.35 }],
    ferns: [{ x: 0.2, z: 1, H: 0.05 }],
    monsteras: [{ x: 1.8, z: 0.5, H: 0.02 }],
    elephantEars: [{ x: 3.8, z: 0, H: 0.02 }],
    heliconias: [{ x: 5.6, z: -0.5, H: 0.02 }],
    strelitzias: [{ x: 7, z: 0.5, H: 0.02 }],
  },
  { size: 12, lookAt: [1, 1.2, 0] },
);
