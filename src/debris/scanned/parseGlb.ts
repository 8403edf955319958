/*
 * Reads a GLB file into a flat list of named geometries. It walks the node tree from the roots,
 * multiplies the matrices on the way down and bakes the result into the vertices, so callers need
 * no scene graph. A broken node reference throws.
 */
import { BufferAttribute, BufferGeometry, Matrix4, Quaternion, Vector3 } from 'three';
import { accessorFloats, type GlbSource, readAccessor } from '../../render/files/glbAccessor.ts';
import type { GltfDocument, GltfNode, GltfPrimitive } from '../../render/files/gltfDocument.ts';
import { readGlb, rootNodes } from '../../render/files/readGlb.ts';

export interface StillMesh {
  name: string;
  geometry: BufferGeometry;
}

const TRIANGLES = 4;

/** The meshes of a GLB file that never moves, each at its place in the scene. */
export function parseGlb(buffer: ArrayBuffer): { meshes: StillMesh[]; json: GltfDocument } {
  const source = readGlb(buffer);
  const { json } = source;
  const meshes: StillMesh[] = [];
  const visit = (index: number, parent: Matrix4) => {
    const node = json.nodes?.[index];
    if (!node) throw new Error(`GLB: no node ${index}`);
    // The clone leaves the parent's matrix unchanged for the siblings that are still to come.
    const world = parent.clone().multiply(localMatrix(node));
    const { name, primitives = [] } = (node.mesh === undefined ? undefined : json.meshes?.[node.mesh]) ?? {};
    primitives.forEach((primitive, i) => {
      // Lines and points are passed over, though they still count in the numbering. A primitive
      // without a mode is triangles by the glTF standard.
      if ((primitive.mode ?? TRIANGLES) !== TRIANGLES) return;
      const numbered = `mesh${node.mesh}${i > 0 ? `_${i}` : ''}`;
      // The node's name goes first, since levels are told apart by it. The geometry is read anew
      // for each use, so a mesh that two nodes share is not transformed twice.
      meshes.push({
        name: node.name ?? name ?? numbered,
        geometry: readGeometry(source, primitive).applyMatrix4(world),
      });
    });
    for (const child of node.children ?? []) visit(child, world);
  };
  for (const root of rootNodes(json)) visit(root, new Matrix4());
  return { meshes, json };
}

function localMatrix({ matrix, translation, rotation, scale }: GltfNode): Matrix4 {
  if (matrix) return new Matrix4().fromArray(matrix);
  // Without arguments a Vector3 is zero and a Quaternion is no turn, which suit a missing
  // translation and rotation. A missing scale has to be spelled out as ones, or the mesh would
  // shrink to a point.
  return new Matrix4().compose(
    new Vector3(...(translation ?? [])),
    new Quaternion(...(rotation ?? [])),
    new Vector3(...(scale ?? [1, 1, 1])),
  );
}

function readGeometry(source: GlbSource, { attributes, indices }: GltfPrimitive): BufferGeometry {
  const geometry = new BufferGeometry();
  const read = (name: string, attribute: string, size: number) => {
    // A missing attribute is left off the geometry without an error, so callers have to check for
    // those they need.
    if (attributes[attribute] === undefined) return;
    const values = accessorFloats(readAccessor(source, attributes[attribute]));
    geometry.setAttribute(name, new BufferAttribute(values, size));
  };
  read('position', 'POSITION', 3);
  read('normal', 'NORMAL', 3);
  read('uv', 'TEXCOORD_0', 2);
  if (indices !== undefined) {
    const { array } = readAccessor(source, indices);
    // Byte indices are widened because WebGPU takes index buffers of 16 or 32 bits.
    geometry.setIndex(new BufferAttribute(array instanceof Uint8Array ? Uint16Array.from(array) : array, 1));
  }
  return geometry;
}
