import { BoxGeometry, type BufferGeometry, ConeGeometry, type Object3D, OctahedronGeometry } from 'three';

export const MESHES = 2000;
export const MATERIALS = 20;
export const CASCADES = 3;

/** Small geometries, so that the time goes into the draws and not into their triangles. */
const geometries = [new BoxGeometry(), new ConeGeometry(0.5, 1, 5), new OctahedronGeometry(0.6)];

/** A square of meshes around the origin, all in view of a camera above it. */
export function addCrowd(
  scene: Object3D,
  createMesh: (geometry: BufferGeometry, material: number) => Object3D,
) {
  const side = Math.ceil(Math.sqrt(MESHES));
  for (let i = 0; i < MESHES; i++) {
    const mesh = createMesh(geometries[i % geometries.length], (i * 7) % MATERIALS);
    mesh.position.set((i % side) - side / 2, 0, Math.floor(i / side) - side / 2);
    mesh.rotation.y = i;
    mesh.castShadow = true;
    mesh.receiveShadow = true;
    scene.add(mesh);
  }
}
