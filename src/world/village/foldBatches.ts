import { MeshBatch } from './MeshBatch.ts';
import type { BatchName, MeshKit } from './MeshKit.ts';
import type { VertexData } from './vertexData.ts';

/** How the wood material knows glass, and the fabric material flags. */
const GLASS = 9;
const FLAG = 10_000;

/**
 * Small batches ride along with a larger one of a material that can tell them apart by their data. Nets keep to
 * themselves.
 */
const folds: readonly (readonly [from: BatchName, into: BatchName, map: (data: VertexData) => VertexData])[] = [
  ['glass', 'wood', ([seed, kind, lit]) => [seed, kind, GLASS, lit]],
  ['rope', 'hard', ([seed, radius]) => [seed, 0, 0, 2 + radius]],
  ['cloth', 'fabric', ([seed, sway]) => [seed, sway, 0, 0]],
  ['flag', 'fabric', ([seed, distance, x, z]) => [seed, distance, x + FLAG, z]],
];

export function foldBatches(kit: MeshKit) {
  for (const [from, into, map] of folds) {
    const batch = takeBatch(kit, from);
    if (batch) kit.batch(into).append(batch, map);
  }
}

/** The nets, whose mesh size is never zero. */
export function takeNets(kit: MeshKit): MeshBatch | undefined {
  const batch = takeBatch(kit, 'net');
  if (!batch) return undefined;
  const nets = new MeshBatch();
  nets.append(batch, ([seed, sway, mesh]) => [seed, sway, Math.max(0.02, mesh), 0]);
  return nets;
}

function takeBatch(kit: MeshKit, name: BatchName): MeshBatch | undefined {
  const batch = kit.batches.get(name);
  kit.batches.delete(name);
  return batch?.vertexCount ? batch : undefined;
}
