import type { WhaleLevel } from '../../src/wildlife/whale/WhaleManifest.ts';
import type { SkinMesh } from './SkinMesh.ts';

/** Each section begins at a multiple of so many bytes. */
const ALIGNMENT = 16;

/** One file of all levels, finest first, and the table that finds them in it. */
export function packLevels(meshes: readonly SkinMesh[]): { levels: WhaleLevel[]; file: Uint8Array } {
  const sections: Uint8Array[] = [];
  let size = 0;
  const put = ({ buffer, byteOffset, byteLength }: Float32Array | Int16Array | Uint32Array) => {
    const at = size;
    size += Math.ceil(byteLength / ALIGNMENT) * ALIGNMENT;
    sections.push(new Uint8Array(buffer as ArrayBuffer, byteOffset, byteLength));
    return at;
  };
  const levels = meshes.map(({ positions, normals, uvs, rig, indices }, i) => ({
    name: `lod${i}`,
    vertices: positions.length / 3,
    indices: indices.length,
    position: put(positions),
    normal: put(Int16Array.from(normals, value => Math.round(32767 * value))),
    uv: put(uvs),
    uv1: put(uvs),
    rig: put(rig),
    index: put(indices),
  }));
  const file = new Uint8Array(levels[levels.length - 1].index + 4 * levels[levels.length - 1].indices);
  let at = 0;
  for (const section of sections) {
    file.set(section, at);
    at += Math.ceil(section.length / ALIGNMENT) * ALIGNMENT;
  }
  return { levels, file };
}
