import { Vector3 } from 'three';
import { clamp } from '../../math/numbers.ts';

/** Length, beam and depth amidships (m). */
export interface HullSize {
  length: number;
  beam: number;
  depth: number;
}

/** A rowboat's cross-section: half its width at the gunwale, the heights of gunwale and keel, its place along z. */
export interface HullSection {
  halfB: number;
  sheer: number;
  keel: number;
  z: number;
}

/** `f` runs from 0 at the transom to 1 at the bow. */
export function hullSection(f: number, length: number, beam: number, depth: number): HullSection {
  const fullness =
    f < 0.42
      ? 0.7 + 0.3 * Math.sin(((Math.PI / 2) * f) / 0.42)
      : Math.max(0, Math.cos(((Math.PI / 2) * (f - 0.42)) / 0.58)) ** 0.85;
  return {
    halfB: (beam / 2) * fullness,
    sheer: depth + 0.09 * (2 * f - 1) ** 2 + 0.1 * f * f,
    keel: 0.05 * (Math.max(0, 0.45 - f) / 0.45) ** 2 + 0.42 * (Math.max(0, f - 0.62) / 0.38) ** 2.2,
    z: (f - 0.5) * length,
  };
}

/** A point of the planking; `t` runs from gunwale (−1) over the keel (0) to gunwale (1). */
export function hullPoint(f: number, t: number, { length, beam, depth }: HullSize): Vector3 {
  const { halfB, sheer, keel, z } = hullSection(f, length, beam, depth);
  const girth = (Math.abs(t) * Math.PI) / 2;
  return new Vector3(
    halfB * Math.sign(t) * Math.sin(girth) ** 0.85,
    keel + (sheer - keel) * (1 - Math.cos(girth) ** 1.25),
    z,
  );
}

/** Half the width between the planks at a height over the keel line. */
export function hullHalfWidth(f: number, height: number, { length, beam, depth }: HullSize): number {
  const { halfB, sheer, keel } = hullSection(f, length, beam, depth);
  const cos = (1 - (height - keel) / (sheer - keel)) ** (1 / 1.25);
  return halfB * Math.sqrt(1 - cos * cos) ** 0.85;
}

const STEP = 0.001;

/** Away from the middle of the boat. */
export function hullNormal(f: number, t: number, size: HullSize): Vector3 {
  const along = hullPoint(Math.min(1, f + STEP), t, size).sub(hullPoint(Math.max(0, f - STEP), t, size));
  const around = hullPoint(f, clamp(t + STEP, -1, 1), size).sub(hullPoint(f, clamp(t - STEP, -1, 1), size));
  const normal = along.cross(around).normalize();
  const { x, y } = hullPoint(f, t, size);
  return normal.x * x + normal.y * (y - 0.9 * size.depth) < 0 ? normal.negate() : normal;
}
