/*
 * Packs several species into one geometry per group by growing them into a shared builder, which
 * is told each member's kind before that member grows. The bounding sphere passed to the last
 * build call is the one that counts for the group.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { buildBanana } from './banana.ts';
import { buildElephantEar } from './elephantEar.ts';
import { buildFern } from './fern.ts';
import { buildHeliconia } from './heliconia.ts';
import { buildMonstera } from './monstera.ts';
import { PlantMeshBuilder } from './PlantMeshBuilder.ts';
import { buildYoungPalm } from './palm.ts';
import type { SpeciesBuilder } from './plantSpecies.ts';
import { buildShrub } from './shrub.ts';
import { buildStrelitzia } from './strelitzia.ts';
import { buildTree } from './tree.ts';

/** Plants that share a geometry: an instance shows the one that its seed's integer part names. */
export const UnderstoryKind = { YOUNG: 1, BANANA: 2, FERN: 3, BANANA_B: 4 } as const;
/**
 * MONSTERA has a geometry to itself; the other three share one.
 */
export const BroadleafKind = { MONSTERA: 11, ELEPHANT: 12, HELICONIA: 13, STRELITZIA: 14 } as const;

/**
 * Without a seed the species uses its own, so the two bananas differ only in growing from 9 and
 * 23.
 */
type Member = readonly [kind: number, build: SpeciesBuilder, seed?: number];

export function buildUnderstoryGeometry() {
  return merge(4, 1.5, [
    [UnderstoryKind.YOUNG, buildYoungPalm],
    [UnderstoryKind.FERN, buildFern],
  ]);
}

export function buildBananaGeometry() {
  return merge(4, 1.5, [
    [UnderstoryKind.BANANA, buildBanana],
    [UnderstoryKind.BANANA_B, buildBanana, 23],
  ]);
}

/**
 * The sphere must hold the members' own: heliconia's centre is 0.2 higher and its radius 2.8,
 * which just fits into 3.
 */
export function buildBroadleafGeometry() {
  return merge(3, 1, [
    [BroadleafKind.ELEPHANT, buildElephantEar],
    [BroadleafKind.HELICONIA, buildHeliconia],
    [BroadleafKind.STRELITZIA, buildStrelitzia],
  ]);
}

export function buildMonsteraGeometry() {
  return merge(2.2, 0.6, [[BroadleafKind.MONSTERA, buildMonstera]]);
}

/** The part codes tell tree and shrub apart, not the kind. */
export function buildCanopyGeometry() {
  return merge(14, 6.5, [
    [0, buildTree],
    [0, buildShrub],
  ]);
}

function merge(radius: number, centreY: number, members: readonly Member[]): { geometry: BufferGeometry } {
  const builder = new PlantMeshBuilder();
  for (const [kind, build, seed] of members) {
    builder.kind = kind;
    // Each call also builds a geometry with the species' own sphere; that result is dropped, and
    // the builder goes on filling.
    build(seed, builder);
  }
  return { geometry: builder.build(radius, new Vector3(0, centreY, 0)) };
}
