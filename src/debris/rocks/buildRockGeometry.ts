import type { BufferGeometry } from 'three';
import { clamp } from '../../math/numbers.ts';
import { icosphere } from '../../render/shapes/icosphere.ts';
import { MeshWriter } from '../../render/shapes/MeshWriter.ts';
import { writeNormals } from '../../render/shapes/surfaceMath.ts';
import { rockShape } from './rockShape.ts';
import type { RockStyle } from './rockStyles.ts';

/** `ao` darkens hollows. Both levels of detail of a seed are the same rock. */
export function buildRockGeometry(style: RockStyle, seed: number, level: number): BufferGeometry {
  const shape = rockShape(style, seed);
  const { positions, indices } = icosphere(level);
  const writer = new MeshWriter({ position: 3, normal: 3, ao: 1 });
  const { position, normal, ao } = writer.channels;
  for (let k = 0; k < positions.length; k += 3) {
    const [x, y, z] = positions.subarray(k, k + 3);
    const radius = shape(x, y, z);
    position.push3(x * radius * style.scale[0], y * radius * style.scale[1], z * radius * style.scale[2]);
  }
  writer.indices.pushAll(indices);
  normal.pushAll(new Float32Array(positions.length));
  writeNormals(position.view, indices, normal.view);
  ao.pushAll(cavities(position.view, indices));
  return writer.build();
}

/** 1 on faces and edges, less where a vertex lies deeper than its neighbours. */
function cavities(positions: Float32Array, indices: Uint16Array): Float32Array {
  const count = positions.length / 3;
  const depth = (vertex: number) =>
    Math.hypot(positions[3 * vertex], positions[3 * vertex + 1], positions[3 * vertex + 2]);
  // Round a closed mesh every edge belongs to two triangles, once in each direction.
  const sums = new Float32Array(count);
  const neighbours = new Uint8Array(count);
  for (let k = 0; k < indices.length; k++) {
    const from = indices[k];
    const to = indices[k % 3 === 2 ? k - 2 : k + 1];
    sums[from] += depth(to);
    neighbours[from]++;
  }
  return sums.map((sum, vertex) => clamp(1 - 9 * (sum / neighbours[vertex] - depth(vertex)), 0.35, 1));
}
