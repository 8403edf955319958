/*
 * Builds the long walkway on the rows of piles in `walkwayBents`. Index `t` stands both for a row
 * and for the interval from row `t` to row `t + 1`. `hasRail` is the single source for where rails
 * run: it decides the pile heights in `addWalkwayPile` and which intervals `addWalkwayRails`
 * fills, so a change to `railGaps` reaches both.
 */
import { Vector3 } from 'three';
import { woodData } from '../../render/kit/vertexData.ts';
import { addDeckPlank } from './addDeckPlank.ts';
import { addPierLamp } from './addPierLamp.ts';
import { addPile } from './addPile.ts';
import type { HangingList, PierContext } from './PierContext.ts';
import { addCapPair, addCrossBracing, addLongBrace } from './pierBracing.ts';
import { bentSpacing, capTop, pierDims, plankBottom, railPostTop, walkwayBents } from './pierDims.ts';
import { freshTint, weatheredWood } from './weatheredWood.ts';

const { x: pierX, zStart, deck, width, halfW, headZ0, pileOff, stringerH } = pierDims;
const LAST_BENT = walkwayBents.length - 1;

type Side = -1 | 1;
const sides = [-1, 1] as const;

/** Stretches between two rows of piles that have no rail, left and right. */
const railGaps = { [-1]: [9, 10, 20], 1: [14, 15, 26] };

/**
 * Interval 0, beside the entrance arch, has no rail on either side. On side -1, intervals 8 and 11
 * have one, while 9 and 10 are open.
 */
function hasRail(side: Side, interval: number): boolean {
  return interval >= 1 && interval < LAST_BENT && !railGaps[side].includes(interval);
}

/** The rows of piles, and what braces them. */
export function addWalkwayBents(ctx: PierContext) {
  const { terrain } = ctx;
  for (const [t, z] of walkwayBents.entries()) {
    for (const side of sides) addWalkwayPile(ctx, side, t);
    // The head caps and braces this last row itself. Going on would also read `walkwayBents[t +
    // 1]` past the end of the list.
    if (t === LAST_BENT) break;
    const x0 = pierX - pileOff;
    const x1 = pierX + pileOff;
    addCapPair(ctx, z, x0 - 0.3, x1 + 0.3, [x0, x1]);
    addCrossBracing(ctx, x0, x1, z, Math.min(terrain.heightAt(x0, z), terrain.heightAt(x1, z)));
    if (t % 2) continue;
    for (const side of sides) {
      const x = pierX + side * pileOff;
      // The higher ground of the two piles counts, so the brace's low end keeps its clearance
      // whichever way it slopes.
      const ground = Math.max(terrain.heightAt(x, z), terrain.heightAt(x, walkwayBents[t + 1]));
      addLongBrace(ctx, pierX + side * 1.63, z, ground);
    }
  }
}

function addWalkwayPile(ctx: PierContext, side: Side, t: number) {
  const x = pierX + side * pileOff;
  const z = walkwayBents[t];
  // A pile needs rail height if the interval on either side of it has a rail. Only two lie inside
  // a double gap: on side -1, row 10 gives 10 % 3 = 1 and stands 0.45 above the deck, while on
  // side 1, row 15 gives 0 and ends under the caps.
  if (t === 0) addPile(ctx, x, z, deck + 3, { r: 0.17 });
  else if (t === LAST_BENT || hasRail(side, t) || hasRail(side, t - 1)) {
    addPile(ctx, x, z, railPostTop, { flatTop: true });
  } else addPile(ctx, x, z, t % 3 === 1 ? deck + 0.45 : capTop, {});
}

export function addWalkwayDeck(ctx: PierContext) {
  const { B, rand, colliders } = ctx;
  for (const offset of [-1.2, -0.42, 0.42, 1.2]) {
    for (let t = 0; t < LAST_BENT; t++) {
      // Neighbouring timbers overlap by 0.04 at each row, so no gap shows at the joint.
      const from = t === 0 ? zStart + 0.02 : walkwayBents[t] - 0.02;
      const to = walkwayBents[t + 1] + 0.02;
      // Every other timber is slimmer, so that no two faces share a plane where they overlap.
      const slim = t % 2 ? 0.006 : 0;
      const h = stringerH - slim;
      // Centring the timber half its own height below `plankBottom` keeps its top against the
      // planks; a slimmer one loses height only at the bottom.
      B.box('wood', pierX + offset, plankBottom - h / 2, (from + to) / 2, 0.1 - slim, h, to - from, {
        grain: 2,
        ...weatheredWood(rand, 0.7, 0.95),
      });
    }
  }
  const count = Math.floor((headZ0 - zStart) / 0.215);
  const cell = (headZ0 - zStart) / count;
  for (let k = 0; k < count; k++) addDeckPlank(ctx, pierX, zStart + (k + 0.5) * cell, width, false);
  // One flat box carries the whole walkway, its top level with the deck, and ends at `headZ0`
  // where the head's box begins.
  colliders.addBox(
    new Vector3(pierX, deck - 0.04, (zStart + headZ0) / 2),
    new Vector3(halfW, 0.04, (headZ0 - zStart) / 2),
    0,
    { walkable: true, tag: 'pierDeck' },
  );
}

export function addWalkwayRails(ctx: PierContext) {
  for (let t = 0; t < LAST_BENT; t++) {
    for (const side of sides) if (hasRail(side, t)) addWalkwayRail(ctx, side, t);
  }
}

function addWalkwayRail({ B, rand, colliders }: PierContext, side: Side, t: number) {
  const z0 = walkwayBents[t];
  const z1 = walkwayBents[t + 1];
  const middle = (z0 + z1) / 2;
  const x = pierX + side * pileOff;
  const railX = x + rand.range(-0.01, 0.01);
  // The offset is about half the board's thickness, so the board rests on the posts, give or take
  // the wobble.
  const railY = railPostTop + 0.022 + rand.range(-0.012, 0.01);
  B.box('wood', railX, railY, middle, 0.2, 0.045, bentSpacing + 0.16, {
    grain: 2,
    rx: rand.range(-0.006, 0.006),
    ry: rand.range(-0.01, 0.01),
    ...(rand.chance(0.12)
      ? { tint: freshTint(rand), data: woodData(rand.next(), 0.3) }
      : weatheredWood(rand, 0.7, 1)),
  });

  const ends = [deck + 0.48 + rand.range(-0.012, 0.012), deck + 0.48 + rand.range(-0.012, 0.012)];
  // One draw decides the lower rail: 0.03 leaves it out, 0.07 drops one end by 0.15 to 0.35, and
  // 0.5 keeps both ends up.
  const state = rand.next();
  if (state > 0.04) {
    // Some have come off their nail at one end.
    if (state < 0.1) ends[rand.chance(0.5) ? 0 : 1] -= rand.range(0.15, 0.35);
    const inner = pierX + side * 1.29;
    B.beam('wood', [inner, ends[0], z0 - 0.05], [inner, ends[1], z1 + 0.05], 0.05, 0.14, weatheredWood(rand));
  }
  // The collider keeps to the unshaken line and reaches from the deck to 1.1 above it, even where
  // the lower rail is absent.
  colliders.addBox(new Vector3(x, deck + 0.55, middle), new Vector3(0.09, 0.55, bentSpacing / 2), 0, {
    tag: 'pierRail',
  });
}

/** Lamps on alternating sides, their arms over the deck. */
export function addWalkwayLamps(ctx: PierContext, info: HangingList) {
  for (const [k, t] of [3, 8, 13, 18, 23, 28].entries()) {
    const side = k % 2 ? 1 : -1;
    // The post stands 0.1 inside the deck's edge and 0.32 past its row, clear of the pile there.
    // For `k` = 0 the side is -1 and the yaw a positive quarter turn.
    const x = pierX + side * (halfW - 0.1);
    addPierLamp(ctx, info, x, walkwayBents[t] + 0.32, (-side * Math.PI) / 2);
  }
}
