import { MeshoptSimplifier } from 'meshoptimizer';
import { clamp } from '../../src/math/numbers.ts';
import { groupBy } from './groupBy.ts';
import type { Piece } from './PropModel.ts';
import { faceNormal, type SkinCorner, smoothed, type Triangle } from './Skin.ts';

await MeshoptSimplifier.ready;

/** How much a turned normal and a shifted texture count, beside a moved corner. */
const WEIGHTS = [0.04, 0.04, 0.04, 0.25, 0.25];

interface FineCorner {
  corner: SkinCorner;
  /** One of those that meet there. */
  triangle: Triangle;
}

/** How often a fold in the texture is looked for, and held open. */
const ROUNDS = 8;
/** Square texels. */
const SLIVER = 0.05;

/** The same skin in about `most` triangles, each corner still at its place in the texture. */
export function coarsen(triangles: Triangle[], most: number): Triangle[] {
  const numbers = new Map<string, number>();
  const pieces = new Map<Piece, number>();
  const corners: FineCorner[] = [];
  const indices = triangles.flatMap(triangle =>
    triangle.corners.map(corner => {
      const piece = pieces.get(triangle.piece) ?? pieces.size;
      pieces.set(triangle.piece, piece);
      const key = [piece, corner.point, corner.u.toFixed(3), corner.v.toFixed(3)].join();
      const number = numbers.get(key) ?? numbers.size;
      if (number === numbers.size) {
        numbers.set(key, number);
        corners.push({ corner, triangle });
      }
      return number;
    }),
  );
  const size = Math.max(...corners.map(({ corner }) => Math.max(corner.u, corner.v)));
  const positions = Float32Array.from(corners.flatMap(({ corner }) => [...corner.position]));
  const attributes = Float32Array.from(
    corners.flatMap(({ corner }) => [...corner.normal, corner.u / size, corner.v / size]),
  );
  const held = new Uint8Array(corners.length);
  for (const extreme of extremes(positions)) held[extreme] = 1;
  let kept: Uint32Array = new Uint32Array();
  for (let round = 0; round < ROUNDS; round++) {
    [kept] = MeshoptSimplifier.simplifyWithAttributes(
      Uint32Array.from(indices),
      positions,
      3,
      attributes,
      WEIGHTS.length,
      WEIGHTS,
      held,
      3 * most,
      1,
    );
    const folded = aroundFolds(kept, corners, 3 + 2 * round);
    if (folded.length === 0) break;
    for (const corner of folded) held[corner] = 1;
  }
  const faces = Array.from({ length: kept.length / 3 }, (_, i) => {
    const own = [0, 1, 2].map(k => corners[kept[3 * i + k]]);
    const { piece, chart } = own[0].triangle;
    const face = own.map(({ corner }) => corner);
    return { piece, chart, corners: face, normal: faceNormal(piece, face) };
  });
  return [...groupBy(faces, face => face.piece)].flatMap(([piece, own]) => smoothed(piece, own));
}

/** The corners that give the whole its size. */
function extremes(positions: Float32Array): number[] {
  return [0, 1, 2].flatMap(axis => {
    let [least, greatest] = [0, 0];
    for (let i = 0; 3 * i < positions.length; i++) {
      if (positions[3 * i + axis] < positions[3 * least + axis]) least = i;
      if (positions[3 * i + axis] > positions[3 * greatest + axis]) greatest = i;
    }
    return [least, greatest];
  });
}

/** All corners near triangles that now lie upside down in the texture, over their neighbours. */
function aroundFolds(indices: Uint32Array, corners: FineCorner[], margin: number): number[] {
  const near: number[] = [];
  for (let i = 0; i < indices.length; i += 3) {
    const own = [0, 1, 2].map(k => corners[indices[i + k]]);
    const [a, b, c] = own.map(({ corner }) => corner);
    const { chart, corners: before } = own[0].triangle;
    // A sliver covers no texel.
    if (turn([a, b, c]) * Math.sign(turn(before)) > -SLIVER) continue;
    corners.forEach(({ corner, triangle }, index) => {
      if (triangle.chart !== chart) return;
      if (Math.min(toSide(corner, a, b), toSide(corner, b, c), toSide(corner, c, a)) < margin)
        near.push(index);
    });
  }
  return near;
}

function turn([a, b, c]: SkinCorner[]): number {
  return (b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v);
}

function toSide({ u, v }: SkinCorner, from: SkinCorner, to: SkinCorner): number {
  const [du, dv] = [to.u - from.u, to.v - from.v];
  const t = clamp(((u - from.u) * du + (v - from.v) * dv) / (du * du + dv * dv), 0, 1);
  return Math.hypot(u - from.u - t * du, v - from.v - t * dv);
}
