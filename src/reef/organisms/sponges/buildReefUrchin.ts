/*
 * Shapes an icosphere into a body and sets three-sided spines around it. The normals are
 * recomputed before the spines are added, since those bring their own. `SPINES` has two entries,
 * so `lod` must be 0 or 1.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randomUnitVector, randRange } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';
import { perpendicularOf } from '../kit/sweepTube.ts';

const SPINES = [56, 18] as const;
const CENTRE = new Vector3(0, 0.035, 0);

/** A small dark body that bristles with long spines, none of them downward. */
export function buildReefUrchin(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  addDeformedIcosphere(builder, 2 - lod, (u, out) => {
    // The upper half is taller than the lower one: the body reaches from 0.015 to 0.07.
    out.set(0.045 * u.x, 0.035 + u.y * (u.y > 0 ? 0.035 : 0.02), 0.045 * u.z);
    return undefined;
  });
  builder.recomputeNormals();
  for (let spine = 0; spine < SPINES[lod]; spine++) {
    const direction = randomUnitVector(rng, new Vector3());
    // Folds the lower half of the sphere upward: a y of -0.8 becomes 0.82, and a level direction
    // still rises a little.
    direction.y = 0.9 * Math.abs(direction.y) + 0.1;
    direction.normalize();
    addSpine(builder, direction, randRange(rng, 0.12, 0.22) * (0.6 + 0.4 * direction.y), rng());
  }
  return builder.build();
}

function addSpine(builder: ReefMeshBuilder, direction: Vector3, length: number, rnd: number) {
  const root = CENTRE.clone().addScaledVector(direction, 0.04);
  const side = perpendicularOf(direction);
  const position = new Vector3();
  // Taken before the ring is added, so its three vertices are `foot` to `foot + 2`.
  const foot = builder.vertexCount;
  for (let k = 0; k < 3; k++) {
    const outward = side.clone().applyAxisAngle(direction, (2 * Math.PI * k) / 3);
    builder.vertex(position.copy(root).addScaledVector(outward, 0.0032), outward, 0, 1, 1, rnd);
  }
  const tip = builder.vertex(position.copy(root).addScaledVector(direction, length), direction, 1, 1, 1, rnd);
  for (let k = 0; k < 3; k++) builder.tri(foot + k, foot + ((k + 1) % 3), tip);
}
