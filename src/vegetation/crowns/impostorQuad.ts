import { BufferAttribute, BufferGeometry, Sphere, Vector3 } from 'three';

/** Corners that the vertex stage turns to the camera. */
export function impostorQuad(): BufferGeometry {
  const quad = new BufferGeometry();
  const corners = [-1, -1, 0, 1, -1, 0, 1, 1, 0, -1, 1, 0];
  quad.setAttribute('position', new BufferAttribute(new Float32Array(corners), 3));
  quad.setIndex([0, 1, 2, 0, 2, 3]);
  quad.boundingSphere = new Sphere(new Vector3(), 1e7);
  return quad;
}
