/*
 * Builds a crate from boards given by middle and extent, mirrored by a `side` of −1 and 1. The
 * same sign puts long boards at ±z and end boards at ±x in one pass, and then adds that end's
 * posts, rope and knots. The floor and its two runners follow outside the loop, as they aren't
 * mirrored.
 */
import { Vector3 } from 'three';
import { colour } from '../../picture/colour.ts';
import { dirt } from '../materials/dirt.ts';
import { nailed } from '../materials/nailed.ts';
import { paintCoat } from '../materials/paintCoat.ts';
import { rope } from '../materials/rope.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';
import { tube } from '../shapes/tube.ts';

const plank = nailed(wood({ young: colour('a88256'), grey: colour('a69a89'), weathered: 0.6 }));
const painted = paintCoat(colour('587f88'), plank, { chipped: 0.62, faded: 0.6, roughness: 0.7 });
const handle = rope(0.009);

/** A stout crate with rope handles, one row of its boards still in some boat's blue. */
export const woodenCrate01: Prop = {
  min: [-0.4122, -0.0079, -0.1959],
  max: [0.4122, 0.3417, 0.2129],
  weather: dirt({ amount: 0.7 }),
  build(model) {
    for (const side of [-1, 1]) {
      for (const row of [0, 1, 2]) {
        // Rows are 0.111 apart and the boards 0.104 high, which leaves gaps of 7 mm.
        const y = 0.064 + 0.111 * row;
        const coat = row === 1 ? painted : plank;
        model.board([0, y, 0.186 * side], [0.786, 0.104, 0.016], coat, { cuts: 3, bow: 0.003 });
        model.board([0.384 * side, y, 0], [0.016, 0.104, 0.354], coat, { cuts: 1 });
      }
      for (const end of [-1, 1]) {
        model.board([0.4 * side, 0.174, 0.145 * end], [0.018, 0.322, 0.052], plank, { worn: 0.004 });
        // The inner post fills the corner: its faces at x 0.376 and z 0.178 meet the insides of
        // both walls.
        model.board([0.36 * side, 0.172, 0.163 * end], [0.032, 0.318, 0.03], plank, { cuts: 0 });
      }
      // These battens stand at the front alone, so `max` reaches farther in z than `min`.
      model.board([0.27 * side, 0.174, 0.203], [0.055, 0.32, 0.018], plank, { worn: 0.004 });
      // The rope sags: its middle hangs at y 0.205, while at z ±0.085 it rises to 0.205 + 5.5 ×
      // 0.085² ≈ 0.245, close to the knots at 0.247.
      const path = [-0.085, -0.07, -0.035, 0, 0.035, 0.07, 0.085].map(
        z => new Vector3(side * (0.398 + 0.006 * Math.cos(18 * z)), 0.205 + 5.5 * z * z, z),
      );
      model.add(tube(path, 0.0085, { sides: 8, steps: 12 }), handle);
      for (const end of [-1, 1]) {
        const knot = lathe(
          [
            [0, -0.014],
            [0.011, -0.011],
            [0.0155, 0],
            [0.011, 0.011],
            [0, 0.014],
          ],
          10,
        );
        model.add(knot, handle, { at: placed([0.397 * side, 0.247, 0.087 * end], [0.3, 0, 0.4 * end]) });
      }
    }
    for (const row of [0, 1, 2, 3]) {
      model.board([0, 0.008, -0.134 + 0.0895 * row], [0.77, 0.013, 0.083], plank, { cuts: 1 });
    }
    for (const x of [-0.3, 0.3]) model.board([x, -0.002, 0], [0.055, 0.012, 0.36], plank);
  },
};
