/*
 * Builds a reel from two boxes and two cylinders, all placed relative to one scaled matrix, so
 * `scale` shrinks the gaps along with the parts.
 */
import type { Matrix4 } from 'three';
import type { GeometryLook, StallBuilder } from './StallBuilder.ts';
import { stallMatrix, stallShapes } from './stallShapes.ts';
import { STALL_LAYERS } from './stallTables.ts';

/**
 * Has to name PLAIN because `box` would fall back to WALL; LINE goes only through `geometry`,
 * which falls back to PLAIN.
 */
const METAL: GeometryLook = { layer: STALL_LAYERS.PLAIN, color: [0.25, 0.26, 0.28], params: [0.35, 1] };
const LINE: GeometryLook = { color: [0.7, 0.62, 0.45], params: [0.3, 1] };

/** A small reel that stands on its foot. */
export function addReel(builder: StallBuilder, matrix: Matrix4, scale = 1): void {
  const { cylinder } = stallShapes;
  const reel = matrix.clone().multiply(stallMatrix(0, 0, 0, 0, 0, 0, scale));
  const at = (x: number, y: number, z: number, pitch = 0) =>
    reel.clone().multiply(stallMatrix(x, y, z, 0, pitch));
  builder.box(0.012, 0.03, 0.05, at(0, 0.015, 0), METAL);
  builder.geometry(cylinder(0.028, 0.028, 0.045, 16), at(0, 0.05, 0, Math.PI / 2), METAL);
  builder.geometry(cylinder(0.022, 0.024, 0.03, 16), at(0, 0.05, 0.035, Math.PI / 2), LINE);
  builder.box(0.004, 0.05, 0.004, at(0.028, 0.05, -0.005), METAL);
}
