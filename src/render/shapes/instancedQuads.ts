import { BufferAttribute, InstancedBufferGeometry, Sphere, Vector3 } from 'three';

/** So many squares with corners at ±1 in x and y, which a vertex shader places by the instance's number. */
export function instancedQuads(count: number): InstancedBufferGeometry {
  const geometry = new InstancedBufferGeometry();
  const corners = new Float32Array([-1, -1, 0, 1, -1, 0, 1, 1, 0, -1, 1, 0]);
  geometry.setAttribute('position', new BufferAttribute(corners, 3));
  geometry.setIndex([0, 1, 2, 0, 2, 3]);
  geometry.instanceCount = count;
  // Nobody but the shader knows where they are.
  geometry.boundingSphere = new Sphere(new Vector3(), 1e7);
  return geometry;
}
