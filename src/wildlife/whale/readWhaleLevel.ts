import { Box3, BufferAttribute, BufferGeometry, Sphere, Vector3 } from 'three';
import type { WhaleLevel } from './WhaleManifest.ts';

/** She fits into it however she bends (m). */
const REACH = 11;

/** The mesh of a level, as views of the file's bytes; fails where they don't reach. */
export function readWhaleLevel(file: ArrayBuffer, level: WhaleLevel): BufferGeometry {
  const { vertices, indices } = level;
  const floats = (offset: number, size: number) =>
    new BufferAttribute(new Float32Array(file, offset, size * vertices), size);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', floats(level.position, 3));
  const normals = new Int16Array(file, level.normal, 3 * vertices);
  geometry.setAttribute('normal', new BufferAttribute(normals, 3, true));
  geometry.setAttribute('uv', floats(level.uv, 2));
  geometry.setAttribute('uv1', floats(level.uv1, 2));
  geometry.setAttribute('rig', floats(level.rig, 4));
  geometry.setIndex(new BufferAttribute(new Uint32Array(file, level.index, indices), 1));
  geometry.boundingSphere = new Sphere(new Vector3(), REACH);
  geometry.boundingBox = new Box3(new Vector3().setScalar(-REACH), new Vector3().setScalar(REACH));
  return geometry;
}
