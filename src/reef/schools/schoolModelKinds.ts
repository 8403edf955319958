import type { BufferGeometry } from 'three';
import type { BatchKind } from '../../render/batch/mergeKinds.ts';
import type { FishModel } from '../fish/FishModelId.ts';
import { fishShapes } from '../fish/fishShapes.ts';
import { buildFishGeometry } from '../fish/mesh/buildFishGeometry.ts';
import { buildRayGeometry } from '../fish/mesh/buildRayGeometry.ts';
import { buildTurtleGeometry } from '../fish/mesh/buildTurtleGeometry.ts';

/** Four levels of detail of each model, finest first, and the number of each model's first. */
export function schoolModelKinds(models: readonly FishModel[]) {
  const kinds: BatchKind[] = [];
  const first = new Map<FishModel, number>();
  for (const model of models) {
    first.set(model, kinds.length);
    for (const geometry of buildLevels(model)) kinds.push({ geometry });
  }
  return { kinds, first };
}

function buildLevels(model: FishModel): BufferGeometry[] {
  if (model === 'turtle') return twoLevels(lod => buildTurtleGeometry({ lod }));
  if (model === 'stingray' || model === 'eagleRay') {
    return twoLevels(lod => buildRayGeometry({ lod, eagle: model === 'eagleRay' }));
  }
  return ([0, 1, 2, 3] as const).map(lod => buildFishGeometry(fishShapes[model], { lod }));
}

/** Rays and turtles have one mesh for near and one for all that is farther. */
function twoLevels(build: (lod: number) => BufferGeometry): BufferGeometry[] {
  const far = build(1);
  return [build(0), far, far, far];
}
