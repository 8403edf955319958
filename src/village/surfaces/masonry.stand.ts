/*
 * Lines up samples of stone, metal and rope, so that their surfaces can be compared in one view.
 */
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import { kitStand } from '../../testing/kitStand.ts';

const { iron, galv, brass, red, rope } = propPalette;

/** Tint, rust, metalness and roughness. */
const FITTINGS = [
  [iron, 0.6, 0.9, 0.5],
  [galv, 0.15, 0.9, 0.35],
  [brass, 0, 1, 0.25],
  [red, 0.5, 0.1, 0.5],
] as const;

/** Bare, plastered and rubble walls, with metal fittings and a coil of rope before them. */
export default kitStand(kit => {
  // The style is the second value of the data. Walls 1.48 wide stand 1.5 apart, which leaves a gap
  // of 0.02.
  for (const style of [0, 1, 2]) {
    const data = [0.3 + style, style, 0, 0] as const;
    kit.box('stone', -1.5 + 1.5 * style, 1, -0.6, 1.48, 2, 0.2, { grain: 0, tint: hexColor(0xf0e8d8), data });
  }
  FITTINGS.forEach(([tint, rust, metal, rough], i) => {
    const data = hardData(0.1 + 0.3 * i, rust, metal, rough);
    kit.cyl('hard', -1.4 + 0.4 * i, 0, 0.3, 0.13, 0.13, 0.4, { tint, data, segs: 24 });
  });
  // Closed rings stand in for a coil. They are 0.05 thick but only 0.045 apart, so each sinks
  // slightly into the next.
  for (let i = 0; i < 4; i++) {
    const coil = { tint: rope, data: [0.3 * i, 0, 0, 0] as const, tubular: 32, radial: 10 };
    kit.torus('rope', 0.7, 0.03 + 0.045 * i, 0.3, 0.2, 0.025, coil);
  }
});
