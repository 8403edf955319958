import { propPalette } from '../../render/kit/propColors.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import { kitStand } from '../../testing/kitStand.ts';

/** Piles, an iron pipe and a rope in the sea, which grows on them as far up as it reaches. */
export default kitStand(
  kit => {
    for (const [i, x] of [-0.9, 0].entries()) {
      kit.cyl('wood', x, -2.5, 0, 0.14, 0.17, 4.6, { data: woodData(0.3 + i, 0.8), segs: 14 });
    }
    kit.beam('wood', [-1.4, 1.7, 0.2], [0.6, 1.7, 0.2], 0.12, 0.2, { data: woodData(0.8, 0.8) });
    const { galv, rope } = propPalette;
    kit.cyl('hard', 0.8, -2.5, 0, 0.08, 0.08, 4.4, { tint: galv, data: hardData(0.4, 0.4, 0.9, 0.4) });
    kit.rod('hard', [1.1, -2, 0.2], [1, 2, 0], 0.02, 0.02, { tint: rope, data: [0.2, 0, 0, 2.02] });
  },
  { water: true, size: 4, lookAt: [0, 0.7, 0] },
);
