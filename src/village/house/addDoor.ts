/*
 * Builds a front door out of boxes and a turned knob, placed around `cx` and upward from `floor`,
 * with z growing out of the wall. The leaf comes first, then the frame, cap and threshold around
 * it, then the optional glass and the knob. One random stream passes through all the parts, so
 * reordering calls that draw from it changes the looks of what follows.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { quadShape } from '../../render/kit/shapes/quadShape.ts';
import { WOOD } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import { accentWood, bareWood, brass, type OpeningStyle, trimWood, windowGlass } from './OpeningStyle.ts';

/** Radius and height, from the rose on the leaf to the end of the knob. */
const KNOB = [
  [0, 0],
  [0.012, 0],
  [0.012, 0.03],
  [0.028, 0.045],
  [0, 0.065],
] as const;

/** The front door, in a wall whose outer face is the plane z = 0. */
export function addDoor(kit: MeshKit, rand: RandomStream, cx: number, floor: number, style: OpeningStyle) {
  kit.box('wood', cx, floor + 1.04, 0.012, 0.92, 2.08, 0.045, {
    grain: 1,
    ...accentWood(rand, style, WOOD.tongueAndGroove),
  });
  for (const x of [cx - 0.505, cx + 0.505]) {
    // The leaf ends 0.46 from `cx`, and a jamb 0.09 wide centred at 0.505 begins right there.
    kit.box('wood', x, floor + 1.06, 0.02, 0.09, 2.12, 0.04, { grain: 1, ...trimWood(rand, style) });
  }
  kit.box('wood', cx, floor + 2.18, 0.024, 1.16, 0.14, 0.048, { grain: 0, ...trimWood(rand, style) });
  kit.box('wood', cx, floor + 2.26, 0.045, 1.22, 0.025, 0.09, { grain: 0, ...trimWood(rand, style) });
  kit.box('wood', cx, floor + 0.015, 0.05, 1.04, 0.03, 0.1, { grain: 0, ...bareWood(rand, 0.7) });
  if (style.doorGlass) addDoorGlass(kit, rand, cx, floor + 1.55, style);
  // The quarter turn about x points the lathe's axis out of the wall; 0.035 is just past the
  // leaf's front face at 0.0345.
  kit.lathe('hard', cx + 0.36, floor + 0.98, 0.035, KNOB, { segs: 8, rx: Math.PI / 2, ...brass(rand) });
}

function addDoorGlass(kit: MeshKit, rand: RandomStream, cx: number, y: number, style: OpeningStyle) {
  kit.box('wood', cx, y, 0.04, 0.56, 0.5, 0.012, { grain: 0, ...trimWood(rand, style) });
  const seed = rand.next();
  // The pane lies 0.001 in front of the frame board, whose face is at 0.046, because coplanar
  // faces would flicker.
  kit.part('glass', quadShape(0.46, 0.4), cx, y, 0.047, windowGlass(seed, style, rand.chance(0.5)));
  kit.box('wood', cx, y, 0.049, 0.02, 0.4, 0.006, { grain: 1, ...trimWood(rand, style) });
}
