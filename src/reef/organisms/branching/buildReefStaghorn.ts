/*
 * Grows a thicket from several stems around the origin. `growBranch` sweeps each branch into the
 * shared builder, then returns one child that carries on from its end and one or two that leave
 * from its side. Each child takes along the share of growth reached at the point where it starts,
 * so that the value is continuous over the joints. The queue's limit, the steps and the sides fall
 * with the level of detail, while thickness rises.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { lerp } from '../../../math/numbers.ts';
import { endDirection, growQueue, stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { perpendicularOf, sweepTube } from '../kit/sweepTube.ts';

interface Branch {
  start: Vector3;
  direction: Vector3;
  radius: number;
  length: number;
  depth: number;
  /**
   * Growth at the branch's start, from 0 at the floor to at most 1.
   */
  grown: number;
}

const SIDES = [8, 5, 3] as const;
const STEPS = [3, 2, 1] as const;
const MOST = [56, 30, 14] as const;
const WIDER = [1, 1.15, 1.9] as const;

/** Staghorn coral: round branches that grow on and fork sideways. */
export function buildReefStaghorn(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  growQueue(drawSeeds(rng), MOST[lod], branch => growBranch(builder, rng, lod, branch));
  return builder.build({ radius: 0.12, strength: 1.4 });
}

function drawSeeds(rng: Random): Branch[] {
  // Four to six stems. Even with six, their spacing of 1.05 rad exceeds the jitter of up to 0.9,
  // so they keep their order around the origin.
  const count = 4 + Math.floor(3 * rng());
  return Array.from({ length: count }, (_, k) => {
    const azimuth = (2 * Math.PI * k) / count + 0.9 * rng();
    const elevation = randRange(rng, 0.55, 1.2);
    const distance = randRange(rng, 0, 0.12);
    return {
      start: new Vector3(Math.cos(azimuth) * distance, -0.02, Math.sin(azimuth) * distance),
      direction: new Vector3(
        Math.cos(azimuth) * Math.cos(elevation),
        Math.sin(elevation),
        Math.sin(azimuth) * Math.cos(elevation),
      ),
      radius: 0.016,
      length: randRange(rng, 0.18, 0.3),
      depth: 0,
      grown: 0,
    };
  });
}

function growBranch(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  branch: Branch,
): Branch[] | undefined {
  const { start, direction, radius, length, depth, grown } = branch;
  const path = stepPolyline(start, direction, length, STEPS[lod], (_, heading) => {
    heading.y += 0.12;
    heading.x += (rng() - 0.5) * 0.25;
    heading.z += (rng() - 0.5) * 0.25;
  });
  // Ends on depth or on length, whichever comes first; a short side branch can stop before depth
  // 3.
  const ends = depth >= 3 || length < 0.07;
  const endRadius = Math.max(0.0075, 0.78 * radius);
  // A branch of 0.22 adds 0.4.
  const endGrown = Math.min(1, grown + length / 0.55);
  sweepTube(builder, path, taper(STEPS[lod], radius * WIDER[lod], endRadius * WIDER[lod]), {
    sides: SIDES[lod],
    // A branch that found no room to fork ends here too.
    cap: lod < 2 || ends,
    data: (_, along) => [lerp(grown, endGrown, along), ends && along > 0.8 ? 1 : 0, rng()],
  });
  if (ends) return undefined;

  const heading = endDirection(path);
  // The leading child continues the parent without a kink or a step: same heading, radius and
  // growth as at the parent's end.
  const children: Branch[] = [
    {
      start: path[path.length - 1],
      direction: heading,
      radius: endRadius,
      length: length * randRange(rng, 0.7, 0.95),
      depth: depth + 1,
      grown: endGrown,
    },
  ];
  // Two side branches at depths 0 and 1, one at depth 2; deeper branches have already returned.
  for (let fork = depth <= 1 ? 2 : 1; fork > 0; fork--) {
    // Keeps forks clear of both the base and the tip, where the leading child starts.
    const along = randRange(rng, 0.35, 0.85);
    const sideways = perpendicularOf(heading).applyAxisAngle(heading, 2 * Math.PI * rng());
    // With both vectors of unit length, 0.8 sideways and 0.6 forward make about 53° to the parent,
    // before the lift that follows.
    const turned = sideways.multiplyScalar(0.8).addScaledVector(heading, 0.6);
    turned.y += 0.25;
    // Growth is read at the fork, not at the end: halfway along a parent that runs from 0 to 0.4,
    // a side branch starts at 0.2.
    children.push({
      start: pointAlong(path, along),
      direction: turned.normalize(),
      radius: 0.8 * radius,
      length: length * randRange(rng, 0.5, 0.8),
      depth: depth + 1,
      grown: lerp(grown, endGrown, along),
    });
  }
  return children;
}

/**
 * The fraction counts steps, not metres. With four points, 0.5 gives `at` = 1.5, halfway between
 * points 1 and 2. The cap on `k` lets a fraction of 1 land on the last point instead of reading
 * past it. The path needs at least two points, and cloning leaves it unchanged.
 */
function pointAlong(path: readonly Vector3[], fraction: number): Vector3 {
  const at = fraction * (path.length - 1);
  const k = Math.min(path.length - 2, Math.floor(at));
  return path[k].clone().lerp(path[k + 1], at - k);
}
