import { Vector3 } from 'three';
import { icosphere } from '../../../render/shapes/icosphere.ts';
import { NO_DATA, type PieceData, type ReefMeshBuilder } from './ReefMeshBuilder.ts';
import { joinRings } from './sweepTube.ts';

export interface LatheRing {
  radius: number;
  y: number;
  data?: PieceData;
}

const UP = new Vector3(0, 1, 0);
const position = new Vector3();
const direction = new Vector3();

/**
 * A surface of revolution. Rings from below upward look outward, rings that go down again look at the axis.
 * The normals are left to `recomputeNormals`, also those of the icospheres.
 */
export function addLatheRings(
  builder: ReefMeshBuilder,
  rings: readonly LatheRing[],
  segments: number,
  radiusFactor: (angle: number, ring: number) => number = () => 1,
  centreX = 0,
  centreZ = 0,
) {
  const first = builder.vertexCount;
  for (const [ring, { radius, y, data: [t, part, rnd] = NO_DATA }] of rings.entries()) {
    for (let segment = 0; segment < segments; segment++) {
      const angle = (2 * Math.PI * segment) / segments;
      const r = radius * radiusFactor(angle, ring);
      position.set(centreX + r * Math.cos(angle), y, centreZ - r * Math.sin(angle));
      builder.vertex(position, UP, t, 1, part, rnd);
    }
    if (ring > 0) joinRings(builder, first + (ring - 1) * segments, segments);
  }
}

/** A sphere of which `place` moves each vertex, by its unit direction, to the position that it writes. */
export function addDeformedIcosphere(
  builder: ReefMeshBuilder,
  level: number,
  place: (direction: Vector3, out: Vector3) => PieceData | undefined,
) {
  const first = builder.vertexCount;
  const { positions, indices } = icosphere(level);
  for (let k = 0; k < positions.length; k += 3) {
    direction.fromArray(positions, k);
    const [t, part, rnd] = place(direction, position) ?? NO_DATA;
    builder.vertex(position, direction, t, 1, part, rnd);
  }
  for (let k = 0; k < indices.length; k += 3) {
    builder.tri(first + indices[k], first + indices[k + 1], first + indices[k + 2]);
  }
}

/** A sheet whose `place` writes the position at u, v in [0, 1]. It looks to the side of u × v only. */
export function addReefGrid(
  builder: ReefMeshBuilder,
  columns: number,
  rows: number,
  place: (u: number, v: number, out: Vector3) => PieceData,
) {
  const stride = columns + 1;
  const points: Vector3[] = [];
  const data: PieceData[] = [];
  for (let row = 0; row <= rows; row++) {
    for (let column = 0; column <= columns; column++) {
      const point = new Vector3();
      data.push(place(column / columns, row / rows, point));
      points.push(point);
    }
  }
  const across = new Vector3();
  const normal = new Vector3();
  const first = builder.vertexCount;
  for (let row = 0; row <= rows; row++) {
    for (let column = 0; column <= columns; column++) {
      const at = row * stride + column;
      const [t, part, rnd] = data[at];
      across.subVectors(points[column < columns ? at + 1 : at], points[column > 0 ? at - 1 : at]);
      normal.subVectors(points[row < rows ? at + stride : at], points[row > 0 ? at - stride : at]);
      builder.vertex(points[at], normal.crossVectors(across, normal).normalize(), t, 1, part, rnd);
      if (row === rows || column === columns) continue;
      builder.quad(first + at, first + at + 1, first + at + stride + 1, first + at + stride);
    }
  }
}
