import type { House } from './House.ts';
import { evenSpacing } from './houseFrame.ts';
import type { PorchPlan } from './PorchPlan.ts';

/** The beam below the porch roof, and the braced posts that carry it. */
export function addPorchPosts(house: House, porch: PorchPlan) {
  const { kit } = house;
  const { middle, width, left, right, postZ, beamTop, openingLeft, openingRight } = porch;
  kit.box('wood', middle, beamTop - 0.09, postZ, width + 0.1, 0.18, 0.12, {
    grain: 0,
    ...house.trimFinish(),
  });
  const count = Math.max(2, Math.ceil(width / 2.6) + 1);
  for (const x of evenSpacing(left + 0.08, right - 0.08, count)) {
    // A post that would stand in the way of the stairs makes room: two alike stand beside them.
    const blocksStairs = x > openingLeft && x < openingRight;
    addPost(house, porch, blocksStairs ? [openingLeft, openingRight] : [x]);
  }
}

/** One post, or several cut from the same timber. */
function addPost(house: House, porch: PorchPlan, places: readonly number[]) {
  const { kit } = house;
  const { left, right, postZ, deckY, postTop } = porch;
  const block = (y: number, width: number, height: number) => {
    const finish = house.trimFinish();
    for (const x of places) kit.box('wood', x, y, postZ, width, height, width, { grain: 1, ...finish });
  };
  block((deckY + postTop) / 2, 0.12, postTop - deckY);
  block(deckY + 0.05, 0.16, 0.1);
  block(postTop - 0.03, 0.16, 0.06);

  const brace = (side: number) => {
    const finish = house.trimFinish();
    for (const x of places) {
      const foot = [x + side * 0.04, postTop - 0.34, postZ] as const;
      kit.beam('wood', foot, [x + side * 0.36, postTop - 0.02, postZ], 0.05, 0.06, finish);
    }
  };
  // Posts at the ends are braced inward only.
  if (places.some(x => x > left + 0.1)) brace(-1);
  if (places.some(x => x < right - 0.1)) brace(1);
}
