import { Vector3 } from 'three';
import { type BodyProfile, critterBodyProfiles } from './critterBodyProfiles.ts';

const up = new Vector3(0, 1, 0);
const RINGS = 9;
const AROUND = 12;
const TOP = RINGS * AROUND;
const BOTTOM = TOP + 1;

export const BODY_VERTICES = BOTTOM + 1;
/** Numbers per vertex: position, fraction around, normal, fraction along. */
export const BODY_FLOATS = 8;

/** The triangles that all bodies share: rings between a vertex at either end. */
export function critterBodyTriangles(): number[] {
  const index: number[] = [];
  for (let j = 0; j < AROUND; j++) {
    const next = (j + 1) % AROUND;
    index.push(TOP, j, next);
    for (let here = 0; here < TOP - AROUND; here += AROUND) {
      const below = here + AROUND;
      index.push(here + j, below + j, here + next, here + next, below + j, below + next);
    }
    index.push(TOP - AROUND + j, BOTTOM, TOP - AROUND + next);
  }
  return index;
}

/** Every kind's body over the shared triangles, in the order of `CritterKind`. */
export function buildCritterBodies(triangles: readonly number[]): Float32Array<ArrayBuffer> {
  const bodies = new Float32Array(critterBodyProfiles.length * BODY_VERTICES * BODY_FLOATS);
  critterBodyProfiles.forEach((profile, kind) => {
    const start = kind * BODY_VERTICES * BODY_FLOATS;
    writeBody(bodies.subarray(start, start + BODY_VERTICES * BODY_FLOATS), profile, triangles);
  });
  return bodies;
}

function writeBody(body: Float32Array, profile: BodyProfile, triangles: readonly number[]) {
  const points: Vector3[] = [];
  const normals = Array.from({ length: BODY_VERTICES }, () => new Vector3());
  for (let i = 0; i < BODY_VERTICES; i++) {
    const { u, v } = gridPlace(i);
    points.push(new Vector3(...profile(u, v)));
  }
  // The mound ends in a wide rim: what closes it lies underneath, unseen, and must not turn the rim's normals.
  const isOpen = new Vector3(...profile(0.5, 1)).distanceTo(points[BOTTOM]) > 1e-6;
  for (let i = 0; i < triangles.length; i += 3) {
    const corners = triangles.slice(i, i + 3);
    if (isOpen && corners.includes(BOTTOM)) continue;
    const [a, b, c] = corners.map(corner => points[corner]);
    const facing = b.clone().sub(a).cross(c.clone().sub(a));
    for (const corner of corners) normals[corner].add(facing);
  }
  for (let i = 0; i < BODY_VERTICES; i++) {
    const { u, v } = gridPlace(i);
    const point = points[i];
    const normal = normals[i].lengthSq() > 0 ? normals[i].normalize() : up;
    body.set([point.x, point.y, point.z, u, normal.x, normal.y, normal.z, v], i * BODY_FLOATS);
  }
}

/** Fractions around and along of a vertex. */
function gridPlace(vertex: number) {
  if (vertex >= TOP) return { u: 0, v: vertex - TOP };
  return { u: (vertex % AROUND) / AROUND, v: (Math.floor(vertex / AROUND) + 1) / (RINGS + 1) };
}
