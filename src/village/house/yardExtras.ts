/*
 * Dresses the outside of a house with a string of buoys, a water tank and a woodpile. `side` is a
 * sign that picks the wall. The buoys are placed in the house's own frame, so the kit must stand
 * there when they are added; tank and woodpile go through `frame.toW` and need the kit in world
 * space.
 */
import { Vector3 } from 'three';
import { addWaterTank } from '../props/addWaterTank.ts';
import { addBuoyString } from '../props/buoys.ts';
import { addWoodpile } from '../props/furniture.ts';
import type { House } from './House.ts';

/** Old buoys on a line along a side wall. */
export function addBuoysOnWall({ kit, rand, spec, floor }: House, side: number) {
  const { w, d } = spec;
  const y = floor + 2.3;
  kit.pushAt(side * (w / 2 + 0.02), 0, 0, (side * Math.PI) / 2);
  // A wall 6 m deep gets floor(7.5) = 7 buoys, a short one at least 3.
  const count = Math.max(3, Math.floor(d / 0.8));
  addBuoyString(kit, [-d / 2 + 0.5, y, 0.05], [d / 2 - 0.9, y, 0.05], count, rand, 0.3);
  kit.pop();
}

/** The tank stands square to the world, not to the house. */
export function addTank({ ctx, kit, rand, frame, spec }: House, side: number) {
  const { x, z } = frame.toW(side * (spec.w / 2 + 1.25), -spec.d / 4);
  const ground = ctx.terrain.heightAt(x, z);
  addWaterTank(kit, x, ground, z, rand.next(), rand.chance(0.6));
  ctx.colliders.addBox(new Vector3(x, ground + 1.5, z), new Vector3(0.75, 1.5, 0.75), 0, { tag: 'tank' });
}

export function addWoodpileBeside({ ctx, kit, rand, frame, spec }: House, side: number) {
  // The minus puts the pile across the house from a tank of the same `side`.
  const { x, z } = frame.toW(-side * (spec.w / 2 + 0.45), -spec.d / 4);
  const ground = ctx.terrain.heightAt(x, z);
  addWoodpile(kit, x, ground, z, spec.yaw + Math.PI / 2, rand);
  ctx.colliders.addBox(new Vector3(x, ground + 0.3, z), new Vector3(0.3, 0.3, 0.6), spec.yaw, {
    tag: 'woodpile',
  });
}
