import {
  type Box3,
  type BufferGeometry,
  type Camera,
  Frustum,
  Matrix4,
  type Object3D,
  Scene,
  Sphere,
  Vector3,
} from 'three';
import { Material } from '../materials/Material.ts';
import { SceneMesh } from '../SceneMesh.ts';
import { setViewFrustum } from './viewFrustum.ts';

interface HullMask {
  mesh: SceneMesh;
  /** The node that carries the hull. */
  object: Object3D;
  /** Bounds in the hull's own frame. */
  box: Box3;
  sphere: Sphere;
}

/** How far outside of its hull the camera counts as aboard, in metres. */
const ABOARD = 0.05;

const frustum = new Frustum();
const toHull = new Matrix4();
const eye = new Vector3();
const sphere = new Sphere();

/** Closed volumes that keep the sea out of boats; drawn as their distance from the camera. */
export class HullMasks {
  readonly scene = new Scene();
  readonly material = new Material({
    name: 'hullMask',
    lit: false,
    side: 'double',
    surface: 's.albedo = vec3f(distance(frame.cameraPos, in.P), 0.0, 0.0); s.emissive = vec3f(0.0);',
  });
  /** 1 while a mask is drawn, read by the sea's material. */
  readonly active = { value: 0 };
  private readonly _masks: HullMask[] = [];

  get count(): number {
    return this._masks.length;
  }

  add(geometry: BufferGeometry, object: Object3D): SceneMesh {
    geometry.computeBoundingBox();
    geometry.computeBoundingSphere();
    const { boundingBox, boundingSphere } = geometry;
    if (!boundingBox || !boundingSphere) throw new Error('HullMasks: the hull has no bounds');
    const mesh = new SceneMesh(geometry, this.material);
    mesh.matrixAutoUpdate = false;
    mesh.frustumCulled = false;
    this.scene.add(mesh);
    const box = boundingBox.clone().expandByScalar(ABOARD);
    this._masks.push({ mesh, object, box, sphere: boundingSphere });
    return mesh;
  }

  /** Moves the masks onto their hulls, shows those that matter and tells whether any does. */
  update(camera: Camera): boolean {
    setViewFrustum(frustum, camera);
    this.active.value = 0;
    for (const { mesh, object, box, sphere: bounds } of this._masks) {
      object.updateWorldMatrix(true, false);
      mesh.matrix.copy(object.matrixWorld);
      mesh.matrixWorld.copy(object.matrixWorld);
      eye.setFromMatrixPosition(camera.matrixWorld).applyMatrix4(toHull.copy(object.matrixWorld).invert());
      const inView = frustum.intersectsSphere(sphere.copy(bounds).applyMatrix4(object.matrixWorld));
      mesh.visible = inView && !box.containsPoint(eye);
      if (mesh.visible) this.active.value = 1;
    }
    return this.active.value === 1;
  }
}
