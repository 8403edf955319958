/*
 * Sets a beam along the porch's front and spaces posts evenly under it, each with a thicker foot
 * and head and with slanting braces. Heights and ends come from the porch plan.
 */
import type { House } from './House.ts';
import { evenSpacing } from './houseFrame.ts';
import type { PorchPlan } from './PorchPlan.ts';

/** The beam below the porch roof, and the braced posts that carry it. */
export function addPorchPosts(house: House, porch: PorchPlan) {
  const { kit } = house;
  const { middle, width, left, right, postZ, beamTop } = porch;
  kit.box('wood', middle, beamTop - 0.09, postZ, width + 0.1, 0.18, 0.12, {
    grain: 0,
    ...house.trimFinish(),
  });
  // A width of 4 gives ceil(1.54) + 1 = 3 posts, which keeps the gaps within 2.6.
  const count = Math.max(2, Math.ceil(width / 2.6) + 1);
  for (const x of evenSpacing(left + 0.08, right - 0.08, count)) addPost(house, porch, x);
}

function addPost(house: House, { left, right, postZ, deckY, postTop }: PorchPlan, x: number) {
  const { kit } = house;
  const block = (y: number, width: number, height: number) =>
    kit.box('wood', x, y, postZ, width, height, width, { grain: 1, ...house.trimFinish() });
  block((deckY + postTop) / 2, 0.12, postTop - deckY);
  // Foot and head are 0.16 wide around a post of 0.12, so they stand out by 0.02 on each side.
  block(deckY + 0.05, 0.16, 0.1);
  block(postTop - 0.03, 0.16, 0.06);

  // Rises 0.32 over 0.32, so at 45 degrees, toward the given side.
  const brace = (side: number) =>
    kit.beam(
      'wood',
      [x + side * 0.04, postTop - 0.34, postZ],
      [x + side * 0.36, postTop - 0.02, postZ],
      0.05,
      0.06,
      house.trimFinish(),
    );
  // Posts at the ends are braced inward only.
  if (x > left + 0.1) brace(-1);
  if (x < right - 0.1) brace(1);
}
