/*
 * Furnishes the head with seats, tools, cargo and buoys. Heights follow `deck`, but nearly all x
 * and z values are fixed world coordinates, so a change to the pier's position or size in
 * `WorldLayout` means moving them by hand. Colliders are placed separately from the props and
 * repeat their positions, so the two must be edited together.
 */
import { Vector3 } from 'three';
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import { addCleaningTable } from '../props/addCleaningTable.ts';
import { addBuoyString } from '../props/buoys.ts';
import { addBench, addBucket } from '../props/furniture.ts';
import { addLifeRing } from '../props/mooring.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { pierDims, railPostTop } from './pierDims.ts';

const { deck, headX0 } = pierDims;
const rodTint = hexColor(0x2a2a2a);

/** Where people sit, gut fish and leave their rods. */
export function addHeadFurniture(ctx: VillageBuildContext) {
  const { B, rand, colliders } = ctx;
  // `halfY` serves as both half height and lift, so the box stands on the deck: 0.45 covers 0 to
  // 0.9 above it.
  const addBox = (tag: string, x: number, z: number, halfX: number, halfY: number, halfZ: number) =>
    colliders.addBox(new Vector3(x, deck + halfY, z), new Vector3(halfX, halfY, halfZ), 0, { tag });

  addBench(B, 52.4, deck, 39.05, 0, 1.7, rand.next());
  addBox('bench', 52.4, 39, 0.85, 0.45, 0.3);
  addLifeRing(B, 55.8, deck + 0.58, 39.87, 0, rand.next());
  addCleaningTable(B, 58.3, deck, 39.1, 0, rand.next());
  addBox('table', 58.3, 39.1, 0.7, 0.45, 0.35);
  addBucket(B, 59.3, deck, 39.25, propPalette.blue, rand.next());
  addFishingRod(ctx, 56.55, 0.35);
  addFishingRod(ctx, 56.9, 0.28);
}

/** A rod with its reel, leaning over the rail. */
function addFishingRod({ B, rand, colliders }: VillageBuildContext, x: number, lean: number) {
  // The foot stands at z 39.5 and the tip's z follows from `lean`: 0.35 gives 2.6 * tan(0.35) =
  // 0.95, so the tip ends near 40.7, and 0.28 brings it to about 40.5.
  B.rod('hard', [x, deck + 0.01, 39.5], [x + 0.25, deck + 2.6, 39.75 + 2.6 * Math.tan(lean)], 0.016, 0.005, {
    segs: 5,
    tint: rodTint,
    data: hardData(rand.next(), 0, 0.3, 0.35),
  });
  B.cyl('hard', x + 0.02, deck + 0.35, 39.57, 0.04, 0.04, 0.05, {
    capBot: true,
    rz: -Math.PI / 2,
    tint: propPalette.galv,
    data: hardData(rand.next(), 0, 0.8, 0.35),
  });
  // Outside the rail, for the birds.
  colliders.addCylinder(x + 0.17, 40.1, 0.35, deck + 1.1, deck + 2.6, { tag: 'fishingRod' });
}

type Stock = readonly [x: number, lift: number, z: number, yaw: number];

/**
 * A lift of 0.4 sets the last crate on top of the others.
 */
const crates: readonly Stock[] = [
  [49.25, 0, 34.35, 0.05],
  [49.25, 0, 34.8, -0.04],
  [49.95, 0, 34.55, 1.57],
  [49.3, 0.4, 34.55, 0.2],
];
const traps: readonly Stock[] = [
  [50.1, 0, 38.55, 0.02],
  [50.1, 0, 39.1, -0.03],
  [51.05, 0, 38.6, 0.05],
  [50.3, 0.31, 38.8, 0.12],
  [50.5, 0.31, 38.75, 1.2],
];

/** Crates, traps and barrels, waiting to be loaded or carried ashore. */
export function addHeadCargo({ inst, rand, colliders }: VillageBuildContext) {
  // Each crate takes three draws for its tint, so adding or removing one shifts the random numbers
  // of what is built later.
  for (const [x, lift, z, yaw] of crates) {
    const tint: Rgb = [rand.range(0.85, 1.1), rand.range(0.85, 1.05), rand.range(0.82, 1)];
    inst.add('crate', x, deck + lift, z, yaw, tint);
  }
  // One box wraps the stack, x 49 to 50.1 and z 34.15 to 35.05, and its height of 0.8 takes in
  // both layers. A crate moved beyond that needs a larger box.
  colliders.addBox(new Vector3(49.55, deck + 0.4, 34.6), new Vector3(0.55, 0.4, 0.45), 0, { tag: 'crates' });
  for (const [x, lift, z, yaw] of traps) {
    const tint: Rgb = [rand.range(0.85, 1.05), rand.range(0.85, 1), rand.range(0.8, 0.95)];
    inst.add('trap', x, deck + lift, z, yaw, tint);
  }
  // This box covers both layers of traps, up to 0.7 above the deck.
  colliders.addBox(new Vector3(50.55, deck + 0.35, 38.8), new Vector3(0.75, 0.35, 0.5), 0, { tag: 'traps' });
  // The barrels have fixed tints and draw nothing from the stream.
  inst.add('barrel', 48.75, deck, 36.1, 0.3, [0.9, 0.85, 0.8]);
  inst.add('barrel', 49.4, deck, 36.75, 1.1, [1.05, 1, 0.95]);
  colliders.addCylinder(48.75, 36.1, 0.32, deck, deck + 0.9, { tag: 'barrel' });
  colliders.addCylinder(49.4, 36.75, 0.32, deck, deck + 0.9, { tag: 'barrel' });
}

/** Buoys strung along the left rail. */
export function addHeadBuoys({ B, rand }: VillageBuildContext) {
  // The rail's centre is 0.3 inside the edge and its half width about 0.1, so 0.12 hangs the buoys
  // just outside it.
  const x = headX0 + 0.12;
  const y = railPostTop + 0.02;
  // The string receives the random stream itself instead of one seed.
  addBuoyString(B, [x, y, 34], [x, y, 35.9], 4, rand, 0.22);
  addBuoyString(B, [x, y, 37.1], [x, y, 38.9], 3, rand, 0.18);
}
