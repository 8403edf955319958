import type { BufferGeometry } from 'three';
import { type BonyFish, fishShapes } from '../fishShapes.ts';
import { buildFilletGeometry } from '../mesh/buildFilletGeometry.ts';
import { buildFishGeometry } from '../mesh/buildFishGeometry.ts';
import { buildIceMound } from './buildIceMound.ts';
import { buildLeaf } from './buildLeaf.ts';
import { buildLobster } from './buildLobster.ts';

/** What lies on display: fish and pieces of fish, which need a model, and what goes with them. */
export type FishPropKind = 'whole' | 'split' | 'head' | 'trunk' | 'ice' | 'leaf' | 'lobster';

/** A head and a trunk are cut so far behind the gill cover. */
const CUT = 0.02;

const shared = new Map<string, BufferGeometry>();

/** The geometry of a thing on display, which all collections share. */
export function propGeometry(kind: FishPropKind, model: BonyFish | undefined, lod: 0 | 1): BufferGeometry {
  const key = [kind, model, lod].join();
  let geometry = shared.get(key);
  if (!geometry) shared.set(key, (geometry = buildPropGeometry(kind, model, lod)));
  return geometry;
}

function buildPropGeometry(kind: FishPropKind, model: BonyFish | undefined, lod: 0 | 1): BufferGeometry {
  if (kind === 'ice') return buildIceMound(lod);
  if (kind === 'leaf') return buildLeaf(lod);
  if (kind === 'lobster') return buildLobster(lod);
  const shape = model && fishShapes[model];
  if (!shape) throw new Error(`FishProps: ${kind} needs the model of a fish, not ${model}`);
  const cut = shape.opercle + CUT;
  switch (kind) {
    case 'split':
      return buildFilletGeometry(shape, { lod });
    case 'head':
      return buildFishGeometry(shape, { lod, pose: 'dead', u1: cut });
    case 'trunk':
      return buildFishGeometry(shape, { lod, pose: 'dead', u0: cut });
    case 'whole':
      return buildFishGeometry(shape, { lod, pose: 'dead' });
  }
}
