import { type BufferGeometry, type Camera, Frustum, type Object3D, Sphere, Vector3 } from 'three';
import type { PassKind } from '../materials/buildMaterialShader.ts';
import type { Material } from '../materials/Material.ts';
import type { DrawnMesh } from '../SceneMesh.ts';
import { compare, sortInPlace } from './sortInPlace.ts';
import { setViewFrustum } from './viewFrustum.ts';

export interface DrawItem {
  object: DrawnMesh;
  geometry: BufferGeometry;
  material: Material;
  /** Range of indices, or of vertices without an index. */
  start: number;
  count: number;
  /** Squared distance from the camera to the mesh's origin. */
  z: number;
  renderOrder: number;
  /** The material's id, by which opaque draws are grouped. */
  pipeKey: number;
  /** Place in the scene, which decides where all else is equal. */
  order: number;
}

export interface CollectOptions {
  kind?: PassKind;
  camera?: Camera;
  layerMask?: number;
  /** `everything` asks for whatever may ever pass, for its pipelines to be compiled. */
  filter?: (mesh: DrawnMesh, everything: boolean) => boolean;
  /** False draws what lies outside the camera's view too. */
  cull?: boolean;
}

const ALL_LAYERS = 0xffffffff;
const sphere = new Sphere();

/** The draws of one pass, sorted. Collecting again reuses the items of the last time. */
export class DrawLists {
  readonly opaque: DrawItem[] = [];
  readonly transparent: DrawItem[] = [];
  private readonly _pool: DrawItem[] = [];
  private _opaqueCount = 0;
  private _transparentCount = 0;
  private readonly _frustum = new Frustum();
  private readonly _eye = new Vector3();

  /** `everything` takes what is hidden or out of view as well, for its pipelines to be compiled. */
  collect(scene: Object3D, options: CollectOptions, everything: boolean) {
    this._opaqueCount = 0;
    this._transparentCount = 0;
    if (options.camera) this._aim(options.camera);
    scene.updateMatrixWorld();
    this._visit(scene, options, everything);
    // Cut only now, so that the lists keep their memory from frame to frame.
    this.opaque.length = this._opaqueCount;
    this.transparent.length = this._transparentCount;
    sortInPlace(this.opaque, byMaterial);
    sortInPlace(this.transparent, backToFront);
  }

  private _aim(camera: Camera) {
    setViewFrustum(this._frustum, camera);
    this._eye.setFromMatrixPosition(camera.matrixWorld);
  }

  private _visit(node: Object3D, options: CollectOptions, everything: boolean) {
    if (!node.visible && !everything) return;
    if (isMesh(node) && this._isWanted(node, options, everything)) {
      const { geometry, material } = node;
      node.onBeforeRender(null, null, options.camera, geometry, material, null);
      if (node.visible || everything) this._addMesh(node, everything);
    }
    const { children } = node;
    for (let i = 0; i < children.length; i++) this._visit(children[i], options, everything);
  }

  private _isWanted(mesh: DrawnMesh, options: CollectOptions, everything: boolean): boolean {
    const { kind, camera, layerMask = ALL_LAYERS, filter, cull = true } = options;
    if (!mesh.material || !mesh.geometry || !(mesh.layers.mask & layerMask)) return false;
    if (filter && !filter(mesh, everything)) return false;
    if (kind === 'depth' && !mesh.castShadow) return false;
    return everything || !cull || !camera || mesh.frustumCulled === false || this._isInView(mesh);
  }

  private _isInView(mesh: DrawnMesh): boolean {
    const bounded = 'isInstancedMesh' in mesh ? mesh : mesh.geometry;
    if (!bounded.boundingSphere) bounded.computeBoundingSphere();
    const bounds = bounded.boundingSphere;
    if (!bounds || !(bounds.radius >= 0 && bounds.radius < Infinity)) return true;
    if (!this._frustum.intersectsSphere(sphere.copy(bounds).applyMatrix4(mesh.matrixWorld))) return false;
    return !mesh.reach || sphere.distanceToPoint(this._eye) <= mesh.reach;
  }

  private _addMesh(mesh: DrawnMesh, everything: boolean) {
    const { geometry, material } = mesh;
    const { start, count } = geometry.drawRange;
    if (!Array.isArray(material)) {
      this._add(mesh, material, start, count, everything);
    } else if (!geometry.groups.length) {
      this._add(mesh, material[0], start, count, everything);
    } else {
      for (const group of geometry.groups) {
        const first = Math.max(group.start, start);
        const end = Math.min(group.start + group.count, start + count);
        if (end > first) this._add(mesh, material[group.materialIndex ?? 0], first, end - first, everything);
      }
    }
  }

  private _add(
    object: DrawnMesh,
    material: Material | undefined,
    start: number,
    count: number,
    everything: boolean,
  ) {
    if (!material || !(material.visible || everything)) return;
    const { elements } = object.matrixWorld;
    const x = elements[12] - this._eye.x;
    const y = elements[13] - this._eye.y;
    const z = elements[14] - this._eye.z;
    const order = this._opaqueCount + this._transparentCount;
    this._pool[order] ??= createItem(object, material, order);
    const item = this._pool[order];
    item.object = object;
    item.geometry = object.geometry;
    item.material = material;
    item.start = start;
    item.count = count;
    item.z = x * x + y * y + z * z;
    item.renderOrder = object.renderOrder;
    item.pipeKey = material.id;
    if (material.transparent) this.transparent[this._transparentCount++] = item;
    else this.opaque[this._opaqueCount++] = item;
  }
}

function createItem(object: DrawnMesh, material: Material, order: number): DrawItem {
  const { geometry } = object;
  return { object, geometry, material, start: 0, count: 0, z: 0, renderOrder: 0, pipeKey: 0, order };
}

function isMesh(node: Object3D): node is Object3D & DrawnMesh {
  return 'isMesh' in node;
}

/** Groups draws by material, front to back within each. */
function byMaterial(a: DrawItem, b: DrawItem): number {
  return a.renderOrder - b.renderOrder || a.pipeKey - b.pipeKey || compare(a.z, b.z) || a.order - b.order;
}

function backToFront(a: DrawItem, b: DrawItem): number {
  return a.renderOrder - b.renderOrder || compare(b.z, a.z) || a.order - b.order;
}
