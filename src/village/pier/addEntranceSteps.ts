/*
 * Builds the stairs from the pier's deck down to the sand: treads with walkable boxes, then two
 * side beams. The number of steps follows from the drop, so they adapt to the terrain.
 */
import { Vector3 } from 'three';
import type { PierContext } from './PierContext.ts';
import { pierDims } from './pierDims.ts';
import { weatheredWood } from './weatheredWood.ts';

const { x: pierX, zStart, deck, width } = pierDims;
const TREAD = 0.32;

/** Steps from the deck to the beach. Returns the ground at their foot. */
export function addEntranceSteps({ B, terrain, rand, colliders }: PierContext): Vector3 {
  const rise = deck - terrain.heightAt(pierX, zStart - 0.7);
  // A drop of 1.5 gives ceil(6.8) = 7 risers of about 0.214 and 6 treads, the deck itself being
  // the last step up. Even a tiny drop gets one tread.
  const risers = Math.max(2, Math.ceil(rise / 0.22));
  const run = (risers - 1) * TREAD;
  for (let k = 1; k < risers; k++) {
    const top = deck - (k * rise) / risers;
    const z = zStart - (k - 0.5) * TREAD;
    for (const offset of [-0.078, 0.078]) {
      B.box('wood', pierX, top - 0.024, z + offset, width - 0.1, 0.048, 0.15, {
        grain: 0,
        ...weatheredWood(rand, 0.5, 0.9),
      });
    }
    const bottom = terrain.heightAt(pierX, z) - 0.4;
    // A half depth of 0.165 for a tread of 0.32 lets neighbours overlap by 0.01, which leaves no
    // gap between them.
    colliders.addBox(
      new Vector3(pierX, (top + bottom) / 2, z),
      new Vector3(width / 2, (top - bottom) / 2, 0.165),
      0,
      { walkable: true, tag: 'pierStep' },
    );
  }
  const foot = terrain.heightAt(pierX, zStart - run - 0.2) - 0.05;
  for (const side of [-1, 1]) {
    const x = pierX + 1.26 * side;
    const top = [x, deck - 0.12, zStart + 0.15] as const;
    B.beam('wood', top, [x, foot, zStart - run - 0.25], 0.07, 0.26, weatheredWood(rand));
  }
  const z = zStart - run - 0.3;
  return new Vector3(pierX, terrain.heightAt(pierX, z), z);
}
