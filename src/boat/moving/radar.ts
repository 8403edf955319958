/*
 * Builds the radar antenna as one merged geometry: a foot, a long rounded bar resting on it and a
 * dark strip along the bar's +z face.
 */
import type { BufferGeometry } from 'three';
import { mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, roundedBoxPart } from '../../render/parts/partShapes.ts';
import { FINISH } from '../boatParts.ts';

/** The turning radar antenna about its foot. */
export function buildRadar(): BufferGeometry {
  // The bar's face is at z = 0.05 and the strip spans 0.049 to 0.053, so it stands proud and does
  // not flicker against the casing.
  return mergeParts([
    preparePart(cylinderPart(0.05, 0.06, 0.06, 14), FINISH.casing),
    preparePart(roundedBoxPart(1.05, 0.12, 0.1, 0.035, 2).translate(0, 0.09, 0), FINISH.casing),
    preparePart(boxPart(0.95, 0.028, 0.004).translate(0, 0.09, 0.051), { color: 0x2c2f35 }),
  ]);
}
