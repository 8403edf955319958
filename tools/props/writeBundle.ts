/*
 * Packs the meshes into `props.bin` and describes them in `props.json`. One pass over the map
 * turns running counts into each mesh's offsets. The blocks are then written in the same map
 * order, which is what makes those offsets true.
 */
import { writeFileSync } from 'node:fs';
import type { PropMesh } from './makeProp.ts';
import { LAYERS } from './props.ts';

const VERTEX_FLOATS = 9;

/** Writes all meshes as one block of vertices and one of indices, and the list of what lies where. */
export function writeBundle(folder: string, meshes: Map<string, PropMesh>) {
  let [vertexCount, indexCount] = [0, 0];
  const props: Record<string, object> = {};
  for (const [name, { vertices, indices }] of meshes) {
    const vCount = vertices.length / VERTEX_FLOATS;
    const axis = (k: number) => Array.from({ length: vCount }, (_, i) => vertices[i * VERTEX_FLOATS + k]);
    const round = (value: number) => Number(value.toFixed(4));
    // Offsets count vertices and indices, not bytes: after a first mesh of 100 vertices and 300
    // indices, the next has `vOff` 100 and `iOff` 300. The indices themselves are written
    // unchanged, without `vOff` added.
    props[name] = {
      vOff: vertexCount,
      vCount,
      iOff: indexCount,
      iCount: indices.length,
      min: [0, 1, 2].map(k => round(Math.min(...axis(k)))),
      max: [0, 1, 2].map(k => round(Math.max(...axis(k)))),
    };
    vertexCount += vCount;
    indexCount += indices.length;
  }
  const blocks = [
    ...[...meshes.values()].map(({ vertices }) => vertices),
    ...[...meshes.values()].map(({ indices }) => indices),
  ];
  writeFileSync(
    `${folder}props.bin`,
    Buffer.concat(blocks.map(block => Buffer.from(block.buffer, block.byteOffset, block.byteLength))),
  );
  // The indices begin where the vertices end, at four bytes a float: 100 vertices take 100 × 9 × 4
  // = 3600 bytes.
  const indexByteOffset = vertexCount * VERTEX_FLOATS * 4;
  writeFileSync(
    `${folder}props.json`,
    JSON.stringify({
      vertexFloats: VERTEX_FLOATS,
      vertexCount,
      indexCount,
      indexByteOffset,
      layers: LAYERS,
      props,
    }),
  );
}
