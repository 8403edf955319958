/*
 * Finds how low a mesh reaches in the world, so that a caller can compare it with a height such as
 * the sea's. A local box comes from the instances or from the vertices in the draw range, and the
 * world matrix turns it into a height. Weak maps keep for each mesh what its box was made from,
 * and the box is made again only when that differs.
 */
import { Box3, type BufferGeometry, type TypedArray, Vector3 } from 'three';
import { sourceOf } from '../../render/drawing/vertexFormat.ts';
import { type DrawnMesh, isInstanced, type SceneInstancedMesh } from '../../render/SceneMesh.ts';

interface PlainBounds {
  readonly box: Box3;
  geometry: BufferGeometry | undefined;
  start: number;
  count: number;
  version: number;
}

interface InstanceBounds {
  version: number;
  count: number;
  array: TypedArray | undefined;
}

const vertex = new Vector3();

/** How deep meshes reach, with the boxes of their drawn vertices kept until those change. */
export class DrawnBounds {
  private readonly _plain = new WeakMap<DrawnMesh, PlainBounds>();
  private readonly _instanced = new WeakMap<DrawnMesh, InstanceBounds>();

  /** World height of the mesh's lowest point: infinite without instances, minus infinite when unknown. */
  lowestPoint(mesh: DrawnMesh): number {
    if (mesh.lowestPoint !== undefined) return mesh.lowestPoint;
    const box = isInstanced(mesh) ? this._instanceBox(mesh) : this._plainBox(mesh);
    if (!box) return -Infinity;
    if (box.isEmpty()) return Infinity;
    const { min, max } = box;
    const { elements } = mesh.matrixWorld;
    // The second row of the column-major matrix yields world y. The smaller product on each axis
    // leads to the lowest corner without transforming all eight: a unit box moved to y = 0.9 gives
    // 0.9 - 0.5 = 0.4. The matrix has to be current, as nothing here updates it.
    const x = elements[1];
    const y = elements[5];
    const z = elements[9];
    return (
      elements[13] +
      Math.min(x * min.x, x * max.x) +
      Math.min(y * min.y, y * max.y) +
      Math.min(z * min.z, z * max.z)
    );
  }

  private _instanceBox(mesh: SceneInstancedMesh): Box3 | null {
    const { version, array } = mesh.instanceMatrix;
    let known = this._instanced.get(mesh);
    if (!known) this._instanced.set(mesh, (known = { version: -1, count: 0, array: undefined }));
    // The array is compared too, since a replaced one can carry the same version number.
    if (known.version !== version || known.count !== mesh.count || known.array !== array) {
      mesh.computeBoundingBox();
      known.version = version;
      known.count = mesh.count;
      known.array = array;
    }
    return mesh.boundingBox;
  }

  private _plainBox(mesh: DrawnMesh): Box3 | undefined {
    const { geometry } = mesh;
    const position = geometry.attributes.position;
    if (!position) return undefined;
    const { start, count } = geometry.drawRange;
    const version = sourceOf(position).version;
    let known = this._plain.get(mesh);
    if (!known) {
      // The undefined geometry fails the comparison below, so a new record is always fitted once.
      known = { box: new Box3(), geometry: undefined, start: 0, count: 0, version: 0 };
      this._plain.set(mesh, known);
    }
    const isCurrent =
      known.geometry === geometry &&
      known.start === start &&
      known.count === count &&
      known.version === version;
    if (!isCurrent) {
      Object.assign(known, { geometry, start, count, version });
      fitDrawnVertices(geometry, known.box);
    }
    return known.box;
  }
}

function fitDrawnVertices({ attributes, index, drawRange }: BufferGeometry, box: Box3) {
  const { position } = attributes;
  const available = index?.count ?? position.count;
  // The range counts indices if there is an index, otherwise vertices. Its count is Infinity by
  // default, hence the cap. An empty range leaves the box empty.
  const end = Math.min(available, drawRange.start + drawRange.count);
  box.makeEmpty();
  for (let i = drawRange.start; i < end; i++) {
    box.expandByPoint(vertex.fromBufferAttribute(position, index ? index.getX(i) : i));
  }
}
