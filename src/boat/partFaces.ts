import { BufferAttribute, BufferGeometry, Vector3 } from 'three';
import { signedVolume } from '../render/shapes/surfaceMath.ts';

// Which way the faces of a part look, and how their texture coordinates lie.

const UP = new Vector3(0, 1, 0);
const a = new Vector3();
const b = new Vector3();
const c = new Vector3();

/** The sum of all faces' normals, weighted by area. */
function facing(geometry: BufferGeometry): Vector3 {
  const positions = geometry.getAttribute('position');
  const indices = geometry.index?.array ?? [];
  const sum = new Vector3();
  for (let i = 0; i < indices.length; i += 3) {
    a.fromBufferAttribute(positions, indices[i]);
    b.fromBufferAttribute(positions, indices[i + 1]).sub(a);
    c.fromBufferAttribute(positions, indices[i + 2]).sub(a);
    sum.add(b.cross(c));
  }
  return sum;
}

function reverseWinding(geometry: BufferGeometry) {
  const { index } = geometry;
  if (!index) return;
  for (let i = 0; i < index.count; i += 3) {
    const second = index.getX(i + 1);
    index.setX(i + 1, index.getX(i + 2));
    index.setX(i + 2, second);
  }
}

/** Turns all faces when they look away from `direction`. The normals stay as they are. */
export function orientWinding(geometry: BufferGeometry, direction: Vector3): BufferGeometry {
  if (facing(geometry).dot(direction) < 0) reverseWinding(geometry);
  return geometry;
}

/** Turns all faces when they look against a field of directions; `fallback` answers where the field vanishes. */
export function orientOutward(
  geometry: BufferGeometry,
  field: (position: Vector3) => Vector3,
  fallback?: Vector3,
): BufferGeometry {
  const positions = geometry.getAttribute('position');
  const normals = geometry.getAttribute('normal');
  let sum = 0;
  for (let i = 0; i < positions.count; i++) {
    const outward = field(a.fromBufferAttribute(positions, i));
    const direction = fallback && outward.lengthSq() <= 1e-10 ? fallback : outward;
    sum += b.fromBufferAttribute(normals, i).dot(direction);
  }
  if (sum < 0) {
    reverseWinding(geometry);
    geometry.computeVertexNormals();
  }
  return geometry;
}

/** Turns a surface inside out. */
export function flipFaces(geometry: BufferGeometry): BufferGeometry {
  reverseWinding(geometry);
  const normals = geometry.getAttribute('normal');
  for (let i = 0; i < normals.count; i++) {
    normals.setXYZ(i, -normals.getX(i), -normals.getY(i), -normals.getZ(i));
  }
  return geometry;
}

/** The same part with flat faces and sharp edges. */
export function flatFaces(geometry: BufferGeometry): BufferGeometry {
  const flat = geometry.index ? geometry.toNonIndexed() : geometry;
  flat.computeVertexNormals();
  // Shapes that meet in a point have triangles without an area there.
  return fillDegenerateNormals(flat, UP);
}

/** Lays uv in metres onto the plane across `direction`. */
export function planarUV(geometry: BufferGeometry, direction: Vector3): BufferGeometry {
  const right = new Vector3(1, 0, 0);
  if (Math.abs(direction.y) <= 0.9) right.set(0, 1, 0).cross(direction).normalize();
  const up = new Vector3().crossVectors(direction, right);
  const positions = geometry.getAttribute('position');
  const uv = new Float32Array(positions.count * 2);
  for (let i = 0; i < positions.count; i++) {
    a.fromBufferAttribute(positions, i);
    uv[2 * i] = a.dot(right);
    uv[2 * i + 1] = a.dot(up);
  }
  return geometry.setAttribute('uv', new BufferAttribute(uv, 2));
}

/** Slivers have no normal of their own. */
export function fillDegenerateNormals(geometry: BufferGeometry, direction: Vector3): BufferGeometry {
  const normals = geometry.getAttribute('normal');
  for (let i = 0; i < normals.count; i++) {
    if (a.fromBufferAttribute(normals, i).length() < 0.5) {
      normals.setXYZ(i, direction.x, direction.y, direction.z);
    }
  }
  return geometry;
}

/** A flat face of four corners that looks along `direction`. */
export function quadPart(
  corners: readonly Vector3[],
  uv: readonly number[],
  direction: Vector3,
): BufferGeometry {
  const geometry = new BufferGeometry().setFromPoints([...corners]);
  geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2));
  geometry.setIndex([0, 1, 2, 0, 2, 3]);
  orientWinding(geometry, direction);
  geometry.computeVertexNormals();
  return geometry;
}

/** Volume that a closed part holds (m³); negative when it is inside out. */
export function partVolume(geometry: BufferGeometry): number {
  return signedVolume(geometry.getAttribute('position').array, geometry.index?.array ?? []);
}
