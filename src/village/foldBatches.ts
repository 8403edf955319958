import type { BatchName, MeshKit } from '../render/kit/MeshKit.ts';
import { type VertexData, WOOD } from '../render/kit/vertexData.ts';

/** Small batches that the material of a larger one draws too, with the data that tells them apart there. */
const FOLDS: readonly (readonly [from: BatchName, into: BatchName, (data: VertexData) => VertexData])[] = [
  ['glass', 'wood', ([x, y, z]) => [x, y, WOOD.glass, z]],
  ['rope', 'hard', ([x, y]) => [x, 0, 0, 2 + y]],
  ['cloth', 'fabric', ([x, y]) => [x, y, 0, 0]],
  ['flag', 'fabric', ([x, y, z, w]) => [x, y, z + 10_000, w]],
];

const netData = ([x, y, mesh]: VertexData): VertexData => [x, y, Math.max(0.02, mesh), 0];

/** Leaves a kit with one batch for each material. */
export function foldBatches(kit: MeshKit) {
  for (const [from, into, mapData] of FOLDS) {
    const batch = kit.batches.get(from);
    if (batch) kit.batch(into).append(batch, mapData);
    kit.batches.delete(from);
  }
  const net = kit.batches.get('net');
  if (!net) return;
  kit.batches.delete('net');
  kit.batch('net').append(net, netData);
}
