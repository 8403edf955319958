/*
 * Lays out samples of the wood and glass materials side by side. Constant tables and small loops
 * vary pattern, paint, weather and tint from piece to piece, and `woodData` packs these into the
 * part's data, while the tint travels beside it.
 */
import { hexColor, type Rgb } from '../../render/kit/propColors.ts';
import { quadShape } from '../../render/kit/shapes/quadShape.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { kitStand } from '../../testing/kitStand.ts';

const RAW: Rgb = [1, 1, 1];
const BLUE = hexColor(0x9cc0d8);
const CREAM = hexColor(0xf0e8d8);

/** Pattern, paint and weather of each wall. */
const WALLS = [
  [WOOD.lap, 0.55, 0.6, CREAM],
  [WOOD.batten, 0.6, 0.6, BLUE],
  [WOOD.tongueAndGroove, 0.5, 0.8, CREAM],
  [WOOD.planks, 0, 0.3, RAW],
] as const;

/** Walls with a lit and a dark window, a deck with its path, and posts and beams with their cut ends. */
export default kitStand(kit => {
  WALLS.forEach(([pattern, paint, weather, tint], i) => {
    // `woodData` takes weather before paint, the reverse of a `WALLS` row: the first wall passes
    // 0.6, then 0.55.
    const data = woodData(0.13 + 0.37 * i, weather, paint, pattern);
    kit.box('wood', -1.8 + 1.2 * i, 1, -0.6, 1.18, 2, 0.1, { grain: 0, tint, data });
  });
  for (const [i, lit] of [1, 0].entries()) {
    const x = -1.8 + 1.2 * i;
    kit.box('wood', x, 1.2, -0.53, 0.8, 1, 0.06, { tint: CREAM, data: woodData(0.5 + i, 0.7, 0.6) });
    // The pane stands at −0.495, just ahead of its frame's front at −0.53 + 0.06 / 2 = −0.5, so
    // that the two do not fight for depth.
    kit.part('glass', quadShape(0.7, 0.9), x, 1.2, -0.495, { tint: BLUE, data: [0.5 + 0.2 * i, 0, lit, 0] });
  }
  for (let i = 0; i < 6; i++) {
    const data = woodData(0.17 * i + 0.05, 0.8, -1.8, WOOD.deck);
    // Boards 0.2 wide every 0.21 leave gaps of 0.01.
    kit.box('wood', -1, 0.28, -0.3 + 0.21 * i, 2.6, 0.05, 0.2, { grain: 0, data });
  }
  for (const [i, paint] of [0, 0.6].entries()) {
    const post = { tint: paint ? BLUE : RAW, data: woodData(0.4 + i, 0.5, paint), segs: 14 };
    kit.cyl('wood', 0.75 + 0.5 * i, 0, 0.1, 0.1, 0.12, 0.8, post);
    const beam = { tint: paint ? CREAM : RAW, data: woodData(0.7 + i, 0.2, paint) };
    // The second beam lies 0.2 higher, which is one beam's height, and is 0.2 shorter.
    kit.box('wood', 1.2, 0.1 + 0.2 * i, 0.7, 1.2 - 0.2 * i, 0.2, 0.2, beam);
  }
});
