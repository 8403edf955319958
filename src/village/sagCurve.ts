import { Vector3 } from 'three';
import { lerp } from '../math/numbers.ts';
import type { Point } from '../render/kit/shapes/MeshData.ts';

/** A rope from `a` to `b`: `n` + 1 points that hang `sag` lower in the middle, or arch up if it is negative. */
export function sagCurve(a: Point, b: Point, sag: number, n = 8): Vector3[] {
  return Array.from({ length: n + 1 }, (_, k) => {
    const t = k / n;
    return new Vector3(lerp(a[0], b[0], t), lerp(a[1], b[1], t) - sag * 4 * t * (1 - t), lerp(a[2], b[2], t));
  });
}
