import type { Vector3 } from 'three';

/** A piece of a model's skin: a rectangle of its maps, bent into shape. Places on it run from 0 to 1 each way. */
export interface Sheet {
  /** Its rectangle in texels from the top left: `s` runs to the right, `t` down. */
  area: readonly [left: number, top: number, width: number, height: number];
  /** Cells of its finest mesh along `s` and `t`. */
  cells: readonly [number, number];
  /** Where a place of it comes to lie; false where another sheet hides it. */
  bend(s: number, t: number, out: Vector3): boolean;
  paint(s: number, t: number, finish: Finish): void;
}

export interface Finish {
  /** Linear colour. */
  r: number;
  g: number;
  b: number;
  roughness: number;
  /** Relief over the bent sheet in metres. */
  height: number;
}
