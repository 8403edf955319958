/*
 * Sets out the beach from the tables: boats and wreck first, then oars, racks, stock, buoys, rope
 * coils and mooring posts, each at the terrain's height. The draws share one `rand`, so moving a
 * step changes the look of what follows. Boats, wreck and net racks each add a circle to the
 * returned footprints; the other props claim no ground.
 */
import { Vector3 } from 'three';
import { propPalette } from '../../render/kit/propColors.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { addRowboat } from '../boats/addRowboat.ts';
import { addWreckRibs } from '../boats/addWreckRibs.ts';
import { slopeUnderBoat } from '../boats/slopeUnderBoat.ts';
import { addBuoy } from '../props/buoys.ts';
import { addOar } from '../props/furniture.ts';
import { addRopeCoil } from '../props/mooring.ts';
import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';
import { beachStock, buoyColors, netRacks, oars, rowboats, strandedBuoys, wreck } from './beachTables.ts';
import { addGroundProps } from './groundProps.ts';
import { addFishRack, addRackOfNets } from './racks.ts';

const { rope, ropeBlue } = propPalette;

/** What fishermen leave on the beach. Returns the ground it takes. */
export function addBeachProps(ctx: VillageBuildContext): VillageFootprint[] {
  const { B, terrain, rand } = ctx;
  const footprints = addBoats(ctx);
  for (const { from, to } of oars) {
    const [a, b] = [from, to].map(([x, lift, z]) => [x, terrain.heightAt(x, z) + lift, z] as const);
    addOar(B, a, b, rand.next(), propPalette.red);
  }
  for (const { x, z, yaw, color } of netRacks) {
    addRackOfNets(ctx, x, z, yaw, 3.2, color);
    footprints.push({ x, z, r: 2.2, kind: 'prop' });
  }
  addFishRack(ctx, 73.8, -69.5, 0.2, 2.6);
  addGroundProps(ctx, beachStock);
  for (const [x, z] of strandedBuoys) {
    const [a, b] = rand.pick(buoyColors);
    const shape = rand.chance(0.5) ? 0 : 2;
    const seed = rand.next();
    // A roll of 1.4, about 80 degrees, lays the buoy nearly flat.
    addBuoy(B, x, terrain.heightAt(x, z) - 0.02, z, a, b, shape, seed, { rz: 1.4, ry: rand.range(0, 6) });
  }
  addRopeCoil(B, 59.6, terrain.heightAt(59.6, -59.2), -59.2, 0.08, 0.34, 5, rand.next());
  addRopeCoil(B, 90.4, terrain.heightAt(90.4, -52.4), -52.4, 0.08, 0.28, 4, rand.next(), ropeBlue);
  addMooringPosts(ctx);
  return footprints;
}

function addBoats({ B, terrain, rand, colliders }: VillageBuildContext): VillageFootprint[] {
  const footprints: VillageFootprint[] = [];
  // Adds collider and footprint from the same x and z. `half` holds half extents, so a rowboat's
  // box is 1.44 wide and 4 long.
  const takeGround = (tag: string, x: number, z: number, half: Vector3, yaw: number, r: number) => {
    colliders.addBox(new Vector3(x, terrain.heightAt(x, z) + 0.4, z), half, yaw, { tag });
    footprints.push({ x, z, r, kind: 'prop' });
  };
  for (const { x, z, yaw, lift, look } of rowboats) {
    const { rx, rz } = slopeUnderBoat((px, pz) => terrain.heightAt(px, pz), x, z, yaw);
    // Upturned boats have no `rz` of their own. Where there is one it adds to the slope's, and
    // since `pose` is spread after `look`, the sum wins over the table's value.
    const heel = 'rz' in look ? look.rz : 0;
    const pose = { rx, rz: rz + heel, seed: rand.next() };
    addRowboat(B, x, terrain.heightAt(x, z) + lift, z, yaw, { ...look, ...pose });
    takeGround('rowboat', x, z, new Vector3(0.72, 0.45, 2), yaw, 2.4);
  }
  const { x, z, yaw } = wreck;
  const ribs = { rz: 0.22, beam: 3.1, depth: 1.05 };
  addWreckRibs(B, x, terrain.heightAt(x, z) - 0.12, z, yaw, rand, ribs);
  takeGround('wreck', x, z, new Vector3(1.3, 0.6, 3.6), yaw, 4);
  return footprints;
}

/** Five posts and the rope between them. */
function addMooringPosts({ B, terrain, rand, colliders }: VillageBuildContext) {
  let last: Vector3 | undefined;
  for (let k = 0; k < 5; k++) {
    const x = 57.8 + 1.6 * k;
    const z = -67.8 - 0.25 * k;
    const ground = terrain.heightAt(x, z);
    // Starts 0.4 under the ground and is 1.65 long, so the top is at 1.25, where the collider ends
    // too.
    B.cyl('wood', x, ground - 0.4, z, 0.06, 0.07, 1.65, { segs: 6, data: woodData(rand.next(), 0.95) });
    colliders.addCylinder(x, z, 0.08, ground - 0.4, ground + 1.25, { tag: 'post' });
    const tie = new Vector3(x, ground + 1.15, z);
    // The first post has nothing to be tied to, so five posts get four ropes.
    if (last) {
      const middle = last.clone().lerp(tie, 0.5);
      middle.y -= 0.2;
      B.tube('rope', [last, middle, tie], 0.014, { radial: 4, tint: rope, data: [rand.next(), 0, 0, 0] });
      // Yaw turns the box's long x axis toward (cos, -sin) in x and z, hence the flipped z
      // difference: 0.25 over 1.6 gives about 0.155.
      const along = Math.atan2(last.z - tie.z, tie.x - last.x);
      const half = new Vector3(last.distanceTo(tie) / 2, 0.1, 0.03);
      colliders.addBox(middle, half, along, { tag: 'rope' });
    }
    last = tie;
  }
}
