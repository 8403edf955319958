import { Vector3 } from 'three';
import { fixWinding } from '../../render/kit/shapes/fixWinding.ts';
import { type MeshData, meshData } from '../../render/kit/shapes/MeshData.ts';
import { writeFaceNormal, writeNormals } from '../../render/shapes/surfaceMath.ts';
import { anyPerpendicular, pathTangents, tubeFrames } from '../../render/shapes/tubeFrames.ts';

type Ring = readonly Vector3[];

interface Loft {
  /** Joins the last point of every ring to its first, as in a tube; otherwise the rings are rows of a sheet. */
  closed: boolean;
  uvOf(column: number, ring: number): readonly [u: number, v: number];
  /** Which way is out at a point; without it, away from the middle of a closed ring, and up from a sheet. */
  outwardOf?: (ring: number, column: number, point: Vector3, out: Vector3) => Vector3;
}

const UP = new Vector3(0, 1, 0);
const outward = new Vector3();
const centroid = new Vector3();

/** The skin over rings that have the same number of points. */
export function loftRings(rings: readonly Ring[], { closed, uvOf, outwardOf }: Loft): MeshData {
  const columns = rings[0].length;
  const points = Float64Array.from(rings.flatMap(ring => ring.flatMap(point => point.toArray())));
  const spans = closed ? columns : columns - 1;
  const normals = smoothNormals(points, rings.length, columns, spans);

  let facing = 0;
  rings.forEach((ring, t) => {
    centroid.set(0, 0, 0);
    for (const point of ring) centroid.addScaledVector(point, 1 / columns);
    ring.forEach((point, j) => {
      if (outwardOf) outwardOf(t, j, point, outward);
      else if (closed) outward.subVectors(point, centroid);
      else outward.copy(UP);
      const at = 3 * (t * columns + j);
      facing += normals[at] * outward.x + normals[at + 1] * outward.y + normals[at + 2] * outward.z;
    });
  });

  // A closed ring repeats its first point, where the texture starts again.
  const perRing = spans + 1;
  const p: number[] = [];
  const n: number[] = [];
  const uv: number[] = [];
  const idx: number[] = [];
  for (let t = 0; t < rings.length; t++) {
    for (let j = 0; j < perRing; j++) {
      const from = 3 * (t * columns + (j % columns));
      for (let axis = from; axis < from + 3; axis++) {
        p.push(points[axis]);
        n.push(facing < 0 ? -normals[axis] : normals[axis]);
      }
      uv.push(...uvOf(j, t));
      if (t === rings.length - 1 || j === spans) continue;
      const a = t * perRing + j;
      idx.push(a, a + perRing, a + 1, a + 1, a + perRing, a + perRing + 1);
    }
  }
  return fixWinding(meshData(p, n, uv, idx));
}

function smoothNormals(points: Float64Array, rings: number, columns: number, spans: number): Float64Array {
  const faces: number[] = [];
  for (let t = 0; t < rings - 1; t++) {
    for (let j = 0; j < spans; j++) {
      const a = t * columns + j;
      const b = t * columns + ((j + 1) % columns);
      faces.push(a, a + columns, b, b, a + columns, b + columns);
    }
  }
  const normals = new Float64Array(points.length);
  writeNormals(points, faces, normals);
  return normals;
}

/** A round or angular bar along a path, with a radius for each point. Both ends are worn round. */
export function taperedTube(path: readonly Vector3[], radii: readonly number[], radial = 6): MeshData {
  const last = path.length - 1;
  const tangents = pathTangents(path);
  const frames = tubeFrames(tangents, anyPerpendicular(tangents[0]));
  const mean = radii.reduce((sum, radius) => sum + radius, 0) / radii.length;
  const rings: Vector3[][] = [];
  const along: number[] = [];
  const addRing = (k: number, radius: number, beyond = 0) => {
    const { side, up, tangent } = frames[k];
    const centre = path[k].clone().addScaledVector(tangent, beyond);
    const travelled = rings.length ? along[along.length - 1] + centre.distanceTo(middle) : 0;
    middle.copy(centre);
    along.push(travelled);
    rings.push(
      Array.from({ length: radial }, (_, column) => {
        const angle = (2 * Math.PI * column) / radial;
        return centre
          .clone()
          .addScaledVector(side, Math.cos(angle) * radius)
          .addScaledVector(up, Math.sin(angle) * radius);
      }),
    );
  };
  addRing(0, 0.05 * radii[0], -0.3 * radii[0]);
  for (let k = 0; k <= last; k++) addRing(k, radii[k]);
  addRing(last, 0.05 * radii[last], 0.3 * radii[last]);
  return loftRings(rings, {
    closed: true,
    uvOf: (column, ring) => [along[ring], (column / radial) * 2 * Math.PI * mean],
  });
}

const middle = new Vector3();
const face = new Float64Array(3);

/** Turns a sheet that hugs the ground, in place, so that all of it looks up. */
export function orientUpward(mesh: MeshData): MeshData {
  const { p, n, idx } = mesh;
  for (let k = 0; k < n.length; k += 3) {
    if (n[k + 1] >= 0) continue;
    for (let axis = k; axis < k + 3; axis++) n[axis] = -n[axis];
  }
  for (let k = 0; k < idx.length; k += 3) {
    const [a, b, c] = [idx[k], idx[k + 1], idx[k + 2]];
    writeFaceNormal(p, 3 * a, 3 * b, 3 * c, face);
    if (face[1] >= 0) continue;
    idx[k + 1] = c;
    idx[k + 2] = b;
  }
  return mesh;
}
