/*
 * Computes a crooked grid of knots and strings it with thin ropes along its rows and columns, then
 * adds a head rope and floats to the top row. Rows and columns use the same points, so the twine
 * meets at every knot despite the jitter.
 */
import { Vector3 } from 'three';
import { netFloatGeometry } from './netFloats.ts';
import type { StallBuilder } from './StallBuilder.ts';
import type { Triple } from './StallVertices.ts';
import { stallMatrix } from './stallShapes.ts';
import { STALL_LAYERS } from './stallTables.ts';

const TWINE: Triple = [0.36, 0.5, 0.46];
const TWINE_RADIUS = 0.0028;
const HEAD_ROPE: Triple = [0.6, 0.53, 0.38];
const FLOAT: Triple = [0.8, 0.78, 0.7];
const ROWS = 13;
const COLUMNS = 17;

/** A fishing net on the side toward -x of a wall, from `z` on along z. */
export function addHangingNet(
  builder: StallBuilder,
  x: number,
  top: number,
  z: number,
  halfWidth: number,
  drop: number,
): void {
  const rows = Array.from({ length: ROWS }, (_, row) => {
    const down = row / (ROWS - 1);
    return Array.from({ length: COLUMNS }, (_, column) => {
      const across = column / (COLUMNS - 1);
      // The net narrows by 18 percent toward the bottom: a half width of 1 gives 2 at the top and
      // 1.64 at the foot, around the middle z + halfWidth.
      const width = 2 * halfWidth * (1 - 0.18 * down);
      const pointZ = z + halfWidth + (across - 0.5) * width + builder.jit(0.012);
      const sag = 0.06 * down * Math.sin(Math.PI * across);
      const pointY = top - down * drop - sag + builder.jit(0.01);
      // Distance from the wall: 0.015 at the top, 0.045 at the foot, plus up to 0.01 at random.
      const off = 0.015 + 0.03 * Math.sin((down * Math.PI) / 2) + 0.01 * builder.rnd();
      return new Vector3(x - off, pointY, pointZ);
    });
  });
  for (const row of rows) builder.rope(row, TWINE_RADIUS, TWINE, 3);
  for (let column = 0; column < COLUMNS; column++) {
    builder.rope(
      rows.map(row => row[column]),
      TWINE_RADIUS,
      TWINE,
      3,
    );
  }
  const [head] = rows;
  builder.rope(
    head.map(point => new Vector3(point.x, point.y + 0.012, point.z)),
    0.006,
    HEAD_ROPE,
  );
  // Column 8 is the middle of 17; the others lie five to each side.
  for (const column of [3, 8, 13]) {
    const point = head[column];
    const matrix = stallMatrix(point.x - 0.03, point.y - 0.02, point.z, 0, 0, Math.PI / 2);
    builder.geometry(netFloatGeometry(), matrix, { layer: STALL_LAYERS.FLOAT, color: FLOAT });
  }
}
