import type { GlbSource } from './glbAccessor.ts';
import type { GltfDocument } from './gltfDocument.ts';

const MAGIC = 0x46546c67;
const CHUNK_JSON = 0x4e4f534a;
const CHUNK_BINARY = 0x004e4942;

/** Opens a GLB file: its document, and the binary chunk as a view into `buffer`. */
export function readGlb(buffer: ArrayBuffer): GlbSource {
  const view = new DataView(buffer);
  if (buffer.byteLength < 12 || view.getUint32(0, true) !== MAGIC) throw new Error('GLB: bad magic');
  const end = view.getUint32(8, true);
  let json: GltfDocument | undefined;
  let binary: Uint8Array<ArrayBuffer> | undefined;
  for (let offset = 12; offset < end; ) {
    const length = view.getUint32(offset, true);
    const type = view.getUint32(offset + 4, true);
    const bytes = new Uint8Array(buffer, offset + 8, length);
    if (type === CHUNK_JSON) json = JSON.parse(new TextDecoder().decode(bytes));
    if (type === CHUNK_BINARY) binary = bytes;
    offset += 8 + length;
  }
  if (!json) throw new Error('GLB: no JSON chunk');
  if (json.extensionsRequired?.length) {
    throw new Error(`GLB: unsupported extensions ${json.extensionsRequired.join(', ')}`);
  }
  return { json, binary };
}

/** Where the document's trees of nodes begin: in its scene, or else at the nodes that are no node's child. */
export function rootNodes({ scene = 0, scenes, nodes = [] }: GltfDocument): number[] {
  if (scenes) return scenes[scene]?.nodes ?? [];
  const children = new Set(nodes.flatMap(node => node.children ?? []));
  return [...nodes.keys()].filter(i => !children.has(i));
}
