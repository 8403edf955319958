/*
 * Builds a long box of one plain wood: walls, corner posts and end cleats mirrored by `side`, then
 * a floor on three battens.
 */
import { dirt } from '../materials/dirt.ts';
import { nailed } from '../materials/nailed.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';

const plain = nailed(wood());

/** A long fish crate of sawn boards. */
export const woodenCrate02: Prop = {
  min: [-0.2646, -0.0099, -0.5833],
  max: [0.2646, 0.4541, 0.583],
  weather: dirt(),
  build(model) {
    for (const side of [-1, 1]) {
      for (const row of [0, 1, 2]) {
        const y = 0.094 + 0.148 * row;
        model.board([0.257 * side, y, 0], [0.014, 0.128, 1.156], plain, { cuts: 4, bow: 0.004 });
        // The end boards fit between the long ones: 0.495 / 2 = 0.2475, just short of their inner
        // faces at 0.25.
        model.board([0, y, 0.553 * side], [0.495, 0.128, 0.016], plain, { cuts: 2 });
      }
      for (const end of [-1, 1]) model.board([0.232 * side, 0.225, 0.528 * end], [0.034, 0.43, 0.034], plain);
      model.board([0, 0.375, 0.572 * side], [0.47, 0.05, 0.02], plain, { worn: 0.005 });
    }
    for (const row of [0, 1, 2, 3]) {
      // Four boards 0.118 wide at steps of 0.1285 leave about 1 cm between them.
      model.board([-0.193 + 0.1285 * row, 0.012, 0], [0.118, 0.013, 1.116], plain, { cuts: 2 });
    }
    for (const z of [-0.42, 0, 0.42]) model.board([0, -0.001, z], [0.5, 0.014, 0.05], plain);
  },
};
