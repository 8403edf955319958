/*
 * Sets two to five plants around the origin, each a two-point tapered tube with a stretched sphere
 * on its end. Tube sides (4 − lod) and sphere detail (1 − lod) come straight from the level, so
 * lod must be 0 or 1.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';
import { sweepTube } from '../kit/sweepTube.ts';

/** Merman's shaving brushes: thin stalks with a dense tuft on top. */
export function buildReefPenicillus(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const count = 2 + Math.floor(4 * rng());
  for (let plant = 0; plant < count; plant++) {
    const azimuth = 2 * Math.PI * rng();
    // The first plant stands in the middle, the others in a ring around it.
    const distance = plant === 0 ? 0 : randRange(rng, 0.03, 0.1);
    const foot = new Vector3(distance * Math.cos(azimuth), -0.01, distance * Math.sin(azimuth));
    const length = randRange(rng, 0.05, 0.1);
    const direction = new Vector3(randRange(rng, -0.15, 0.15), 1, randRange(rng, -0.15, 0.15)).normalize();
    const top = foot.clone().addScaledVector(direction, length);
    const rnd = rng();
    sweepTube(builder, [foot, top], [0.004, 0.0035], { sides: 4 - lod, data: () => [0.5, 0, rnd] });

    const size = randRange(rng, 0.014, 0.022);
    const mark = builder.mark;
    addDeformedIcosphere(builder, 1 - lod, (u, out) => {
      // The tuft reaches 0.35 of its size below the stalk's end (0.9 − 1.25), which hides the
      // joint.
      out.set(top.x + size * u.x, top.y + 0.9 * size + 1.25 * size * u.y, top.z + size * u.z);
      return [1, 1, rnd];
    });
    builder.recomputeNormals(mark);
  }
  return builder.build();
}
