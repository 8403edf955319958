/*
 * Builds a table and stains its top. `build` lays the top boards, then legs, aprons and rails, and
 * last the drawer with its knob. The `top` material runs for each texel of the top boards: it lets
 * `boards` paint the wood and then darkens the result, so that order matters.
 */
import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { dirt } from '../materials/dirt.ts';
import { metal } from '../materials/metal.ts';
import { nailed } from '../materials/nailed.ts';
import { wood } from '../materials/wood.ts';
import { layers } from '../noise.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';

const pine = wood({
  young: colour('a2784b'),
  dark: colour('453021'),
  grey: colour('ad9f8a'),
  weathered: 0.5,
});
const boards = nailed(pine, { inset: 0.065, radius: 0.0036 });
/** x, z and radius of rings that rusty tins have left. */
const RINGS = [
  [-0.44, 0.12, 0.052],
  [-0.36, 0.17, 0.052],
  [0.43, -0.1, 0.078],
];

const top: Material = (spot, finish) => {
  boards(spot, finish);
  // Only faces that look up are stained; 0.7 is a tilt of about 45°.
  if (spot.ny < 0.7) return;
  for (const [x, z, radius] of RINGS) {
    // The distance from the ring's line, inside or out alike: the stain is full up to 1.5 mm and
    // gone at 5 mm.
    const away = Math.abs(Math.hypot(spot.x - x, spot.z - z) - radius);
    const worn = 0.5 + 0.9 * layers(3, 22 * spot.x, radius, 22 * spot.z);
    const stain = clamp(worn, 0, 0.8) * (1 - smoothstep(0.0015, 0.005, away));
    // At the strongest stain, 0.8, red keeps 0.56, green 0.42 and blue 0.36, so the wood turns
    // browner. Where rings cross, the factors multiply and it gets darker still.
    finish.r *= 1 - 0.55 * stain;
    finish.g *= 1 - 0.72 * stain;
    finish.b *= 1 - 0.8 * stain;
  }
};
const iron = metal({ bright: colour('6d6a66'), rust: 0.5 });

/** A kitchen table that has ended up outdoors, with a drawer to the front. */
export const woodenTable03: Prop = {
  min: [-0.6587, 0, -0.2809],
  max: [0.6681, 0.8301, 0.2944],
  weather: dirt({ splash: 0.12, amount: 0.5 }),
  build(model) {
    // `reduce` carries the edge at which the next board begins; its final result isn't needed.
    // Each board is 3 mm narrower than its step, which leaves the joints.
    [0.128, 0.146, 0.138, 0.153].reduce((z, width) => {
      model.board([0, 0.816, z + width / 2], [1.326, 0.028, width - 0.003], top, {
        worn: 0.004,
        cuts: 6,
        bow: 0.002,
      });
      return z + width;
    }, -0.2815);
    for (const side of [-1, 1]) {
      for (const end of [-1, 1]) {
        model.board([0.585 * side, 0.402, 0.215 * end], [0.062, 0.804, 0.06], pine, { worn: 0.005, cuts: 4 });
      }
      model.board([0.585 * side, 0.742, 0], [0.022, 0.115, 0.38], pine);
      model.board([0.585 * side, 0.165, 0], [0.026, 0.05, 0.38], pine, { worn: 0.005 });
    }
    model.board([0, 0.742, -0.218], [1.11, 0.115, 0.022], pine);
    // These leave 0.44 free between them, 5 mm more on each side than the drawer's front needs.
    for (const side of [-1, 1]) model.board([0.3875 * side, 0.742, 0.218], [0.335, 0.115, 0.022], pine);
    model.board([0, 0.742, 0.222], [0.43, 0.105, 0.024], pine, { worn: 0.003 });
    // Wider than the opening, this board closes the view through the slits around the drawer's
    // front.
    model.board([0, 0.74, 0.196], [0.5, 0.1, 0.012], pine);
    model.board([0, 0.165, 0], [1.15, 0.05, 0.028], pine, { worn: 0.006, cuts: 4 });
    const knob = lathe(
      [
        [0, 0],
        [0.012, 0],
        [0.008, 0.006],
        [0.007, 0.014],
        [0.016, 0.022],
        [0.017, 0.028],
        [0.011, 0.034],
        [0, 0.035],
      ],
      16,
    );
    model.add(knob, iron, { at: placed([0, 0.745, 0.233], [Math.PI / 2, 0, 0]) });
  },
};
