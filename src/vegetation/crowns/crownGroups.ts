/*
 * Builds the tree and the shrub once, measures each, and bakes its variants from the shared lobe
 * table. Trees come first, an order that createImpostorMaterial() relies on.
 */
import { SHRUB_VARIANTS, TREE_VARIANTS } from '../foliage/vegModule.ts';
import { bakeLobeVariant, LOBES_PER_VARIANT, lobeVariantTable } from '../plants/lobeVariants.ts';
import { buildShrub } from '../plants/shrub.ts';
import { buildTree } from '../plants/tree.ts';
import { crownBounds } from './crownBounds.ts';
import type { CrownGroup } from './ImpostorAtlas.ts';

/** The crowns that trees and shrubs come in, as the atlas pictures them. */
export function buildCrownGroups(): CrownGroup[] {
  // Runs on across both groups, so the shrubs' table rows follow the trees' and no two variants
  // share any.
  let row = 0;
  return [
    { geometry: buildTree().geometry, count: TREE_VARIANTS },
    { geometry: buildShrub().geometry, count: SHRUB_VARIANTS },
  ].map(({ geometry, count }) => ({
    ...crownBounds(geometry),
    variants: Array.from({ length: count }, () =>
      bakeLobeVariant(geometry, lobeVariantTable, LOBES_PER_VARIANT * row++),
    ),
  }));
}
