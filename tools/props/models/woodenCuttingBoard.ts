/*
 * Lays five strips side by side along z, each beginning where the last one ended, over two
 * battens.
 */
import { colour } from '../../picture/colour.ts';
import { scarred } from '../materials/scarred.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';

const beech = scarred(
  wood({
    young: colour('bb9262'),
    dark: colour('755132'),
    grey: colour('b6a58b'),
    weathered: 0.35,
    year: 0.009,
    knots: 0.25,
    fine: 1.7,
    depth: 0.0003,
  }),
);
const WIDTHS = [0.042, 0.053, 0.047, 0.056, 0.0485];

/** A thick board for cleaning fish, glued from strips, on two battens. */
export const woodenCuttingBoard: Prop = {
  min: [-0.2242, 0.0001, -0.1232],
  max: [0.2257, 0.0413, 0.1234],
  build(model) {
    // The widths add up to 0.2465, and starting half of that below zero centres the board; if
    // `WIDTHS` changes, this must follow.
    let z = -0.1233;
    WIDTHS.forEach((width, i) => {
      const isOuter = i === 0 || i === WIDTHS.length - 1;
      model.board([0, 0.0265, z + width / 2], [0.45 - (isOuter ? 0.003 : 0), 0.03, width], beech, {
        worn: isOuter ? 0.004 : 0.0016,
        bow: 0,
        rough: 0.0003,
        cuts: 4,
      });
      z += width;
    });
    // The battens reach up to 0.012, half a millimetre into the strips, so no slit shows between
    // them.
    for (const x of [-0.15, 0.15]) model.board([x, 0.006, 0], [0.04, 0.012, 0.225], beech);
  },
};
