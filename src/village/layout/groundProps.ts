import { Vector3 } from 'three';
import type { Rgb } from '../../render/kit/propColors.ts';
import type { PropStamper } from '../PropStamper.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';

type StockProp = keyof PropStamper['counts'];

/** Something that stands on the ground, or `stack` metres above it on others. */
export type GroundProp = readonly [kind: StockProp, x: number, z: number, yaw: number, stack?: number];

/** How far stock props sink in. */
const SUNK = 0.02;

const halfExtents = {
  crate: new Vector3(0.33, 0.3, 0.24),
  trap: new Vector3(0.48, 0.3, 0.28),
} as const;

export function addGroundProps(ctx: VillageBuildContext, props: readonly GroundProp[]) {
  const { inst, rand, terrain } = ctx;
  for (const [kind, x, z, yaw, stack] of props) {
    const ground = terrain.heightAt(x, z);
    const tint: Rgb = [rand.range(0.82, 1.08), rand.range(0.84, 1.02), rand.range(0.8, 0.98)];
    inst.add(kind, x, ground + (stack ?? 0) - SUNK, z, yaw, tint);
    // Who runs into the lowest one needs no second wall.
    if (!stack) addStockCollider(ctx, kind, x, z, yaw);
  }
}

/** The body of something that stands on the ground. */
export function addStockCollider(
  ctx: VillageBuildContext,
  kind: StockProp,
  x: number,
  z: number,
  yaw: number,
) {
  if (kind === 'barrel') {
    addBarrelCollider(ctx, x, z);
    return;
  }
  const center = new Vector3(x, ctx.terrain.heightAt(x, z) + 0.25, z);
  ctx.colliders.addBox(center, halfExtents[kind], yaw, { tag: kind });
}

export function addBarrelCollider({ terrain, colliders }: VillageBuildContext, x: number, z: number) {
  const ground = terrain.heightAt(x, z);
  colliders.addCylinder(x, z, 0.32, ground, ground + 0.9, { tag: 'barrel' });
}
