import type { LampShelter } from '../light/LampShelter.ts';
import { addLantern, addPathLight } from './props/lamps.ts';
import type { VillageBuildContext } from './VillageBuildContext.ts';

/** Linear light of the village's flames. */
export const lampColors = {
  post: { r: 1, g: 0.72, b: 0.42 },
  house: { r: 1, g: 0.68, b: 0.38 },
  path: { r: 1, g: 0.7, b: 0.4 },
  window: { r: 1, g: 0.62, b: 0.32 },
} as const;

/** Hangs a lantern from a point of the kit's frame, under the roof of an open building. */
export function addRoofLantern(
  { B, lights }: VillageBuildContext,
  x: number,
  y: number,
  z: number,
  { seed, shelter }: { seed?: number; shelter?: LampShelter } = {},
) {
  const position = addLantern(B, x, y, z, seed).applyMatrix4(B.frame);
  lights.push({ position, color: lampColors.house, intensity: 3, kind: 'lantern', shelter });
}

/** Sets a low lamp into the ground beside a walk, with its light and its collider. */
export function addWalkLight(
  { B, terrain, rand, lights, colliders }: VillageBuildContext,
  x: number,
  z: number,
) {
  const foot = terrain.heightAt(x, z) - 0.25;
  const position = addPathLight(B, x, foot, z, rand.next());
  lights.push({ position, color: lampColors.path, intensity: 2.5, kind: 'pathLight' });
  colliders.addCylinder(x, z, 0.1, foot, foot + 1.2, { tag: 'pathLight' });
}
