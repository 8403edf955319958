/*
 * Fills the yards from the tables and a few fixed spots: fences, clotheslines, racks, stock, a
 * boat on trestles, a bucket and path lights. The steps draw from one `rand` in turn, so their
 * order is part of how the yards look. Poles go up before their line, because the line is strung
 * between the points they return.
 */
import { Vector3 } from 'three';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { addRowboat } from '../boats/addRowboat.ts';
import { addWalkLight } from '../burningLamps.ts';
import { addClothesline } from '../props/addClothesline.ts';
import { addFence } from '../props/addFence.ts';
import { addBucket } from '../props/furniture.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { addGroundProps } from './groundProps.ts';
import { addFishRack, addRackOfNets } from './racks.ts';
import { clotheslines, fences, laundry, pathLights, yardStock } from './yardTables.ts';

/** Fences, laundry, lamps and everything else between the houses. */
export function addYardProps(ctx: VillageBuildContext) {
  const { B, terrain, rand, colliders } = ctx;
  const groundAt = (x: number, z: number) => terrain.heightAt(x, z);
  for (const { points, style, color } of fences) {
    addFence(B, points, groundAt, style, color, rand.next(), colliders);
  }
  for (const [a, b] of clotheslines) {
    const from = addPole(ctx, a);
    const to = addPole(ctx, b);
    addClothesline(B, from, to, rand, laundry);
  }
  addFishRack(ctx, 67, -118.5, -0.25, 2.4);
  addRackOfNets(ctx, 5.5, -136.5, 0.35, 3, hexColor(0x6a5a8a));
  addGroundProps(ctx, yardStock);
  addBoatOnTrestles(ctx);
  addBucket(B, 86.9, terrain.heightAt(86.9, -122.6), -122.6, propPalette.blue, rand.next());
  for (const [x, z] of pathLights) addWalkLight(ctx, x, z);
}

/** Returns where the line is tied. */
function addPole(
  { B, terrain, rand, colliders }: VillageBuildContext,
  [x, z]: readonly [x: number, z: number],
) {
  const ground = terrain.heightAt(x, z);
  // From 0.3 below the ground, 2.5 long: the top is at 2.2, and the line is tied 0.1 under it.
  B.cyl('wood', x, ground - 0.3, z, 0.04, 0.05, 2.5, { segs: 6, data: woodData(rand.next(), 0.9) });
  colliders.addCylinder(x, z, 0.06, ground - 0.3, ground + 2.2, { tag: 'pole' });
  return [x, ground + 2.1, z] as const;
}

/** A boat that is being painted. */
function addBoatOnTrestles({ B, terrain, rand, colliders }: VillageBuildContext) {
  const x = 88.2;
  const z = -124.5;
  const yaw = 1.2;
  const ground = terrain.heightAt(x, z);
  addRowboat(B, x, ground + 0.55, z, yaw, {
    upsideDown: true,
    seed: rand.next(),
    hull: hexColor(0xc9463a),
    bottom: hexColor(0x2d2d2d),
    trim: propPalette.white,
  });
  // The gunwales curve down toward the bow, and lie on bars that reach across.
  for (const { along, height } of [
    { along: 1.2, height: 0.45 },
    { along: -1.2, height: 0.51 },
  ]) {
    // The boat's length runs along (sin yaw, cos yaw), so 1.2 along it is about 1.12 in x and 0.43
    // in z. Both trestles use the ground under the boat's middle.
    B.pushAt(x + along * Math.sin(yaw), ground, z + along * Math.cos(yaw), yaw);
    // A function, so that each piece of wood draws its own seed.
    const wood = () => ({ data: woodData(rand.next(), 0.85) });
    B.box('wood', 0, height - 0.035, 0, 1.5, 0.07, 0.09, { grain: 0, ...wood() });
    // For a height of 0.45 the legs reach from 0.25 below the ground to 0.40 above, into the bar,
    // which spans 0.38 to 0.45.
    for (const side of [-0.4, 0.4])
      B.box('wood', side, height / 2 - 0.15, 0, 0.07, height + 0.2, 0.07, { grain: 1, ...wood() });
    B.pop();
  }
  // One box, from the ground to 1.2 above it, stands for boat and trestles together.
  colliders.addBox(new Vector3(x, ground + 0.6, z), new Vector3(0.75, 0.6, 2), yaw, { tag: 'rowboat' });
}
