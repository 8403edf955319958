/*
 * Adds shutters to a window according to `style.shutters`; a value other than the three tested
 * here adds nothing. Leaves and panel are built in a pushed frame whose origin is the hinge, so
 * one angle swings all their boards together. Each push needs its pop, or later parts would land
 * in the hinge's frame.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { WOOD } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import type { Opening } from './addWindow.ts';
import { accentWood, bareWood, FACES, type OpeningStyle } from './OpeningStyle.ts';

/** Shutters of an open window: two leaves that stand ajar, or one panel propped out from the top. */
export function addShutters(kit: MeshKit, rand: RandomStream, opening: Opening, style: OpeningStyle) {
  if (style.shutters === 'bahama') {
    addProppedPanel(kit, rand, opening, style);
  } else if (style.shutters === 'louver' || style.shutters === 'board') {
    addLeaf(kit, rand, opening, style, -1);
    addLeaf(kit, rand, opening, style, 1);
  }
}

function addLeaf(
  kit: MeshKit,
  rand: RandomStream,
  { cx, sill, w, h }: Opening,
  style: OpeningStyle,
  side: -1 | 1,
) {
  const louver = style.shutters === 'louver';
  // Two closed leaves would cover the window with a little to spare: for a width of 1 each is 0.53
  // wide.
  const width = w / 2 + 0.03;
  const height = h + 0.05;
  const middle = sill + h / 2;
  const ajar = rand.range(0.02, 0.45);
  // The angle changes sign with the side, so the leaves mirror each other, while each draws its
  // own opening.
  kit.pushAt(cx + side * (w / 2 + 0.085), 0, 0.03, -side * ajar);
  kit.box('wood', side * (width / 2 + 0.01), middle, 0.016, width, height, 0.028, {
    grain: 0,
    ...accentWood(rand, style, louver ? WOOD.louver : WOOD.tongueAndGroove),
  });
  if (louver) {
    for (const end of [-1, 1]) {
      const y = middle + end * (height / 2 - 0.035);
      kit.box('wood', side * (width / 2 + 0.01), y, 0.033, width - 0.004, 0.06, 0.012, {
        grain: 0,
        skip: FACES.back,
        ...accentWood(rand, style, WOOD.plain),
      });
    }
    for (const x of [0.04, width - 0.02]) {
      // These uprights are 0.0148 thick against 0.012 for the crosspieces, so overlapping front
      // faces stay apart.
      kit.box('wood', side * x, middle, 0.033, 0.055, height - 0.12, 0.0148, {
        grain: 1,
        skip: FACES.topAndBottom | FACES.back,
        ...accentWood(rand, style, WOOD.plain),
      });
    }
  }
  kit.pop();
}

function addProppedPanel(kit: MeshKit, rand: RandomStream, { cx, sill, w, h }: Opening, style: OpeningStyle) {
  const width = w + 0.25;
  const height = h + 0.12;
  const hinge = sill + h + 0.14;
  const propped = rand.range(0.45, 0.75);
  // The panel hangs down from the hinge, and the negative turn about x swings its lower edge
  // outward.
  kit.pushAt(cx, hinge, 0.05, 0, -propped);
  kit.box('wood', 0, -height / 2, 0.015, width, height, 0.03, {
    grain: 0,
    ...accentWood(rand, style, WOOD.louver),
  });
  kit.box('wood', 0, -height + 0.028, 0.035, width, 0.06, 0.015, {
    grain: 0,
    ...accentWood(rand, style, WOOD.plain),
  });
  kit.pop();

  // After the pop the panel's angle no longer applies, so its lower edge is worked out here. With
  // the hinge at 2.24, a height of 1.32 and an angle of 0.6, it lies at y = 1.15 and z = 0.80.
  const edgeY = hinge - height * Math.cos(propped);
  const edgeZ = 0.05 + height * Math.sin(propped);
  for (const side of [-1, 1]) {
    const x = cx + side * (width / 2 - 0.08);
    // The bars rise from just below the sill to slightly inside that edge, so their ends don't
    // show past the panel.
    kit.rod('wood', [x, sill - 0.02, 0.07], [x, edgeY + 0.02, edgeZ - 0.02], 0.012, 0.012, {
      segs: 4,
      ...bareWood(rand, 0.8),
    });
  }
}
