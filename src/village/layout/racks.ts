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
  const groundAt = (t: number, r: number) => terrain.heightAt(x + t * cos + r * sin, z - t * sin + r * cos);
  addNetRack(B, x, terrain.heightAt(x, z), z, yaw, length, color, rand.next(), groundAt);
  for (const t of [-length / 2, length / 2]) {
    const ground = groundAt(t, 0);
    colliders.addCylinder(x + t * cos, z - t * sin, 0.1, ground - 0.4, ground + 2, { tag: 'rack' });
  }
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
