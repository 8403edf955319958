/*
 * Builds a short stalk and a fan of branches that start at its top. A branch is a path stepped
 * upward with a growing droop, and along it run two ribbons at right angles, so that it shows some
 * width from any side. Coarser levels have fewer branches and fewer steps along each. The ribbons
 * supply their own normals, so none are recomputed.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { pathTangents } from '../../../render/shapes/tubeFrames.ts';
import { stepPolyline } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { perpendicularOf, sweepTube } from '../kit/sweepTube.ts';

const STEPS = [9, 5, 3] as const;
const BRANCHES = [7, 5, 3] as const;
/** Marks the stalk, which has no strands. */
const STEM = 4;

/** A sea plume: feathery branches, each of two crossed ribbons. */
export function buildReefPlume(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  const branches = BRANCHES[lod] + Math.floor(3 * rng());
  const top = new Vector3(
    randRange(rng, -0.02, 0.02),
    randRange(rng, 0.08, 0.14),
    randRange(rng, -0.02, 0.02),
  );
  sweepTube(builder, [new Vector3(0, -0.02, 0), top], [0.012, 0.008], { sides: 4, data: () => [0, STEM, 0] });
  const yaw = 2 * Math.PI * rng();
  for (let k = 0; k < branches; k++) {
    // Runs from −0.5 for the first branch to 0.5 for the last, times a freshly drawn width.
    const spread = (k / Math.max(1, branches - 1) - 0.5) * randRange(rng, 1.4, 2.2);
    // About three in ten branches lean to the opposite side.
    const azimuth = yaw + spread + randRange(rng, -0.2, 0.2) + (rng() < 0.3 ? Math.PI : 0);
    const lean = randRange(rng, 0.2, 0.6);
    const direction = new Vector3(lean * Math.cos(azimuth), 1, lean * Math.sin(azimuth));
    const length = randRange(rng, 0.5, 0.95);
    const droop = randRange(rng, 0.02, 0.08);
    const path = stepPolyline(top, direction, length, STEPS[lod], (step, heading) => {
      heading.y -= (droop * step) / STEPS[lod];
    });
    const halfWidth = randRange(rng, 0.05, 0.08);
    const rnd = rng();
    const twist = Math.PI * rng();
    addRibbon(builder, path, halfWidth, twist, rnd);
    addRibbon(builder, path, 0.6 * halfWidth, twist + Math.PI / 2, rnd);
  }
  return builder.build();
}

function addRibbon(
  builder: ReefMeshBuilder,
  path: readonly Vector3[],
  halfWidth: number,
  twist: number,
  rnd: number,
) {
  const side = new Vector3();
  const normal = new Vector3();
  const position = new Vector3();
  const last = path.length - 1;
  // Earlier parts already fill the builder, so the quads' indices must count from here.
  const first = builder.vertexCount;
  for (const [k, tangent] of pathTangents(path).entries()) {
    const s = k / last;
    perpendicularOf(tangent, side).applyAxisAngle(tangent, twist);
    normal.crossVectors(side, tangent).normalize();
    // Opens from nothing at the root to its full width at a sixth of the length, then narrows to
    // 45% at the tip.
    const width = halfWidth * Math.sin((Math.min(1, 6 * s) * Math.PI) / 2) * (1 - 0.55 * s);
    builder.vertex(position.copy(path[k]).addScaledVector(side, -width), normal, s, 1, -1, rnd);
    builder.vertex(position.copy(path[k]).addScaledVector(side, width), normal, s, 1, 1, rnd);
    // The last pair of vertices has no next pair to join.
    if (k === last) continue;
    const at = first + 2 * k;
    // Goes around the four corners; the last two are swapped because vertices are laid down left,
    // right.
    builder.quad(at, at + 1, at + 3, at + 2);
  }
}
