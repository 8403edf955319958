/*
 * Builds a rounded head from a lathe profile whose ring and segment counts fall with the level of
 * detail. One noise field shapes both the outline and the height, and normals come last because
 * they depend on the final positions.
 */
import type { BufferGeometry } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addLatheRings, type LatheRing } from '../kit/surfaces.ts';

const SEGMENTS = [30, 12, 7] as const;
const RINGS = [10, 5, 2] as const;

/** A round head of brain or starlet coral. */
export function buildReefDome(rng: Random, lod: number): BufferGeometry {
  const height = randRange(rng, 0.42, 0.58);
  const noise = sineNoise3(rng, 5, 1.5, 3.5);
  const rings: LatheRing[] = [
    { radius: 0.5, y: -0.03 },
    { radius: 0.515, y: 0 },
  ];
  for (let k = 1; k <= RINGS[lod]; k++) {
    const a = ((k / RINGS[lod]) * Math.PI) / 2;
    // The exponents give the dome fuller shoulders than a plain ellipse. The 0.001 keeps the top
    // ring from shrinking to a point.
    rings.push({ radius: 0.5 * Math.cos(a) ** 0.8 + 0.001, y: height * Math.sin(a) ** 1.15 });
  }
  const builder = new ReefMeshBuilder();
  addLatheRings(
    builder,
    rings,
    SEGMENTS[lod],
    angle => 1 + 0.05 * noise(Math.cos(angle), 0, Math.sin(angle)),
  );
  builder.growByHeight(height);
  builder.reshape(position => {
    position.y *= 1 + 0.08 * noise(2 * position.x, 0.5, 2 * position.z);
  });
  builder.recomputeNormals();
  return builder.build({ radius: 0.1, strength: 0.6 });
}
