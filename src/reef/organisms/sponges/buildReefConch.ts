/*
 * Deforms an icosphere into a shell whose length lies along x, with a radius that shrinks and
 * gains ridges toward negative x. A higher `lod` means fewer subdivisions.
 */
import type { BufferGeometry } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import type { Random } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';

/** A conch shell with a ridged spire and a flared lip. All are alike. */
export function buildReefConch(_rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  addDeformedIcosphere(builder, 2 - lod, (u, out) => {
    const spire = Math.max(0, -u.x);
    const ridges = 1 + 0.12 * Math.sin(7 * Math.atan2(u.z, u.y)) * spire;
    const radius = 0.05 * (1 - 0.75 * spire * spire) * ridges;
    // Widens only the side of positive z, and fades along the length away from `u.x` = -0.1.
    const lip = 0.035 * Math.max(0, u.z) * Math.max(0, 1 - Math.abs(u.x + 0.1));
    out.set(0.1 * u.x, 0.04 + 0.9 * radius * u.y, u.z * (radius + lip));
    return [0, 1, 0];
  });
  builder.recomputeNormals();
  return builder.build();
}
