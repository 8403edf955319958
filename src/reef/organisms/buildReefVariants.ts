import type { BufferGeometry } from 'three';
import { seededRandom } from '../../math/numbers.ts';
import type { BatchKind } from '../../render/batch/mergeKinds.ts';
import { type ReefModel, type ReefModelName, reefModels } from './reefModels.ts';

/** Times the variant's number, it seeds the variant. */
const SEED = 7919;

/** A level of detail of an organism, or the stand-in that casts its shadow (`lod` −1). */
export interface ReefBatchKind extends BatchKind {
  type: ReefModelName;
  lod: number;
}

/** One shape of an organism. */
export interface ReefVariant {
  /** Place of its finest level among the batch's kinds; the coarser ones follow. */
  kind0: number;
  lods: number;
  /** How far the finest level reaches from the origin, and how high it stands. */
  radius: number;
  top: number;
  /** Place of its shadow among the kinds, or −1. */
  proxy: number;
  /** The coarsest level. */
  stamp: BufferGeometry;
}

export interface ReefVariants {
  kinds: Record<'hard' | 'soft', ReefBatchKind[]>;
  models: ReadonlyMap<ReefModelName, readonly ReefVariant[]>;
}

/** Grows every shape of every organism at all its levels. */
export function buildReefVariants(): ReefVariants {
  const kinds: ReefVariants['kinds'] = { hard: [], soft: [] };
  const models = new Map<ReefModelName, ReefVariant[]>();
  let number = 1;
  for (const [name, model] of Object.entries<ReefModel>(reefModels)) {
    const type = name as ReefModelName;
    const list = model.soft ? kinds.soft : kinds.hard;
    const variants = Array.from({ length: model.variants }, () =>
      addVariant(list, type, model, SEED * number++),
    );
    models.set(type, variants);
  }
  return { kinds, models };
}

function addVariant(list: ReefBatchKind[], type: ReefModelName, model: ReefModel, seed: number): ReefVariant {
  const { gen, lods = 3, shadow = false } = model;
  const kind0 = list.length;
  // Levels start from the same seed, so that they share their draws as far as they can.
  const levels = Array.from({ length: lods }, (_, lod) => gen(seededRandom(seed), lod));
  for (const [lod, geometry] of levels.entries()) list.push({ geometry, type, lod });
  const stamp = levels[lods - 1];
  if (shadow) list.push({ geometry: stamp, type, lod: -1, shadow: true, shadowOnly: true });
  const box = levels[0].boundingBox;
  if (!box) throw new Error(`Reef ${type}: built without bounds`);
  const { min, max } = box;
  return {
    kind0,
    lods,
    radius: Math.max(max.x, -min.x, max.z, -min.z, max.y),
    top: max.y,
    proxy: shadow ? list.length - 1 : -1,
    stamp,
  };
}
