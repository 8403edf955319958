type Numbers = ArrayLike<number>;

/**
 * Writes the normal of a triangle, as long as twice its area. The corners are given by the place of their first
 * coordinate.
 */
export function writeFaceNormal(
  positions: Numbers,
  a: number,
  b: number,
  c: number,
  out: { [index: number]: number },
  at = 0,
) {
  const ux = positions[b] - positions[a];
  const uy = positions[b + 1] - positions[a + 1];
  const uz = positions[b + 2] - positions[a + 2];
  const vx = positions[c] - positions[a];
  const vy = positions[c + 1] - positions[a + 1];
  const vz = positions[c + 2] - positions[a + 2];
  out[at] = uy * vz - uz * vy;
  out[at + 1] = uz * vx - ux * vz;
  out[at + 2] = ux * vy - uy * vx;
}

const face = new Float64Array(3);

/**
 * Writes the unit normals of the vertices from `firstVertex` on: the sum of the faces around them, weighted by
 * area. Faces count from `firstIndex` on. Vertices are not welded, so a seam stays sharp; one without a face
 * gets a zero normal.
 */
export function writeNormals(
  positions: Numbers,
  indices: Numbers,
  normals: { [index: number]: number },
  { firstVertex = 0, firstIndex = 0 } = {},
) {
  const start = firstVertex * 3;
  for (let k = start; k < positions.length; k++) normals[k] = 0;
  for (let k = firstIndex; k < indices.length; k += 3) {
    const a = indices[k] * 3;
    const b = indices[k + 1] * 3;
    const c = indices[k + 2] * 3;
    writeFaceNormal(positions, a, b, c, face);
    for (const corner of [a, b, c]) {
      for (let axis = 0; axis < 3; axis++) normals[corner + axis] += face[axis];
    }
  }
  for (let k = start; k < positions.length; k += 3) {
    const length = Math.hypot(normals[k], normals[k + 1], normals[k + 2]) || 1;
    normals[k] /= length;
    normals[k + 1] /= length;
    normals[k + 2] /= length;
  }
}

/** Volume that a closed mesh holds (m³); negative when its faces look inward. */
export function signedVolume(positions: Numbers, indices: Numbers): number {
  let sum = 0;
  for (let k = 0; k < indices.length; k += 3) {
    const a = indices[k] * 3;
    const b = indices[k + 1] * 3;
    const c = indices[k + 2] * 3;
    const nx = positions[b + 1] * positions[c + 2] - positions[b + 2] * positions[c + 1];
    const ny = positions[b + 2] * positions[c] - positions[b] * positions[c + 2];
    const nz = positions[b] * positions[c + 1] - positions[b + 1] * positions[c];
    sum += positions[a] * nx + positions[a + 1] * ny + positions[a + 2] * nz;
  }
  return sum / 6;
}
