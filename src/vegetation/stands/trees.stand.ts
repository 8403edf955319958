import { standPlants } from './standPlants.ts';

const tree = (x: number, seed: number) => ({ x, z: 0, H: 11.9, sy: 0.95, l: 0.95, seed });
const shrub = (x: number, seed: number) => ({ x, z: 6, H: 1.5, sy: 0.9, l: -0.9, seed });

/** One tree of each species before one shrub of each; their crowns are pictures from 65 and 45 m on. */
export default standPlants(
  {
    trees: [tree(-18, 0.02), tree(-6, 0.22), tree(6, 0.42), tree(18, 0.62)],
    shrubs: [shrub(-6, 0.1), shrub(0, 0.16), shrub(6, 0.25)],
  },
  { size: [46, 13, 12], lookAt: [0, 6, 0] },
);
