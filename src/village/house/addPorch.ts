/*
 * Assembles a porch from one plan that `planPorch` works out first and that the parts then share,
 * so deck, posts, rails and roof agree on their edges. The deck, rim and footing posts are built
 * here, and the rest comes from the imported helpers. The stairs must be built before the
 * collider, because the ground at their foot helps to set how deep it goes. The house's `roofTop`
 * is raised at the end if the porch reaches higher.
 */
import { woodData } from '../../render/kit/vertexData.ts';
import { addPorchBench } from './addPorchBench.ts';
import { addPorchPosts } from './addPorchPosts.ts';
import { addPorchRails } from './addPorchRails.ts';
import { addPorchRoof } from './addPorchRoof.ts';
import { addStairs } from './addStairs.ts';
import type { House } from './House.ts';
import type { PorchSpec } from './HouseSpec.ts';
import { evenSpacing } from './houseFrame.ts';
import { bareWood } from './OpeningStyle.ts';
import { type PorchPlan, planPorch } from './PorchPlan.ts';

/** The front porch: a deck under a roof of its own, with a rail, stairs and a bench. */
export function addPorch(house: House, spec: PorchSpec) {
  const { ctx, frame, style } = house;
  const porch = planPorch(house, spec);
  const { middle, left, right, deckY, wallZ, frontZ, stairX } = porch;
  addDeck(house, porch);
  addRim(house, porch);
  addFootingPosts(house, porch);
  addPorchRoof(house, porch);
  addPorchPosts(house, porch);
  addPorchRails(house, porch);

  const stairs = addStairs(ctx, frame, stairX, frontZ, deckY, 1.2, style);
  // The collider reaches into the ground: nobody slips in under the deck.
  const bottom = Math.min(house.lowestGround, stairs.g) - 0.5;
  const centerY = (bottom + deckY) / 2;
  // The box takes half sizes, and its top is the deck itself: with `bottom` at -0.8 and `deckY` at
  // 0.6 the centre is -0.1 and the half height 0.7.
  frame.addBoxL(
    middle,
    centerY,
    (wallZ + frontZ) / 2,
    porch.width / 2,
    (deckY - bottom) / 2,
    porch.depth / 2,
    {
      walkable: true,
      tag: 'porch',
    },
  );
  house.roofTop = Math.max(house.roofTop, porch.roofWallY);
  if (house.spec.porchBench !== false) {
    // The bench goes to the end away from the stairs. It is 1.3 long, so a centre 1.1 from the
    // edge leaves 0.45 free beside it.
    addPorchBench(house, stairX > middle ? left + 1.1 : right - 1.1, deckY, wallZ + 0.45);
  }
}

function addDeck({ kit, rand, spec }: House, { middle, width, depth, wallZ, deckY }: PorchPlan) {
  // A depth of 1.6 gives 11 boards about 0.1445 apart; being 0.13 wide, they leave narrow gaps.
  const boards = Math.max(2, Math.floor(depth / 0.145));
  for (let k = 0; k < boards; k++) {
    const x = middle + rand.range(-0.012, 0.012);
    const z = wallZ + 0.01 + ((k + 0.5) * (depth - 0.01)) / boards;
    const ry = rand.range(-0.004, 0.004);
    const seed = rand.next();
    // Boards never lie quite level: where turned ones touch, one lies on top.
    kit.box('wood', x, deckY - 0.02 - (k % 2) * 0.0015, z, width + 0.06, 0.04, 0.13, {
      grain: 0,
      ry,
      tint: spec.porchPaint,
      data: woodData(seed, rand.range(0.55, 0.9), spec.porchPaint ? 0.68 : 0),
    });
  }
}

function addRim(house: House, { middle, width, left, right, depth, wallZ, frontZ, deckY }: PorchPlan) {
  const y = deckY - 0.15;
  house.kit.box('wood', middle, y, frontZ - 0.03, width + 0.08, 0.22, 0.06, {
    grain: 0,
    ...house.rimFinish(),
  });
  for (const x of [left + 0.03, right - 0.03]) {
    // Slightly lower than the front board, 0.216 against 0.22, so that their top and bottom faces
    // don't coincide at the corners.
    house.kit.box('wood', x, y, (wallZ + frontZ) / 2 - 0.01, 0.06, 0.216, depth - 0.02, {
      grain: 2,
      ...house.rimFinish(),
    });
  }
}

function addFootingPosts({ kit, rand, frame }: House, { width, left, right, postZ, deckY }: PorchPlan) {
  // This is the lower edge of the rim: its centre is 0.15 below the deck and half its height is
  // 0.11.
  const top = deckY - 0.26;
  for (const x of evenSpacing(left + 0.1, right - 0.1, Math.max(2, Math.ceil(width / 2.2) + 1))) {
    const ground = frame.gAt(x, postZ);
    // Where the ground comes up to the rim, or within 0.05 of it, no post is needed.
    if (top - ground <= 0.05) continue;
    const bottom = ground - 0.3;
    kit.box('wood', x, (bottom + top) / 2, postZ, 0.14, top - bottom, 0.14, {
      grain: 1,
      ...bareWood(rand, 0.85),
    });
  }
}
