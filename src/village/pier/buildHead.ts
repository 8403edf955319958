/*
 * Builds the T-shaped head in three passes that share the `rows` and `columns` grid: piles with
 * caps and braces, then timbers and boards, then rails. The passes must agree on which piles carry
 * a rail, because `addHeadBents` sets the pile heights that `addHeadRails` builds on. The
 * walkway's last two piles stand in the front row and are treated as part of it.
 */
import { Vector3 } from 'three';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { addDeckPlank } from './addDeckPlank.ts';
import { addPile } from './addPile.ts';
import { addCapPair, addCrossBracing } from './pierBracing.ts';
import { capTop, pierDims, plankBottom, railPostTop } from './pierDims.ts';
import { weatheredWood } from './weatheredWood.ts';

const { x: pierX, deck, headZ0, headX0, headX1, zEnd, pileOff, stringerH } = pierDims;

/** The head's piles stand in three rows of five columns; the first row is the walkway's last. */
const rows = [headZ0 + 0.25, (headZ0 + zEnd) / 2, zEnd - 0.25];
/**
 * The outer columns stand 0.3 inside the edges with four equal gaps between, so column 2 falls on
 * the centre line.
 */
const columns = Array.from({ length: 5 }, (_, k) => headX0 + 0.3 + (k * (headX1 - headX0 - 0.6)) / 4);

export function addHeadBents(ctx: VillageBuildContext) {
  const { terrain } = ctx;
  for (const [row, z] of rows.entries()) {
    const isFront = row === 0;
    // Column 2 of the front row would block the way in from the walkway, so it gets no pile.
    const piles = columns.filter((_, column) => !(isFront && column === 2));
    for (const x of piles) {
      // In the middle row only the first column carries a rail; the others end at the caps, which
      // keeps the `headX1` side open.
      const carriesRail = row !== 1 || x === columns[0];
      addPile(ctx, x, z, carriesRail ? railPostTop : capTop, { flatTop: carriesRail });
    }
    // `addWalkwayBents` stops before capping its last row, so the front caps also need bolts at
    // those two piles.
    const bolts = isFront ? [...piles, pierX - pileOff, pierX + pileOff] : piles;
    addCapPair(ctx, z, headX0 - 0.08, headX1 + 0.08, bolts);
    for (let column = 0; column < 4; column++) {
      // The way in stays free.
      if (isFront && (column === 1 || column === 2)) continue;
      const x0 = columns[column];
      const x1 = columns[column + 1];
      addCrossBracing(ctx, x0, x1, z, Math.min(terrain.heightAt(x0, z), terrain.heightAt(x1, z)));
    }
  }
}

export function addHeadDeck(ctx: VillageBuildContext) {
  const { B, rand, colliders } = ctx;
  const middle = (headZ0 + zEnd) / 2;
  const depth = zEnd - headZ0;
  for (let x = headX0 + 0.25; x < headX1 - 0.1; x += 0.78) {
    B.box('wood', x, plankBottom - stringerH / 2, middle, 0.1, stringerH, depth - 0.05, {
      grain: 2,
      ...weatheredWood(rand, 0.7, 0.95),
    });
  }
  const count = Math.floor(depth / 0.215);
  // Rounding the count down and dividing the depth by it fills the head exactly, with rows at
  // least 0.215 apart: a depth of 6 gives 27 rows, 0.222 apart.
  for (let row = 0; row < count; row++) addPlankRow(ctx, headZ0 + ((row + 0.5) * depth) / count, row);
  colliders.addBox(
    new Vector3(pierX, deck - 0.04, middle),
    new Vector3((headX1 - headX0) / 2, 0.04, depth / 2),
    0,
    { walkable: true, tag: 'pierDeck' },
  );
}

/** Boards end to end; their joints step from row to row. */
function addPlankRow(ctx: VillageBuildContext, z: number, row: number) {
  const joints = [headX0];
  // Rows start their joints at 2.1, 3.55 or 5 from the edge, a third of the 4.35 step apart. The
  // limit keeps the last board longer than 1.2. On a head 12 wide, row 1 has joints at 3.55 and
  // 7.9, so its boards span 3.55, 4.35 and 4.1.
  for (let x = headX0 + 2.1 + 1.45 * (row % 3); x < headX1 - 1.2; x += 4.35) joints.push(x);
  joints.push(headX1);
  for (let k = 1; k < joints.length; k++) {
    const span = joints[k] - joints[k - 1];
    addDeckPlank(ctx, joints[k] - span / 2, z, span - 0.032, true);
  }
}

export function addHeadRails(ctx: VillageBuildContext) {
  const [front, middle, back] = rows;
  const [c0, c1, , c3, c4] = columns;
  // Levels alternate along the back and around the corners, so rails that meet at a post differ in
  // level.
  for (let k = 0; k < 4; k++) addHeadRail(ctx, columns[k], back, columns[k + 1], back, k % 2);
  addHeadRail(ctx, c0, front, c0, middle, 0);
  addHeadRail(ctx, c0, middle, c0, back, 1);
  addHeadRail(ctx, c0, front, c1, front, 1);
  addHeadRail(ctx, c1, front, pierX - pileOff, front, 0);
  addHeadRail(ctx, pierX + pileOff, front, c3, front, 1);
  addHeadRail(ctx, c3, front, c4, front, 0);
}

/** `level` 1 lies a little lower, so that rails that overlap at a post don't share a plane. */
function addHeadRail(
  { B, rand, colliders }: VillageBuildContext,
  x0: number,
  z0: number,
  x1: number,
  z1: number,
  level: number,
) {
  const alongX = Math.abs(x1 - x0) > Math.abs(z1 - z0);
  // The ends must be given in ascending order, since a reversed pair would make the length
  // negative.
  const length = alongX ? x1 - x0 : z1 - z0;
  const x = (x0 + x1) / 2;
  const z = (z0 + z1) / 2;
  const add = (y: number, long: number, high: number, across: number, lo: number, hi: number) => {
    const [w, d] = alongX ? [long, across] : [across, long];
    B.box('wood', x, y, z, w, high, d, { grain: alongX ? 0 : 2, ...weatheredWood(rand, lo, hi) });
  };
  // The extra 0.16 carries the top board 0.08 past each post. With its centre at 0.972 and half
  // its thickness 0.0225, its underside lies at about 0.95, on the post tops.
  add(deck + 0.972 - 0.004 * level, length + 0.16, 0.045, 0.2 - 0.006 * level, 0.65, 0.9);
  add(deck + 0.48, length, 0.14, 0.05, 0.65, 0.95);
  const half = alongX ? new Vector3(length / 2, 0.55, 0.09) : new Vector3(0.09, 0.55, length / 2);
  colliders.addBox(new Vector3(x, deck + 0.55, z), half, 0, { tag: 'pierRail' });
}
