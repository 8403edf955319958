import { Vector3 } from 'three';
import type { PieceData, ReefMeshBuilder } from './ReefMeshBuilder.ts';
import { addReefGrid } from './surfaces.ts';

/**
 * A point of a sheet: `u` runs across it, `v` from the attached edge to the free one, and `side` (1 front, −1 back)
 * moves it off the middle by half the thickness.
 */
export type SheetShape = (u: number, v: number, side: number, out: Vector3) => PieceData;

const UP = new Vector3(0, 1, 0);
const position = new Vector3();

/** Both faces of a thick sheet, each looking outward. */
export function addSheetFaces(builder: ReefMeshBuilder, columns: number, rows: number, shape: SheetShape) {
  addReefGrid(builder, columns, rows, (u, v, out) => shape(u, v, 1, out));
  addReefGrid(builder, columns, rows, (u, v, out) => shape(1 - u, v, -1, out));
}

/** Closes the free edge between the faces; its vertices are its own, so that the edge stays sharp. */
export function addSheetRim(
  builder: ReefMeshBuilder,
  columns: number,
  shape: SheetShape,
  part: number,
  rnd: number,
) {
  addEdge(builder, columns, (along, side) => {
    shape(along, 1, side, position);
    return [1, part, rnd];
  });
}

/** Closes the edge at `u` = 0 or 1. */
export function addSheetSide(
  builder: ReefMeshBuilder,
  rows: number,
  shape: SheetShape,
  u: 0 | 1,
  rnd: number,
) {
  // Up along one side and down along the other, so that both look outward.
  addEdge(builder, rows, (along, side) => {
    const v = u === 0 ? along : 1 - along;
    shape(u, v, side, position);
    return [v, 0, rnd];
  });
}

/** A strip from the front face to the back one. `place` writes to `position`. */
function addEdge(
  builder: ReefMeshBuilder,
  pieces: number,
  place: (along: number, side: number) => PieceData,
) {
  const first = builder.vertexCount;
  for (let k = 0; k <= pieces; k++) {
    for (const side of [1, -1]) {
      const [t, part, rnd] = place(k / pieces, side);
      builder.vertex(position, UP, t, 1, part, rnd);
    }
    if (k === pieces) continue;
    const front = first + 2 * k;
    builder.quad(front, front + 2, front + 3, front + 1);
  }
}
