/*
 * Gives each house a curtain and, where the table names none, a foundation, on copies of the
 * entries.
 */
import type { HouseSpec } from '../house/HouseSpec.ts';
import type { RandomStream } from '../RandomStream.ts';
import { houses } from './houses.ts';
import { curtainColors } from './paints.ts';

/** The houses with the curtains and foundations that chance gives them. */
export function drawHouses(rand: RandomStream): HouseSpec[] {
  return houses.map(house => {
    const curtain = rand.pick(curtainColors);
    // Takes one call to `rand`; posts take two and stone three.
    if (house.foundation) return { ...house, curtain };
    if (!rand.chance(0.5)) return { ...house, curtain, foundation: 'posts' };
    return { ...house, curtain, foundation: 'stone', stoneStyle: rand.chance(0.6) ? 1 : 0 };
  });
}
