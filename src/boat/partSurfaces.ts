/*
 * Builds the indexed surfaces that parts are made of: skins over rows of points, fans over rings,
 * and plates cut from a plane outline. Positions, uv and indices are gathered in plain arrays, and
 * `surface` turns them into a geometry with normals. Where a face must look a given way, its
 * winding is turned after that, so the normals have to be computed once more.
 */
import { BufferAttribute, BufferGeometry, ShapeUtils, type Vector2, Vector3 } from 'three';
import { mergeParts, preparePart } from '../render/parts/partKit.ts';
import { triangulateShape } from '../render/shapes/triangulateShape.ts';
import { cutEdges, cutTriangles } from './cutPlate.ts';
import { fillDegenerateNormals, orientWinding, planarUV, quadPart } from './partFaces.ts';

export interface GridSurfaceOptions {
  flip?: boolean;
  /** Takes the place of the metres along and across the grid. */
  uvFn?: (point: Vector3, i: number, j: number, u: number, v: number) => readonly [number, number];
  /** Joins the last column to the first. */
  closeJ?: boolean;
}

/** A skin over rows of points. */
export function gridSurface(
  rows: readonly (readonly Vector3[])[],
  { flip = false, uvFn, closeJ = false }: GridSurfaceOptions = {},
): BufferGeometry {
  // The first row sets the width of the whole grid; rows of another length would shift the indices
  // below.
  const columns = rows[0].length;
  const positions: number[] = [];
  const uvs: number[] = [];
  const indices: number[] = [];
  let u = 0;
  rows.forEach((row, i) => {
    // u is measured along the first column only, so a row shares one u, while v starts again at 0
    // in every row.
    if (i) u += row[0].distanceTo(rows[i - 1][0]);
    let v = 0;
    row.forEach((point, j) => {
      if (j) v += point.distanceTo(row[j - 1]);
      positions.push(point.x, point.y, point.z);
      uvs.push(...(uvFn?.(point, i, j, u, v) ?? [u, v]));
    });
    if (i === rows.length - 1) return;
    for (let j = 0; j < (closeJ ? columns : columns - 1); j++) {
      const next = (j + 1) % columns;
      const a = i * columns + j;
      const b = a + columns;
      const c = (i + 1) * columns + next;
      const d = i * columns + next;
      // Corners a and d are neighbours in one row, b and c in the next. Unflipped faces look along
      // the step between columns × the step between rows: with columns along x and rows along y,
      // that is +z.
      indices.push(...(flip ? [a, b, d, b, c, d] : [a, d, b, d, c, b]));
    }
  });
  return surface(positions, uvs, indices);
}

/** A skin around a part: its rows may be closed rings, and then no seam shows. */
export function ringStrip(
  rows: readonly (readonly Vector3[])[],
  { closed = false, flip, uvFn }: { closed?: boolean } & Pick<GridSurfaceOptions, 'flip' | 'uvFn'> = {},
): BufferGeometry {
  // The first point is repeated at the end of its ring, so that v can run the whole way round
  // instead of falling back to 0 within the last face.
  const strip = gridSurface(closed ? rows.map(row => [...row, row[0]]) : rows, { flip, uvFn });
  if (!closed) return strip;
  const normals = strip.getAttribute('normal');
  const columns = rows[0].length + 1;
  const sum = new Vector3();
  const other = new Vector3();
  // The two copies of a doubled point have normals from one side of the seam each; both get the
  // normalized sum, or the shading would show a line there.
  for (let first = 0; first < normals.count; first += columns) {
    const last = first + columns - 1;
    sum.fromBufferAttribute(normals, first).add(other.fromBufferAttribute(normals, last)).normalize();
    for (const i of [first, last]) normals.setXYZ(i, sum.x, sum.y, sum.z);
  }
  return strip;
}

/** Closes a ring of points with a fan that faces `direction`. */
export function fanCap(points: readonly Vector3[], direction: Vector3): BufferGeometry {
  const middle = new Vector3();
  for (const point of points) middle.addScaledVector(point, 1 / points.length);
  // Index 0 is the middle and the ring starts at 1; with four points the last triangle is [0, 4,
  // 1].
  const indices = points.flatMap((_, i) => [0, i + 1, ((i + 1) % points.length) + 1]);
  const positions = [middle, ...points].flatMap(point => point.toArray());
  const cap = surface(positions, new Array((positions.length / 3) * 2).fill(0), indices);
  orientWinding(cap, direction);
  cap.computeVertexNormals();
  return planarUV(cap, direction);
}

/** Puts a point of a plane outline into space, on the front (0) or the back (1) of the part. */
export type OutlineMap = (a: number, b: number, side: 0 | 1) => Vector3;

export interface PlateOptions {
  edges?: boolean;
  back?: boolean;
  front?: boolean;
  /** Longest edge of a triangle in the outline's plane, for plates that `map` bends. */
  finest?: number;
}

/** A plate of any outline, with holes, bent into space by `map`. */
export function extrudeOutline(
  outline: readonly Vector2[],
  holes: readonly (readonly Vector2[])[],
  map: OutlineMap,
  { edges = true, back = true, front = true, finest = Infinity }: PlateOptions = {},
): BufferGeometry {
  const wound = (ring: readonly Vector2[], clockwise: boolean) =>
    ShapeUtils.isClockWise([...ring]) === clockwise ? [...ring] : ring.toReversed();
  // The outline runs counter-clockwise and the holes clockwise, so the material lies to the left
  // of every edge; `outlineEdges` relies on it.
  const rings = [wound(outline, false), ...holes.map(hole => wound(hole, true))].map(ring =>
    cutEdges(ring, finest),
  );
  const points = rings.flat();
  const triangles = cutTriangles(points, triangulateShape(rings[0], rings.slice(1)), finest).filter(
    ([a, b, c]) => {
      const [p, q, r] = [points[a], points[b], points[c]];
      return Math.abs((q.x - p.x) * (r.y - p.y) - (r.x - p.x) * (q.y - p.y)) / 2 > 1e-10;
    },
  );

  // One sample at the outline's first corner decides which way is front, so `map` must part front
  // and back there. It must also return a new vector on each call, as results are changed in place
  // and several are held at once.
  const [{ x, y }] = rings[0];
  const outward = map(x, y, 0)
    .sub(map(x, y, 1))
    .normalize();
  const face = (side: 0 | 1) => {
    const facing = side ? outward.clone().negate() : outward;
    const positions = points.flatMap(point => map(point.x, point.y, side).toArray());
    const uvs = points.flatMap(point => [point.x, point.y]);
    const part = surface(positions, uvs, triangles.flat());
    orientWinding(part, facing);
    part.computeVertexNormals();
    return fillDegenerateNormals(part, facing);
  };
  const parts: BufferGeometry[] = [];
  if (front) parts.push(face(0));
  if (back) parts.push(face(1));
  if (edges) parts.push(outlineEdges(rings, map));
  return parts.length === 1 ? parts[0] : mergePlain(parts);
}

/** The narrow faces between front and back, along the outline and the holes. */
function outlineEdges(rings: readonly (readonly Vector2[])[], map: OutlineMap): BufferGeometry {
  const quads: BufferGeometry[] = [];
  const inward = new Vector3();
  for (const ring of rings) {
    let along = 0;
    ring.forEach((from, i) => {
      const to = ring[(i + 1) % ring.length];
      const length = from.distanceTo(to);
      // A vanishing edge has no direction, and `step` would divide by its length.
      if (length < 1e-6) return;
      const corners = [
        map(from.x, from.y, 0),
        map(to.x, to.y, 0),
        map(to.x, to.y, 1),
        map(from.x, from.y, 1),
      ];
      const depth = corners[0].distanceTo(corners[3]);
      const x = (from.x + to.x) / 2;
      const y = (from.y + to.y) / 2;
      // Makes the offset below 0.01 long whatever the edge's length. From (0, 0) to (2, 0) the
      // step is 0.005 and the probe lies at (1, -0.01), right of the edge: outside the outline, or
      // within a hole.
      const step = 0.01 / length;
      const outside = map(x + (to.y - from.y) * step, y - (to.x - from.x) * step, 0);
      const facing = outside.sub(inward.copy(map(x, y, 0)));
      quads.push(
        quadPart(corners, [along, 0, along + length, 0, along + length, depth, along, depth], facing),
      );
      along += length;
    });
  }
  return mergePlain(quads);
}

/** The builders set colours and values afterwards, so a merge must not fill them in. */
function mergePlain(parts: BufferGeometry[]): BufferGeometry {
  const merged = mergeParts(parts.map(part => preparePart(part)));
  return merged.deleteAttribute('color').deleteAttribute('aux');
}

function surface(positions: number[], uvs: number[], indices: number[]): BufferGeometry {
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(positions), 3));
  geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uvs), 2));
  geometry.setIndex(indices);
  geometry.computeVertexNormals();
  return geometry;
}
