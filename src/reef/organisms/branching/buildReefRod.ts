/*
 * Grows a fan from one upright stem. A random vertical plane is picked once and passed to every
 * branch, which wobbles and forks mainly within it. `growBranch` sweeps each branch into the
 * shared builder and returns two children until depth or height ends the growth. `growQueue`
 * drives this with a limit that falls with the level of detail.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { endDirection, growQueue, stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

interface Branch {
  start: Vector3;
  direction: Vector3;
  radius: number;
  length: number;
  depth: number;
}

const SIDES = [8, 5, 3] as const;
const STEPS = [3, 2, 1] as const;
const MOST = [36, 20, 10] as const;
const WIDER = [1, 1.2, 2] as const;
const HEIGHT = 0.85;

/** A sea rod, which forks in one plane. */
export function buildReefRod(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const turn = randRange(rng, 0, 2 * Math.PI);
  // Horizontal direction of the fan; with the vertical it spans the plane.
  const plane = new Vector3(Math.cos(turn), 0, Math.sin(turn));
  const seed: Branch = {
    start: new Vector3(0, -0.02, 0),
    direction: new Vector3(randRange(rng, -0.1, 0.1), 1, randRange(rng, -0.1, 0.1)),
    radius: 0.02,
    length: randRange(rng, 0.1, 0.16),
    depth: 0,
  };
  growQueue([seed], MOST[lod], branch => growBranch(builder, rng, lod, plane, branch));
  return builder.build({ radius: 0.08, strength: 1 });
}

function growBranch(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  plane: Vector3,
  { start, direction, radius, length, depth }: Branch,
): Branch[] | undefined {
  const path = stepPolyline(start, direction, length, STEPS[lod], (_, heading) => {
    heading.y += 0.08;
    heading.addScaledVector(plane, (rng() - 0.5) * 0.2);
  });
  const end = path[path.length - 1];
  // Stops forking at 0.782, short of `HEIGHT`, since the height is tested only after a branch has
  // grown.
  const ends = depth >= 5 || end.y > 0.92 * HEIGHT;
  const rnd = rng();
  sweepTube(builder, path, taper(STEPS[lod], radius * WIDER[lod], 0.9 * radius * WIDER[lod]), {
    sides: SIDES[lod],
    // A branch that found no room to fork ends here too.
    cap: lod < 2 || ends,
    data: k => [clamp(path[k].y / HEIGHT, 0, 1), 0, rnd],
  });
  if (ends) return undefined;

  const heading = endDirection(path);
  // Square to the fan, so that turning about it keeps a child in the plane. It vanishes when the
  // heading runs along `plane`, which is why there is a fallback.
  const hinge = new Vector3().crossVectors(heading, plane);
  if (hinge.length() < 0.01) hinge.set(1, 0, 0);
  hinge.normalize();
  // One child to each side by 0.3 to 0.6 rad. The second rotation swings it about the parent's
  // heading, slightly out of the plane, so that the fan is not perfectly flat.
  return [-1, 1].map(side => {
    const turned = heading
      .clone()
      .applyAxisAngle(hinge, side * randRange(rng, 0.3, 0.6))
      .applyAxisAngle(heading, randRange(rng, -0.5, 0.5));
    turned.y += 0.3;
    // The radius shrinks by 0.828 per fork: 0.02, 0.0166, 0.0137, 0.0114, then the floor of 0.011.
    // It is passed on without `WIDER`, which would otherwise multiply at every fork.
    return {
      start: end,
      direction: turned.normalize(),
      radius: Math.max(0.011, 0.92 * 0.9 * radius),
      length: randRange(rng, 0.09, 0.19),
      depth: depth + 1,
    };
  });
}
