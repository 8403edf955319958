import { ShapeUtils, Vector2, Vector3 } from 'three';
import type { Piece } from './PropModel.ts';
import type { Chart, Corner } from './Shape.ts';

/** Faces that meet at a sharper angle than this are shaded apart. */
const CREASE = Math.cos(0.9);

export interface SkinCorner extends Corner {
  position: Vector3;
  normal: Vector3;
  place: Vector3;
}

export interface Triangle {
  piece: Piece;
  chart: Chart;
  /** Of the flat face. */
  normal: Vector3;
  corners: SkinCorner[];
}

/** All pieces as triangles, facing outward, with smooth normals. */
export function skin(pieces: Piece[]): Triangle[] {
  return pieces.flatMap(piece => {
    // Pieces may share a shape, but never their texels.
    const charts = piece.charts.map(chart => ({ ...chart }));
    const triangles = charts.flatMap(chart =>
      chart.faces.flatMap(triangulate).map(corners => ({ corners, chart })),
    );
    // A flat sheet has no volume, and stays as it is.
    const inside = volume(piece, triangles) < -1e-12;
    const faces = triangles.map(({ corners, chart }) => {
      const outward = inside ? corners.toReversed() : corners;
      return { corners: outward, chart, normal: faceNormal(piece, outward) };
    });
    return smoothed(piece, faces);
  });
}

export interface Face {
  corners: Corner[];
  chart: Chart;
  /** As long as the face is large: by that it counts among its neighbours. */
  normal: Vector3;
}

/** Faces of one piece, with normals that run smoothly over all but its creases. */
export function smoothed(piece: Piece, faces: Face[]): Triangle[] {
  const around = piece.points.map((): Vector3[] => []);
  for (const { corners, normal } of faces) for (const { point } of corners) around[point].push(normal);
  return faces
    .filter(({ normal }) => normal.length() > 1e-11)
    .map(({ corners, chart, normal }) => ({
      piece,
      chart,
      normal: normal.clone().normalize(),
      corners: corners.map(corner => ({
        ...corner,
        position: piece.points[corner.point],
        place: piece.places[corner.point],
        normal: smooth(normal, around[corner.point]),
      })),
    }));
}

export function faceNormal(piece: Piece, corners: Corner[]): Vector3 {
  const [a, b, c] = corners.map(corner => piece.points[corner.point]);
  return new Vector3().subVectors(b, a).cross(new Vector3().subVectors(c, a)).multiplyScalar(0.5);
}

function smooth(own: Vector3, neighbours: Vector3[]): Vector3 {
  const sum = new Vector3();
  for (const normal of neighbours) {
    if (normal.dot(own) >= CREASE * normal.length() * own.length()) sum.add(normal);
  }
  return sum.normalize();
}

function triangulate(face: Corner[]): Corner[][] {
  if (face.length === 3) return [face];
  const outline = face.map(({ u, v }) => new Vector2(u, v));
  // It goes by counterclockwise outlines; a mirrored chart runs the other way.
  const mirrored = ShapeUtils.isClockWise(outline);
  return ShapeUtils.triangulateShape(outline, []).map(triangle => {
    const corners = triangle.map(i => face[i]);
    const [a, b, c] = corners;
    const clockwise = (b.u - a.u) * (c.v - a.v) < (c.u - a.u) * (b.v - a.v);
    return clockwise === mirrored ? corners : corners.toReversed();
  });
}

function volume(piece: Piece, triangles: { corners: Corner[] }[]): number {
  const middle = piece.points[0];
  const [a, b, c] = [new Vector3(), new Vector3(), new Vector3()];
  let sum = 0;
  for (const { corners } of triangles) {
    a.subVectors(piece.points[corners[0].point], middle);
    b.subVectors(piece.points[corners[1].point], middle);
    c.subVectors(piece.points[corners[2].point], middle);
    sum += a.cross(b).dot(c);
  }
  return sum;
}
