/** A point of a plane outline, y up. */
export interface Point2 {
  readonly x: number;
  readonly y: number;
}

export type Triangle = [number, number, number];

/** Bounds the work on hopeless input; each iteration removes one vertex. */
const MAX_EARS = 100_000;

/**
 * Triangulates a counter-clockwise outline with clockwise holes. The triples index the outline's points
 * followed by each hole's points, in the order given.
 */
export function triangulateShape(
  contour: readonly Point2[],
  holes: readonly (readonly Point2[])[] = [],
): Triangle[] {
  const points = [...contour];
  const rings = holes.map(hole => {
    const first = points.length;
    points.push(...hole);
    return openRing(hole).map(i => first + i);
  });
  // A hole's bridge runs towards larger x. Taken from the right, it can only meet the outline or a hole
  // that already belongs to it, never one that is still to come.
  const rightEdge = (ring: number[]) => ring.reduce((x, i) => Math.max(x, points[i].x), -Infinity);
  rings.sort((a, b) => rightEdge(b) - rightEdge(a));
  let outer = openRing(contour);
  for (const ring of rings) outer = bridgeHole(outer, ring, points);
  return earClip(outer, points, []);
}

/** Joins a hole to the outer polygon by a two-way bridge; returns `outer` itself when none is found. */
export function bridgeHole(outer: number[], hole: number[], points: readonly Point2[]): number[] {
  if (hole.length === 0) return outer;
  let start = 0;
  for (let i = 1; i < hole.length; i++) if (points[hole[i]].x > points[hole[start]].x) start = i;
  const M = points[hole[start]];
  const foot = bridgeFoot(outer, M, points);
  if (foot < 0) return outer;
  return [
    ...outer.slice(0, foot + 1),
    ...hole.slice(start),
    ...hole.slice(0, start),
    hole[start],
    ...outer.slice(foot),
  ];
}

/** Appends the triangles of a simple (or bridged) polygon to `triangles`, in the polygon's own winding. */
export function earClip(polygon: readonly number[], points: readonly Point2[], triangles: Triangle[]) {
  const ring = [...polygon];
  for (let n = 0; ring.length > 3 && n < MAX_EARS; n++) {
    const ear = findEar(ring, points);
    triangles.push(corner(ring, ear));
    ring.splice(ear, 1);
  }
  if (ring.length === 3) triangles.push([ring[0], ring[1], ring[2]]);
  return triangles;
}

/** Position in `outer` of the vertex that M sees and that its bridge may end at, or −1. */
function bridgeFoot(outer: number[], M: Point2, points: readonly Point2[]): number {
  const n = outer.length;
  let crossing = Infinity;
  let candidate = -1;
  for (let i = 0; i < n; i++) {
    const j = (i + 1) % n;
    const A = points[outer[i]];
    const B = points[outer[j]];
    if (A.y === B.y || M.y < Math.min(A.y, B.y) || M.y > Math.max(A.y, B.y)) continue;
    const x = A.x + ((M.y - A.y) * (B.x - A.x)) / (B.y - A.y);
    if (x < M.x || x >= crossing) continue;
    crossing = x;
    candidate = A.x > B.x ? i : j;
  }
  if (candidate < 0) return -1;

  const I = { x: crossing, y: M.y };
  const P = points[outer[candidate]];
  if (!same(I, P)) candidate = nearestReflexVertex(outer, candidate, M, I, points);

  // Earlier bridges doubled some vertices: take the copy whose corner opens towards M.
  const foot = points[outer[candidate]];
  for (let i = 0; i < n; i++) {
    if (!same(points[outer[i]], foot)) continue;
    const A = points[outer[(i + n - 1) % n]];
    const B = points[outer[(i + 1) % n]];
    const leftOfA = orient(A, foot, M) >= 0;
    const leftOfB = orient(foot, B, M) >= 0;
    if (orient(A, foot, B) >= 0 ? leftOfA && leftOfB : leftOfA || leftOfB) return i;
  }
  return candidate;
}

/** A reflex vertex between M and the candidate hides it; the one nearest to the ray's angle is visible. */
function nearestReflexVertex(
  outer: number[],
  first: number,
  M: Point2,
  I: Point2,
  points: readonly Point2[],
) {
  const n = outer.length;
  const P = points[outer[first]];
  const [b, c] = P.y < M.y ? [P, I] : [I, P];
  let best = first;
  let bestTangent = Infinity;
  for (let k = 1; k < n; k++) {
    const i = (first + k) % n;
    const V = points[outer[i]];
    if (V.x < M.x || !inside(M, b, c, V)) continue;
    const reflex = orient(points[outer[(i + n - 1) % n]], V, points[outer[(i + 1) % n]]) < 0;
    if (!reflex && !same(V, M)) continue;
    const tangent = Math.abs(M.y - V.y) / (V.x - M.x || 1e-12);
    if (tangent < bestTangent || (tangent === bestTangent && V.x < points[outer[best]].x)) {
      best = i;
      bestTangent = tangent;
    }
  }
  return best;
}

/** The first true ear, else the first flat corner, else the most convex one, so that work always ends. */
function findEar(ring: number[], points: readonly Point2[]): number {
  let flat = -1;
  let widest = 0;
  let widestTurn = -Infinity;
  for (let i = 0; i < ring.length; i++) {
    const [a, b, c] = corner(ring, i);
    const turn = orient(points[a], points[b], points[c]);
    if (turn > 0 && isEmpty(ring, points, points[a], points[b], points[c])) return i;
    if (turn === 0 && flat < 0) flat = i;
    if (turn > widestTurn) {
      widest = i;
      widestTurn = turn;
    }
  }
  return flat >= 0 ? flat : widest;
}

function isEmpty(ring: number[], points: readonly Point2[], a: Point2, b: Point2, c: Point2): boolean {
  for (const index of ring) {
    const p = points[index];
    if (inside(a, b, c, p) && !same(p, a) && !same(p, b) && !same(p, c)) return false;
  }
  return true;
}

function corner(ring: number[], i: number): Triangle {
  const n = ring.length;
  return [ring[(i + n - 1) % n], ring[i], ring[(i + 1) % n]];
}

/** Indices of a ring without the closing point that some outlines repeat. */
function openRing(ring: readonly Point2[]): number[] {
  const closed = ring.length > 1 && same(ring[0], ring[ring.length - 1]);
  return Array.from({ length: closed ? ring.length - 1 : ring.length }, (_, i) => i);
}

/** Twice the signed area; positive when a, b, c turn counter-clockwise. */
function orient(a: Point2, b: Point2, c: Point2): number {
  return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

function same(a: Point2, b: Point2): boolean {
  return a.x === b.x && a.y === b.y;
}

/** Whether p lies in the counter-clockwise triangle a, b, c, edges included. */
function inside(a: Point2, b: Point2, c: Point2, p: Point2): boolean {
  return orient(a, b, p) >= 0 && orient(b, c, p) >= 0 && orient(c, a, p) >= 0;
}
