/*
 * Grows a bush from a single upright twig. `growQueue` hands twigs to `growTwig`, which sweeps a
 * tube into the shared builder and returns the twigs that go on from its end, or nothing where the
 * growth stops. Level of detail sets the limit given to the queue, the sides of the tubes and
 * their thickness. The finished mesh is shaded by its own crowding in `build`.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { endDirection, growQueue, stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randomUnitVector, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

interface Twig {
  start: Vector3;
  direction: Vector3;
  radius: number;
  length: number;
  depth: number;
}

const SIDES = [4, 3, 3] as const;
const MOST = [80, 34, 12] as const;
const WIDER = [1, 1, 1.6] as const;
const HEIGHT = 0.8;

/** Black coral: a dense bush of short twigs. */
export function buildReefBlackCoral(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const seed: Twig = {
    start: new Vector3(0, -0.02, 0),
    direction: new Vector3(randRange(rng, -0.1, 0.1), 1, randRange(rng, -0.1, 0.1)),
    radius: 0.014,
    length: randRange(rng, 0.12, 0.18),
    depth: 0,
  };
  growQueue([seed], MOST[lod], twig => growTwig(builder, rng, lod, twig));
  return builder.build({ radius: 0.08, strength: 0.8 });
}

function growTwig(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  { start, direction, radius, length, depth }: Twig,
): Twig[] | undefined {
  const path = stepPolyline(start, direction, length, 2, (_, heading) => {
    heading.y += 0.05;
    heading.x += (rng() - 0.5) * 0.25;
    heading.z += (rng() - 0.5) * 0.25;
  });
  // Two steps give three points, so this is the tip.
  const end = path[2];
  // The height is tested after the twig has grown, so a last twig may reach past `HEIGHT`; hence
  // the clamp in its data.
  const ends = depth >= 6 || end.y > HEIGHT;
  const rnd = rng();
  // The floor is applied before the widening. At depth 6 the radius is about 0.0032 and its end
  // would be 0.00246, so it is held at 0.0025.
  const radii = taper(2, radius, 0.78 * radius).map(r => Math.max(0.0025, r) * WIDER[lod]);
  sweepTube(builder, path, radii, {
    sides: SIDES[lod],
    cap: ends,
    data: k => [clamp(path[k].y / HEIGHT, 0, 1), 0, rnd],
  });
  if (ends) return undefined;

  const heading = endDirection(path);
  // A third child is possible from depth 2 on; below that the test draws no random number.
  const children = depth > 1 && rng() < 0.4 ? 3 : 2;
  return Array.from({ length: children }, () => {
    const turned = randomUnitVector(rng, new Vector3()).multiplyScalar(0.75).add(heading);
    turned.y += 0.35;
    return {
      start: end,
      direction: turned.normalize(),
      radius: 0.78 * radius,
      length: length * randRange(rng, 0.7, 0.95),
      depth: depth + 1,
    };
  });
}
