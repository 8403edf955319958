import { Box3, type BufferGeometry, InstancedBufferGeometry, Sphere, Vector3 } from 'three';

const EVERYWHERE = 1e7;

/** A geometry for many patches of ground; its shader places them, so no bounds test may drop it. */
export function patchGeometry(mesh: {
  build(options: { interleaved: boolean }): BufferGeometry;
}): InstancedBufferGeometry {
  const { attributes, index } = mesh.build({ interleaved: true });
  const geometry = new InstancedBufferGeometry();
  geometry.attributes = attributes;
  geometry.index = index;
  geometry.instanceCount = 0;
  geometry.boundingSphere = new Sphere(new Vector3(), EVERYWHERE);
  geometry.boundingBox = new Box3(new Vector3().setScalar(-EVERYWHERE), new Vector3().setScalar(EVERYWHERE));
  return geometry;
}
