/*
 * Lathes three to six separate pillars into one builder, each with a flared foot and a domed top.
 * The first stands at the centre and is usually the tallest, while the others circle it. Growth
 * and normals are worked out once for the whole clump.
 */
import type { BufferGeometry } from 'three';
import { smoothstep } from '../../../math/numbers.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { addLatheRings, type LatheRing } from '../kit/surfaces.ts';

const SEGMENTS = [16, 10, 6] as const;
const STEPS = [8, 4, 2] as const;

/** A clump of pillar coral. */
export function buildReefPillars(rng: Random, lod: number): BufferGeometry {
  const count = 3 + Math.floor(4 * rng());
  const domeRings = [4, 3, 2][lod];
  const builder = new ReefMeshBuilder();
  for (let i = 0; i < count; i++) {
    // The jitter stays under the smallest spacing, 2π / 6 or about 1.05, so pillars keep their
    // order around the centre.
    const azimuth = (2 * Math.PI * i) / count + 0.8 * rng();
    const distance = i === 0 ? 0 : randRange(rng, 0.1, 0.22);
    const radius = randRange(rng, 0.05, 0.085);
    const height = i === 0 ? randRange(rng, 0.75, 1) : randRange(rng, 0.3, 0.8);
    const data = [0, 0, i / count] as const;
    const rings: LatheRing[] = [];
    for (let k = 0; k <= STEPS[lod]; k++) {
      const s = k / STEPS[lod];
      // The foot narrows from 1.3 to 1 over the lowest fifth; `i` shifts the ripple so that
      // neighbours do not match.
      const width = 1.3 - 0.3 * smoothstep(0, 0.2, s) + 0.05 * Math.sin(9 * s + i);
      rings.push({ radius: radius * width, y: -0.02 + s * height, data });
    }
    for (let k = 1; k <= domeRings; k++) {
      const a = ((k / domeRings) * Math.PI) / 2;
      rings.push({ radius: radius * Math.cos(a) + 0.001, y: height + 0.8 * radius * Math.sin(a), data });
    }
    addLatheRings(
      builder,
      rings,
      SEGMENTS[lod],
      undefined,
      distance * Math.cos(azimuth),
      distance * Math.sin(azimuth),
    );
  }
  builder.growByHeight(1);
  builder.recomputeNormals();
  return builder.build({ radius: 0.12, strength: 1 });
}
