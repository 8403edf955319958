import { Vector3 } from 'three';
import { propPalette } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { bentSpacing, capBottom, pierDims } from './pierDims.ts';
import { freshWood, weatheredWood } from './weatheredWood.ts';

const { capH } = pierDims;

/** The two timbers that clasp a row of piles, with a bolt head outside at every x of `bolts`. */
export function addCapPair(
  ctx: VillageBuildContext,
  z: number,
  x0: number,
  x1: number,
  bolts: readonly number[],
) {
  const { B, rand, colliders } = ctx;
  const middle = (x0 + x1) / 2;
  const y = capBottom + capH / 2;
  for (const side of [-1, 1]) {
    B.box('wood', middle, y, z + 0.2 * side, x1 - x0, capH, 0.09, {
      grain: 0,
      ...weatheredWood(rand, 0.7, 0.95),
    });
    for (const x of bolts) {
      B.cyl('hard', x, y, z + 0.245 * side, 0.022, 0.026, 0.022, {
        segs: 5,
        rx: (side * Math.PI) / 2,
        tint: propPalette.iron,
        data: hardData(rand.next(), 0.85, 0.4, 0.6),
      });
    }
  }
  const half = new Vector3((x1 - x0) / 2, capH / 2, 0.25);
  colliders.addBox(new Vector3(middle, y, z), half, 0, { tag: 'pierCap' });
}

/** Planks nailed across two neighbouring piles of a row, where the ground leaves room for them. */
export function addCrossBracing(ctx: VillageBuildContext, x0: number, x1: number, z: number, ground: number) {
  const { B, rand } = ctx;
  const top = capBottom - 0.12;
  const bottom = Math.max(ground + 0.35, top - 4.2);
  if (top - bottom < 0.9) return;
  const which = rand.next();
  if (which > 0.12) addBrace(ctx, [x0, top, z + 0.185], [x1, bottom, z + 0.185]);
  if (which < 0.84) addBrace(ctx, [x0, bottom, z - 0.185], [x1, top, z - 0.185]);
  if (rand.chance(0.25)) {
    const y = bottom + 0.3;
    const far = y + rand.range(-0.06, 0.06);
    const wood = weatheredWood(rand, 0.85, 1);
    B.beam('wood', [x0 - 0.1, y, z + 0.235], [x1 + 0.1, far, z + 0.235], 0.05, 0.18, wood);
  }
}

type Point = [x: number, y: number, z: number];

function addBrace({ B, rand }: VillageBuildContext, a: Point, b: Point) {
  a[1] += rand.range(-0.18, 0.18);
  b[1] += rand.range(-0.18, 0.18);
  const height = rand.range(0.17, 0.22);
  const wood = rand.chance(0.2) ? freshWood(rand, 0.25, 0.5) : weatheredWood(rand, 0.8, 1);
  B.beam('wood', a, b, 0.05, height, wood);
}

/** A plank along the outside of the walkway's piles, from the row at `z` to the next. */
export function addLongBrace(ctx: VillageBuildContext, x: number, z: number, ground: number) {
  const { B, rand } = ctx;
  const upper = capBottom - 0.2;
  const lower = Math.max(ground + 0.4, upper - 3.2);
  if (upper - lower <= 0.9 || !rand.chance(0.85)) return;
  const rises = rand.chance(0.3);
  // Both ends reach past the piles that they are nailed to.
  const near = z - 0.3 + rand.range(0, 0.2);
  const far = z + bentSpacing + 0.3 - rand.range(0, 0.2);
  const height = rand.range(0.17, 0.22);
  const [from, to] = rises ? [lower, upper] : [upper, lower];
  B.beam('wood', [x, from, near], [x, to, far], 0.05, height, weatheredWood(rand, 0.8, 1));
}
