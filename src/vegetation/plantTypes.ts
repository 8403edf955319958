/*
 * Turns the scattered plant records into a list of VegetationType objects, each with its geometry,
 * materials and ranges. Most records are copied on the way to receive a qr value, and kinds that
 * share one merged geometry also get their kind packed into the seed. Once the types exist, a last
 * pass over their meshes sets the draw order by material.
 */
import type { Material } from '../render/materials/Material.ts';
import { impostorQuad } from './crowns/impostorQuad.ts';
import type { PlantInstance } from './InstanceSet.ts';
import {
  BroadleafKind,
  buildBananaGeometry,
  buildBroadleafGeometry,
  buildCanopyGeometry,
  buildMonsteraGeometry,
  buildUnderstoryGeometry,
  UnderstoryKind,
} from './plants/mergedPlants.ts';
import { buildPalm, buildPalmFar } from './plants/palm.ts';
import type { PlantRecord, PlantRecords } from './scatter/PlantRecord.ts';
import { VegetationType, type VegetationTypeOptions } from './VegetationType.ts';
import {
  BANANA_FADE,
  BROADLEAF_FADE,
  FAR_FADE,
  FERN_FADE,
  PALM_NEAR_RANGE,
  TREE_NEAR_RANGE,
  UNDERSTORY_FADE,
} from './vegetationRanges.ts';

/**
 * The leaf material serves everything but trees and shrubs, far palms included. Those two use
 * canopy up close and impostor at a distance.
 */
export interface PlantMaterials {
  leaf: Material;
  canopy: Material;
  /**
   * Must be an object of its own: the draw order is chosen by comparing each mesh's material with
   * this one.
   */
  impostor: Material;
}

/** Metres beyond its visible range in which a plant is listed, for the camera's way to the next refresh. */
const MARGIN = 10;

/**
 * Spread first into each type's options, so an entry can override a value after it. The refresh
 * distance of 6 stays below MARGIN, and also below the 8 m that ferns get; a longer one could let
 * plants come into range before they are listed.
 */
const COMMON = { margin: MARGIN, refreshDistance: 6, sortNear: true } satisfies VegetationTypeOptions;

/** Far crowns are drawn last, when most of them are hidden already. */
const PLANT_ORDER = 1;
const IMPOSTOR_ORDER = 2;

/** All plants of the island in the order in which they claim their refreshes. */
export function createPlantTypes(
  records: PlantRecords,
  { leaf, canopy, impostor }: PlantMaterials,
): VegetationType[] {
  // Young palms and ferns share one type and its fade, but each record carries its own qr, so
  // ferns can have a different reach from young palms.
  const types = [
    new VegetationType('palms', records.palms, {
      ...COMMON,
      near: [{ name: 'veg-palm', ...buildPalm(), material: leaf, castShadow: true }],
      nearRange: PALM_NEAR_RANGE,
      far: { parts: [{ name: 'veg-palm-far', ...buildPalmFar(), material: leaf }], fade: FAR_FADE },
      farExcludeNear: true,
    }),
    new VegetationType('bananas', records.bananas.map(toBanana), {
      ...COMMON,
      near: [{ name: 'veg-banana', ...buildBananaGeometry(), material: leaf, castShadow: true }],
      fade: BANANA_FADE,
    }),
    new VegetationType(
      'understory',
      [
        ...ofKind(records.youngPalms, UnderstoryKind.YOUNG, UNDERSTORY_FADE[1] + MARGIN),
        ...ofKind(records.ferns, UnderstoryKind.FERN, FERN_FADE[1] + 8),
      ],
      {
        ...COMMON,
        near: [{ name: 'veg-understory', ...buildUnderstoryGeometry(), material: leaf }],
        fade: UNDERSTORY_FADE,
      },
    ),
    new VegetationType('monsteras', broadleaves(records.monsteras, BroadleafKind.MONSTERA), {
      ...COMMON,
      near: [{ name: 'veg-monstera', ...buildMonsteraGeometry(), material: leaf, castShadow: true }],
      fade: BROADLEAF_FADE,
    }),
    new VegetationType(
      'broadleaf',
      [
        ...broadleaves(records.elephantEars, BroadleafKind.ELEPHANT),
        ...broadleaves(records.heliconias, BroadleafKind.HELICONIA),
        ...broadleaves(records.strelitzias, BroadleafKind.STRELITZIA),
      ],
      {
        ...COMMON,
        near: [{ name: 'veg-broadleaf', ...buildBroadleafGeometry(), material: leaf, castShadow: true }],
        fade: BROADLEAF_FADE,
      },
    ),
    new VegetationType(
      'canopy',
      [
        ...records.trees.map(tree => ({ ...tree, qr: 75 })),
        ...records.shrubs.map(shrub => ({ ...shrub, qr: 55 })),
      ],
      {
        ...COMMON,
        near: [{ name: 'veg-canopy', ...buildCanopyGeometry(), material: canopy, castShadow: true }],
        nearRange: TREE_NEAR_RANGE,
        far: {
          parts: [{ name: 'veg-canopy-far', geometry: impostorQuad(), material: impostor }],
          fade: FAR_FADE,
        },
        sortFar: true,
      },
    ),
  ];
  // Runs after all types are built because it needs their finished meshes. Far palms are drawn
  // with the leaf material and so keep PLANT_ORDER; the far canopy alone gets IMPOSTOR_ORDER.
  for (const mesh of types.flatMap(type => type.meshes)) {
    mesh.renderOrder = mesh.material === impostor ? IMPOSTOR_ORDER : PLANT_ORDER;
  }
  return types;
}

/** Plants that share a geometry carry their kind in the whole part of their seed. */
function ofKind(records: readonly PlantRecord[], kind: number, qr: number): PlantInstance[] {
  // Expects a whole kind and a seed from 0 to 1. The factor keeps a seed of 1 from spilling into
  // the next kind: kind 3 gives 3.999, not 4, and a seed of 0.5 gives 3.4995. The spread comes
  // first so that the new seed and qr replace the record's own, and the record itself stays
  // unchanged.
  return records.map(record => ({ ...record, seed: kind + 0.999 * record.seed, qr }));
}

/**
 * Takes its reach from BROADLEAF_FADE, the fade that both types filled from here use; giving one
 * of them another fade means changing its qr too.
 */
function broadleaves(records: readonly PlantRecord[], kind: number): PlantInstance[] {
  return ofKind(records, kind, BROADLEAF_FADE[1] + MARGIN);
}

/** The clump's stems are part of its crown, which bends from the ground. */
function toBanana(record: PlantRecord): PlantInstance {
  // The seed picks the variant and is then packed as well, so each variant sees just half of the
  // fractions: 0.2 gives BANANA plus 0.1998, 0.8 gives BANANA_B plus 0.7992.
  const kind = record.seed < 0.5 ? UnderstoryKind.BANANA : UnderstoryKind.BANANA_B;
  // H stands after the spread and so overrides the record's own value. With the stems already in
  // the crown's geometry, only a tiny height is left here.
  return { ...record, H: 0.02, seed: kind + 0.999 * record.seed, qr: BANANA_FADE[1] + MARGIN };
}
