/*
 * Assembles a barrel from a bulging wall of staves, two rims, two recessed heads and four iron
 * hoops. One function gives the wall's radius at any height, and the hoops use it too, so they
 * follow a change of the bulge.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import type { Profile } from '../../render/kit/shapes/latheShape.ts';
import { hardData, WOOD, woodData } from '../../render/kit/vertexData.ts';

const HEIGHT = 0.88;
const SEGS = 14;
const HOOPS = [0.08, 0.26, 0.62, 0.8];
/** How deep the two heads sit between the ends of the staves. */
const RECESS = 0.05;

/** The ends of the staves and their inner side down to the head. */
const RIMS: readonly Profile[] = [
  [
    [0.25, HEIGHT],
    [0.232, HEIGHT],
    [0.232, HEIGHT],
    [0.238, HEIGHT - RECESS],
  ],
  [
    [0.238, RECESS],
    [0.232, 0],
    [0.232, 0],
    [0.25, 0],
  ],
];

/**
 * Half a sine wave: 0.25 at both ends and 0.285 at mid height, 0.44.
 */
const bulge = (height: number) => 0.25 + 0.035 * Math.sin((Math.PI * height) / HEIGHT);

/** A barrel that stands on the origin. */
export function buildBarrel(kit: MeshKit): MeshKit {
  const planks = { segs: SEGS, rRef: 0.27, data: woodData(0.3, 0.55, 0, WOOD.planks) };
  const staves = Array.from({ length: 7 }, (_, i) => (HEIGHT * i) / 6);
  kit.lathe(
    'wood',
    0,
    0,
    0,
    staves.map(height => [bulge(height), height]),
    planks,
  );
  for (const rim of RIMS) kit.lathe('wood', 0, 0, 0, rim, planks);
  const head = { segs: SEGS, tint: [0.95, 0.9, 0.85], data: woodData(0.7, 0.6, 0, WOOD.boards) } as const;
  // Its top at 0.83 meets the rim's inner end. The radius of 0.255 lies between rim and staves
  // there, which hides the edge.
  kit.cyl('wood', 0, HEIGHT - RECESS - 0.01, 0, 0.255, 0.255, 0.01, head);
  kit.cyl('wood', 0, RECESS, 0, 0.255, 0.255, 0.01, { ...head, capTop: false, capBot: true });
  for (const height of HOOPS) {
    // The hoop is straight while the staves curve, so 0.004 has to clear them over its whole
    // width: the lowest hoop has a radius of 0.2639, and the staves reach 0.2628 at its upper
    // edge.
    const radius = bulge(height) + 0.004;
    kit.cyl('hard', 0, height - 0.025, 0, radius, radius, 0.05, {
      segs: SEGS,
      capTop: false,
      tint: propPalette.iron,
      data: hardData(0.4, 0.45, 0.45, 0.55),
    });
  }
  return kit;
}
