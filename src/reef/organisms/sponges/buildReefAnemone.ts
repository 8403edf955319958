/*
 * Merges a lathed column and a crown of tapering tentacles swept along stepped paths into one
 * mesh. The normals are recomputed before the first tentacle is added, so that pass covers the
 * column alone. The tables of counts have two entries each, so `lod` must be 0 or 1.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { addLatheRings } from '../kit/surfaces.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const SEGMENTS = [12, 7] as const;
const TENTACLES = [44, 18] as const;
const SIDES = [4, 3] as const;
const STEPS = [4, 2] as const;

/** A short column crowned with drooping tentacles. */
export function buildReefAnemone(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  addLatheRings(
    builder,
    [
      { radius: 0.045, y: -0.01 },
      { radius: 0.04, y: 0.03 },
      { radius: 0.05, y: 0.05 },
      { radius: 0.03, y: 0.058 },
      { radius: 0.002, y: 0.06 },
    ],
    SEGMENTS[lod],
  );
  builder.recomputeNormals();
  for (let k = 0; k < TENTACLES[lod]; k++) {
    // The tentacles wind 3.1 times round the axis: with 44 of them, successive ones stand about 25
    // degrees apart before the jitter.
    const azimuth = (2 * Math.PI * 3.1 * k) / TENTACLES[lod] + 0.3 * rng();
    const row = (k % 3) / 3;
    // As `row` is 0, 1/3 or 2/3, roots lie 0.018, 0.026 or 0.035 from the axis, and the outer ones
    // start flatter.
    const root = 0.018 + 0.025 * row;
    const elevation = randRange(rng, 0.5, 1.2) - 0.4 * row;
    const cos = Math.cos(azimuth);
    const sin = Math.sin(azimuth);
    const direction = new Vector3(cos * Math.cos(elevation), Math.sin(elevation), sin * Math.cos(elevation));
    const start = new Vector3(cos * root, 0.055, sin * root);
    const path = stepPolyline(start, direction, randRange(rng, 0.08, 0.14), STEPS[lod], (_, heading) => {
      heading.y -= 0.12;
      heading.x += 0.1 * cos;
      heading.z += 0.1 * sin;
    });
    const rnd = rng();
    sweepTube(builder, path, taper(STEPS[lod], 0.0065, 0.65 * 0.0065), {
      sides: SIDES[lod],
      cap: true,
      data: (_, along) => [along, 1, rnd],
    });
  }
  return builder.build({ radius: 0.04, strength: 0.8 });
}
