/*
 * A sheet is sampled at the corners of its cells into arrays that share one index, row by row. The
 * constructor fills the points and the hidden flags, but the normals start as zero vectors and
 * must be set before light is measured. Texel sizes come from the points, openness from rays cast
 * off the surface, and both are then read at places between the knots by the same blend.
 */
import { Vector3 } from 'three';
import { clamp } from '../../src/math/numbers.ts';
import { directions } from '../picture/directions.ts';
import type { Rays } from '../props/Rays.ts';
import type { Sheet } from './Sheet.ts';

/** Things farther away than this share of the model's length take no light. */
const REACH = 0.15;
const LOOKS = directions(96);

/** A bent sheet as a net of knots, each with what is known there. */
export class Net {
  readonly columns: number;
  readonly rows: number;
  readonly points: Vector3[] = [];
  readonly normals: Vector3[] = [];
  readonly hidden: boolean[] = [];
  /** How much of its surroundings each knot sees, 0 to 1. */
  open = new Float32Array();
  /** The shorter side of a texel in metres. */
  private _texels = new Float32Array();

  constructor(readonly sheet: Sheet) {
    const [across, down] = sheet.cells;
    this.columns = across + 1;
    this.rows = down + 1;
    for (let row = 0; row <= down; row++) {
      for (let column = 0; column <= across; column++) {
        const point = new Vector3();
        // bend tells whether the place shows, so its answer is turned round. Hidden knots keep
        // their points too, or the indices would no longer match rows and columns.
        this.hidden.push(!sheet.bend(column / across, row / down, point));
        this.points.push(point);
        this.normals.push(new Vector3());
      }
    }
  }

  /** Three knots for each triangle that something of it shows, facing outward. */
  triangles(): number[] {
    const triangles: number[] = [];
    // One visible knot is enough to keep a triangle, so the net reaches a little way under the
    // sheet that hides it and leaves no gap at the border.
    const add = (...knots: number[]) => {
      if (!knots.every(knot => this.hidden[knot])) triangles.push(...knots);
    };
    for (let row = 0; row + 1 < this.rows; row++) {
      for (let column = 0; column + 1 < this.columns; column++) {
        const a = row * this.columns + column;
        const b = a + this.columns;
        // Two triangles to a cell, wound the same way. With 3 columns the first cell gives 0, 3, 1
        // and 1, 3, 4.
        add(a, b, a + 1);
        add(a + 1, b, b + 1);
      }
    }
    return triangles;
  }

  /** Measures how large its texels have become, once the points have their places. */
  measure() {
    const { columns, rows, points, sheet } = this;
    const [, , width, height] = sheet.area;
    // Border knots borrow the spacing of their inner neighbour, so the net needs at least three
    // knots each way. Cells 0.01 m wide, 100 of them over 500 texels, make a texel of 0.002 m.
    this._texels = Float32Array.from(points, (_, knot) => {
      const column = clamp(knot % columns, 1, columns - 2);
      const row = clamp(Math.floor(knot / columns), 1, rows - 2);
      const middle = row * columns + column;
      const along = points[middle - 1].distanceTo(points[middle + 1]) / 2;
      const down = points[middle - columns].distanceTo(points[middle + columns]) / 2;
      return Math.min((along * (columns - 1)) / width, (down * (rows - 1)) / height);
    });
    // Where the sheet is pinched together the size would drop toward 0; it is held at 0.4 of the
    // median or more.
    const typical = this._texels.toSorted()[Math.floor(points.length / 2)];
    this._texels = this._texels.map(size => Math.max(size, 0.4 * typical));
  }

  look(rays: Rays, length: number) {
    const way = new Vector3();
    const reach = REACH * length;
    this.open = Float32Array.from(this.points, (point, knot) => {
      const normal = this.normals[knot];
      // Starts a little off the surface, so that a ray does not hit the very triangles it leaves
      // from.
      const start = point.clone().addScaledVector(normal, 0.004 * length);
      let covered = 0;
      for (const [x, y, z] of LOOKS) {
        // Adding the normal to a direction of unit length favours rays near the normal. The extra
        // 0.001 keeps the sum from vanishing when the two are opposite.
        way.set(x, y, z).addScaledVector(normal, 1.001).normalize();
        const distance = rays.cast(start.x, start.y, start.z, way.x, way.y, way.z, reach);
        // Near things cover more: a hit at half the reach counts 0.75, one at full reach 0. A
        // negative distance counts as no hit.
        if (distance >= 0) covered += 1 - (distance / reach) ** 2;
      }
      return 1 - covered / LOOKS.length;
    });
  }

  /**
   * Needs look() to have run; the array is empty before that and the blend gives NaN. texelAt()
   * depends on measure() in the same way.
   */
  openAt(s: number, t: number): number {
    return this._blend(this.open, s, t);
  }

  texelAt(s: number, t: number): number {
    return this._blend(this._texels, s, t);
  }

  private _blend(values: Float32Array, s: number, t: number): number {
    const { columns, rows } = this;
    // Stops just short of the last knot, so that the neighbours read below exist. With 5 columns,
    // s = 1 gives 3.999, which blends knots 3 and 4 almost wholly toward 4.
    const x = clamp(s * (columns - 1), 0, columns - 1.001);
    const y = clamp(t * (rows - 1), 0, rows - 1.001);
    const knot = Math.floor(y) * columns + Math.floor(x);
    const [fx, fy] = [x % 1, y % 1];
    const above = values[knot] * (1 - fx) + values[knot + 1] * fx;
    const below = values[knot + columns] * (1 - fx) + values[knot + columns + 1] * fx;
    return above * (1 - fy) + below * fy;
  }
}
