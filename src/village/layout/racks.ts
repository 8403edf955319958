/*
 * Adds the two kinds of drying rack, each with one box collider a little longer than the rack. The
 * beach and the yards both use them.
 */
import { Vector3 } from 'three';
import type { Rgb } from '../../render/kit/propColors.ts';
import { addDryingRack } from '../props/addDryingRack.ts';
import { addNetRack } from '../props/addNetRack.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';

/** Nets hung up to dry, on posts that follow the ground. */
export function addRackOfNets(
  { B, terrain, rand, colliders }: VillageBuildContext,
  x: number,
  z: number,
  yaw: number,
  length: number,
  color: Rgb,
) {
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  // `t` runs along the rack and `r` across it, both turned by yaw: at a quarter turn, t = 1 is one
  // metre toward -z.
  const groundAt = (t: number, r: number) => terrain.heightAt(x + t * cos + r * sin, z - t * sin + r * cos);
  addNetRack(B, x, terrain.heightAt(x, z), z, yaw, length, color, rand.next(), groundAt);
  const middle = new Vector3(x, terrain.heightAt(x, z) + 0.9, z);
  // Reaches from 0.3 below the middle's ground to 2.1 above, which leaves some room for a slope.
  colliders.addBox(middle, new Vector3(length / 2 + 0.1, 1.2, 0.3), yaw, { tag: 'rack' });
}

/** Split fish, drying in the wind. */
export function addFishRack(
  { B, terrain, rand, colliders }: VillageBuildContext,
  x: number,
  z: number,
  yaw: number,
  length: number,
) {
  const ground = terrain.heightAt(x, z);
  addDryingRack(B, x, ground, z, yaw, length, rand.next(), rand);
  colliders.addBox(new Vector3(x, ground + 1, z), new Vector3(length / 2 + 0.15, 1, 0.75), yaw, {
    tag: 'rack',
  });
}
