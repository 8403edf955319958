/*
 * Stretches an icosphere along x, roughens its cross-section with noise and bends it in z.
 */
import type { BufferGeometry } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';

/** A sea cucumber: long, slightly bent, speckled. */
export function buildReefCucumber(rng: Random, lod: number): BufferGeometry {
  const noise = sineNoise3(rng, 3, 3, 6);
  const bend = randRange(rng, -0.3, 0.3);
  const builder = new ReefMeshBuilder();
  addDeformedIcosphere(builder, 2 - lod, (u, out) => {
    const m = 1 + 0.12 * noise(u.x, u.y, u.z);
    // Squaring `u.x` shifts both ends the same way, by at most 0.1 * 0.3 = 0.03, so the body bows
    // instead of turning.
    out.set(0.13 * u.x, 0.028 + 0.026 * m * u.y, 0.034 * m * u.z + 0.1 * bend * u.x * u.x);
    return [0, 0, 0.2 * rng()];
  });
  builder.recomputeNormals();
  return builder.build();
}
