/*
 * Furnishes the plaza and registers what each piece needs beyond its mesh: colliders for benches,
 * lamp post and barrels, and a light for the lamp. Heights are read from the terrain on the spot,
 * so the ground has to be levelled before this runs. The returned circle is the table's own, with
 * a kind added.
 */
import { Vector3 } from 'three';
import { hexColor, type Rgb } from '../../render/kit/propColors.ts';
import { lampColors } from '../burningLamps.ts';
import { addBench } from '../props/furniture.ts';
import { addLampPost } from '../props/lamps.ts';
import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';
import { plaza } from './buildings.ts';
import { addBarrelCollider } from './groundProps.ts';

const benches = [
  { x: 36.2, z: -108.2, yaw: 0.9, tint: hexColor(0x4f8fa0) },
  { x: 45.8, z: -108.6, yaw: -0.85, tint: hexColor(0xb05a45) },
];

/** Where the village meets: two benches, a lamp and the stall's barrels. */
export function addPlaza(ctx: VillageBuildContext): VillageFootprint {
  const { B, terrain, rand, colliders, lights, inst } = ctx;
  for (const { x, z, yaw, tint } of benches) {
    const ground = terrain.heightAt(x, z);
    addBench(B, x, ground, z, yaw, 1.6, rand.next(), tint);
    colliders.addBox(new Vector3(x, ground + 0.45, z), new Vector3(0.85, 0.45, 0.3), yaw, { tag: 'bench' });
  }

  const lamp = { x: 44.3, z: -106.2 };
  const foot = terrain.heightAt(lamp.x, lamp.z);
  const position = addLampPost(B, lamp.x, foot, lamp.z, -2.4, 3.3, rand.next());
  // The light sits where `addLampPost` says it is, not at the foot.
  lights.push({ position, color: lampColors.post, intensity: 5, kind: 'lampPost' });
  colliders.addCylinder(lamp.x, lamp.z, 0.1, foot, foot + 3.4, { tag: 'lampPost' });

  for (const [x, z] of [
    [37.4, -115.6],
    [38.1, -116.1],
  ]) {
    const yaw = rand.range(0, 6);
    // Red varies while green and blue stay fixed, so the two barrels differ a little in warmth.
    const tint: Rgb = [rand.range(0.85, 1.05), 0.92, 0.85];
    inst.add('barrel', x, terrain.heightAt(x, z) - 0.02, z, yaw, tint);
    addBarrelCollider(ctx, x, z);
  }
  return { ...plaza, kind: 'plaza' };
}
