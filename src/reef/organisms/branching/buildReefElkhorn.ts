/*
 * Builds a trunk from three points, then lets flat branches fork from its top. `drawSeeds` spreads
 * the first ones around the trunk, and `growBranch` adds each to the shared builder and returns
 * its children. Every branch carries the way grown so far, so that this value runs on from trunk
 * to tips without a jump. Normals are recomputed once all surfaces exist, and only then is the
 * mesh built and shaded.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { clamp, lerp } from '../../../math/numbers.ts';
import { endDirection, growQueue, stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

interface Branch {
  start: Vector3;
  direction: Vector3;
  /**
   * Half width at the start; the branch gets wider from there to its end.
   */
  halfWidth: number;
  length: number;
  depth: number;
  /** Way grown before this branch. */
  grown: number;
}

const SIDES = [8, 5, 4] as const;
const STEPS = [4, 2, 1] as const;
const DEEPEST = [2, 2, 1] as const;
const UP = new Vector3(0, 1, 0);

/** Elkhorn coral: a short trunk and wide, flat branches that fork and widen outward. */
export function buildReefElkhorn(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const top = new Vector3(
    randRange(rng, -0.03, 0.03),
    randRange(rng, 0.12, 0.18),
    randRange(rng, -0.03, 0.03),
  );
  sweepTube(builder, [new Vector3(0, -0.03, 0), new Vector3(0, 0.06, 0), top], [0.11, 0.08, 0.065], {
    sides: SIDES[lod],
    ellipse: 0.8,
    data: (_, along) => [0.15 * along, 0, 0],
  });
  growQueue(drawSeeds(rng, top), 40, branch => growBranch(builder, rng, lod, branch));
  // Must come before `build`, because the shading reads the normals.
  builder.recomputeNormals();
  return builder.build({ radius: 0.18, strength: 1.1 });
}

function drawSeeds(rng: Random, top: Vector3): Branch[] {
  // Three or four branches. The jitter of 0.3 either way is less than half their spacing (1.57 for
  // four), so they keep their order around the trunk.
  const count = 3 + Math.floor(2 * rng());
  const turn = 2 * Math.PI * rng();
  return Array.from({ length: count }, (_, k) => {
    const azimuth = turn + (2 * Math.PI * k) / count + randRange(rng, -0.3, 0.3);
    const elevation = randRange(rng, 0.35, 0.75);
    const direction = new Vector3(
      Math.cos(azimuth) * Math.cos(elevation),
      Math.sin(elevation),
      Math.sin(azimuth) * Math.cos(elevation),
    );
    // Set back into the trunk by 0.02, so that no gap opens at the joint.
    const start = top.clone().addScaledVector(direction, -0.02);
    // The trunk's data ends at 0.15, and `grown` takes over from there.
    return { start, direction, halfWidth: 0.055, length: randRange(rng, 0.2, 0.3), depth: 0, grown: 0.15 };
  });
}

function growBranch(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  branch: Branch,
): Branch[] | undefined {
  const { start, direction, halfWidth, length, depth, grown } = branch;
  const side = new Vector3().crossVectors(direction, UP);
  // A nearly vertical branch has no clear sideways direction: the cross product with `UP` shrinks
  // towards zero and could not be normalized usefully. Any horizontal axis will do then.
  if (side.length() < 0.01) side.set(1, 0, 0);
  side.normalize();
  const path = stepPolyline(start, direction, length, STEPS[lod], (_, heading) => {
    heading.y -= 0.03;
    heading.addScaledVector(side, (rng() - 0.5) * 0.12);
  });
  const ends = depth >= DEEPEST[lod];
  const endWidth = halfWidth * (ends ? 1.6 : 1.35);
  // A branch of 0.3 that starts at 0.15 ends at 0.15 + 0.4 = 0.55; long chains stop at 1.
  const endGrown = Math.min(1, grown + length / 0.75);
  const rnd = rng();
  sweepTube(builder, path, taper(STEPS[lod], halfWidth, endWidth), {
    sides: SIDES[lod],
    ellipse: clamp(0.55 - 0.12 * depth, 0.3, 0.55),
    axis: side,
    cap: ends,
    capLength: 0.4,
    // Only the last tenth of a branch that does not fork is marked as part 1.
    data: (_, along) => [lerp(grown, endGrown, along), ends && along > 0.9 ? 1 : 0, rnd],
  });
  if (ends) return undefined;

  const children = rng() < 0.3 ? 3 : 2;
  const spread = randRange(rng, 0.9, 1.4);
  const heading = endDirection(path);
  return Array.from({ length: children }, (_, j) => {
    // Fans the children out evenly about the vertical: with a spread of 1.2, two turn by −0.6 and
    // 0.6, and three by −0.6, 0 and 0.6. There are at least two, so the divisor is never zero.
    const turned = heading.clone().applyAxisAngle(UP, (j / (children - 1) - 0.5) * spread);
    turned.y += randRange(rng, 0, 0.25);
    // Children start a little inside the parent's end, which hides the seam, and narrower than
    // that end: 0.62 to 0.75 of it.
    return {
      start: path[path.length - 1].clone().addScaledVector(heading, -0.4 * halfWidth),
      direction: turned.normalize(),
      halfWidth: endWidth * randRange(rng, 0.62, 0.75),
      length: length * randRange(rng, 0.75, 1.05),
      depth: depth + 1,
      grown: endGrown,
    };
  });
}
