/*
 * Assembles the body, fins and eyes in one builder, dropping the smaller parts as the level gets
 * coarser. The range u0 to u1 selects the piece, and each fin is tested by the place where it
 * starts. The body goes in first, and the test for creases relies on its vertices leading the
 * buffer.
 */
import type { BufferGeometry } from 'three';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import { addFinlets } from './addFinlets.ts';
import { addFishBody } from './addFishBody.ts';
import { addFishEyes } from './addFishEyes.ts';
import { addMedianFins } from './addMedianFins.ts';
import { addPairedFins } from './addPairedFins.ts';
import { addTailFin } from './addTailFin.ts';
import { FishMeshBuilder } from './FishMeshBuilder.ts';
import type { FishBuildOptions } from './fishDetail.ts';

/** Builds a whole fish or a piece of one. A fin belongs to the piece that its first ray stands on. */
export function buildFishGeometry(shape: FishShape, options: FishBuildOptions = {}): BufferGeometry {
  const { lod = 0, pose = 'swim', fins = true, u0 = 0, u1 = 1 } = options;
  // These defaults depend on the level and pose settled above: a dead fish opens its mouth at
  // levels 0 and 1, and eyes are domed at level 0. An explicit option overrides either.
  const { mouth = lod < 2 && pose === 'dead', eyes = lod === 0 } = options;
  // Both ends count, so a fin that starts exactly on a cut is built with both pieces.
  const has = (u: number) => u >= u0 && u <= u1;
  const builder = new FishMeshBuilder();
  addFishBody(builder, shape, { lod, mouth, u0, u1 });
  if (fins) {
    const look = { lod, pose };
    const dorsal = shape.dorsal.filter(({ from }) => has(from));
    // The coarsest level keeps the last dorsal fin of the piece, or none if the piece has none.
    addMedianFins(builder, shape, lod < 3 ? dorsal : dorsal.slice(-1), 1, look);
    if (u1 >= 1) addTailFin(builder, shape, look);
    if (lod < 3) {
      const anal = shape.anal.filter(({ from }) => has(from));
      addMedianFins(builder, shape, anal, -1, look);
      if (has(shape.pectoral.u)) addPairedFins(builder, shape, FishPart.PECTORAL, look);
    }
    if (lod < 2) {
      if (has(shape.pelvic.u)) addPairedFins(builder, shape, FishPart.PELVIC, look);
      if (u1 >= 1) addFinlets(builder, shape);
    }
  }
  if (eyes && has(shape.eye.u)) addFishEyes(builder, shape, lod);
  return builder.build();
}
