/*
 * Builds a rack around `LEVELS`: each level is the upper face of its slats, and the rungs that
 * carry them are placed from the same number.
 */
import { colour } from '../../picture/colour.ts';
import { dirt } from '../materials/dirt.ts';
import { nailed } from '../materials/nailed.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';

const board = nailed(wood({ young: colour('ae885a'), grey: colour('b2a794'), weathered: 0.55 }));
/** Where the shop puts its goods. */
const LEVELS = [0.08, 0.36, 0.64, 0.92, 1.2, 1.5566];

/** Slatted shelves between two ladders; customers stand at −x. */
export const woodenDisplayShelves01: Prop = {
  min: [-0.1858, 0.0004, -0.5389],
  max: [0.1858, 1.5566, 0.5389],
  weather: dirt({ amount: 0.5 }),
  build(model) {
    for (const end of [-1, 1]) {
      for (const side of [-1, 1]) {
        model.board([0.16 * side, 0.77, 0.512 * end], [0.036, 1.538, 0.03], board, {
          worn: 0.004,
          cuts: 4,
          bow: 0.001,
        });
      }
      // A rung spans level − 0.054 to level − 0.018, which is just where the slats' undersides
      // lie.
      for (const level of LEVELS)
        model.board([0, level - 0.036, 0.488 * end], [0.3, 0.036, 0.018], board, { cuts: 0 });
    }
    for (const level of LEVELS) {
      const isTop = level === LEVELS[LEVELS.length - 1];
      // The middle slat passes between the posts and runs on to z ±0.515. The outer two would hit
      // them, so they end at ±0.495, before the post faces at 0.497.
      for (const row of [-1, 0, 1]) {
        // The slats lie between the posts; the top ones cover them.
        const length = isTop ? 1.076 : row === 0 ? 1.03 : 0.99;
        const width = isTop ? 0.12 : 0.104;
        const x = row * (isTop ? 0.1258 : 0.111);
        model.board([x, level - 0.009, 0], [width, 0.018, length], board, { cuts: 1, bow: 0.0015 });
      }
    }
    for (const side of [-1, 1]) {
      // The braces cross at the back. Half a length of 0.83, turned by 0.93, reaches 0.83 × cos
      // 0.93 ≈ 0.5 along z, about where the posts begin.
      model.board([0.181, 0.78, 0], [0.009, 0.042, 1.66], board, { turn: [side * 0.93, 0, 0], cuts: 3 });
    }
  },
};
