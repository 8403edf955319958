/*
 * Builds one window on a wall whose outer face is z = 0, from thin boxes that stand out towards
 * +z. The casing comes first; then either two closed leaves fill the opening, or a sash, a pane
 * and shutters do. Parts draw their finishes from the shared random stream as they are built, so
 * reordering them changes the look of whatever is drawn later.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { quadShape } from '../../render/kit/shapes/quadShape.ts';
import type { RandomStream } from '../RandomStream.ts';
import { addShutters } from './addShutters.ts';
import { accentWood, FACES, type OpeningStyle, trimWood, windowGlass } from './OpeningStyle.ts';

export interface WindowStyle extends OpeningStyle {
  /** Shuttered tight: no glass, no light. */
  closed: boolean;
  /**
   * Handed to the accent finish of the closed leaves; a window with glass ignores it.
   */
  closedPattern: number;
}

/** An opening in a wall whose outer face is the plane z = 0: its middle along x, its sill's height, its size. */
export interface Opening {
  cx: number;
  sill: number;
  w: number;
  h: number;
}

const SIDES = [-1, 1] as const;
const CASING = 0.085;

/** Builds a cased window; returns its middle on the wall if it glows at night. */
export function addWindow(
  kit: MeshKit,
  rand: RandomStream,
  cx: number,
  sill: number,
  w: number,
  h: number,
  style: WindowStyle,
): { x: number; y: number } | undefined {
  const opening = { cx, sill, w, h };
  addCasing(kit, rand, opening, style);
  // A closed window leaves before the draws for light and glass, so it takes fewer numbers from
  // the stream than an open one.
  if (style.closed) {
    addClosedLeaves(kit, rand, opening, style);
    return undefined;
  }
  addSash(kit, rand, opening, style);
  const middle = sill + h / 2;
  // Drawn once and used twice: the glass and the returned light position must agree.
  const lit = rand.chance(style.litChance);
  // The pane ends 0.025 inside the opening, hidden behind rails 0.06 high and uprights 0.05 wide.
  const pane = quadShape(w - 0.05, h - 0.05);
  kit.part('glass', pane, cx, middle, 0.004, windowGlass(rand.next(), style, lit));
  addShutters(kit, rand, opening, style);
  return lit ? { x: cx, y: middle } : undefined;
}

function addCasing(kit: MeshKit, rand: RandomStream, { cx, sill, w, h }: Opening, style: OpeningStyle) {
  for (const side of SIDES) {
    // The inner edge meets the opening: with w = 1 the middle lies at 0.5425 and the board spans
    // 0.5 to 0.585. Its top runs 1 cm up behind the deeper head board.
    kit.box('wood', cx + (side * (w + CASING)) / 2, sill + h / 2, 0.0175, CASING, h + 0.02, 0.035, {
      grain: 1,
      skip: FACES.topAndBottom | FACES.back,
      ...trimWood(rand, style),
    });
  }
  kit.box('wood', cx, sill + h + 0.06, 0.0215, w + 0.22, 0.12, 0.043, {
    grain: 0,
    skip: FACES.back,
    ...trimWood(rand, style),
  });
  kit.box('wood', cx, sill + h + 0.13, 0.04, w + 0.27, 0.025, 0.075, { grain: 0, ...trimWood(rand, style) });
  // The sill slopes outward, so that the rain runs off.
  kit.box('wood', cx, sill - 0.025, 0.045, w + 0.25, 0.045, 0.09, {
    grain: 0,
    rx: 0.1,
    ...trimWood(rand, style),
  });
}

function addClosedLeaves(kit: MeshKit, rand: RandomStream, { cx, sill, w, h }: Opening, style: WindowStyle) {
  for (const side of SIDES) {
    // Each leaf is 6 mm narrower than half the opening, which leaves a 6 mm slit in the middle and
    // 3 mm at either side.
    kit.box('wood', cx + (side * w) / 4, sill + h / 2, 0.018, w / 2 - 0.006, h, 0.03, {
      grain: 0,
      ...accentWood(rand, style, style.closedPattern),
    });
  }
}

function addSash(kit: MeshKit, rand: RandomStream, { cx, sill, w, h }: Opening, style: OpeningStyle) {
  const rail = (y: number, z: number, height: number, depth: number) =>
    kit.box('wood', cx, y, z, w, height, depth, {
      grain: 0,
      skip: FACES.ends | FACES.back,
      ...trimWood(rand, style),
    });
  const upright = (x: number, z: number, width: number, height: number, depth: number) =>
    kit.box('wood', x, sill + h / 2, z, width, height, depth, {
      grain: 1,
      skip: FACES.topAndBottom | FACES.back,
      ...trimWood(rand, style),
    });
  rail(sill + 0.03, 0.012, 0.06, 0.024);
  rail(sill + h - 0.03, 0.012, 0.06, 0.024);
  rail(sill + h / 2, 0.016, 0.045, 0.03);
  // A hair thicker than the rails, whose ends they cover.
  upright(cx - w / 2 + 0.025, 0.0127, 0.05, h, 0.0254);
  upright(cx + w / 2 - 0.025, 0.0127, 0.05, h, 0.0254);
  // Flatter than the rails, so it passes behind them; its ends reach 1 cm under the top and bottom
  // rail.
  upright(cx, 0.01, 0.022, h - 0.1, 0.018);
}
