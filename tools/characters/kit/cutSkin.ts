import type { Point } from '../Figure.ts';
import { cutPieces } from './cutPieces.ts';
import { flatten } from './flatten.ts';
import { type Mesh, pickTriangles, pointAt, vertexNormals } from './Mesh.ts';
import type { Part } from './Part.ts';
import type { Island } from './pack.ts';
import { simplify } from './simplify.ts';
import { skinOf } from './skinOf.ts';

/** A piece of a part's skin, in the part's own space and laid flat. */
export interface Patch extends Island, Mesh {
  side: number;
  /** Two floats a vertex, in centimetres. */
  cloth: Float32Array;
  /** They continue smoothly in the neighbouring patches. */
  normals: Float32Array;
}

/** Makes the skin of a part from its shape, and cuts it into patches that lie flat. */
export async function cutSkin(part: Part): Promise<Patch[]> {
  const skin = await simplify(withoutHidden(skinOf(part.shape, part.cell), part.isHidden), part.triangles);
  const { positions, indices } = skin;
  const normals = vertexNormals(skin);
  const sides = Array.from({ length: indices.length / 3 }, (_, t) => {
    const corners = [...indices.subarray(3 * t, 3 * t + 3)];
    return part.side(
      mean(corners.map(v => pointAt(positions, v))),
      mean(corners.map(v => pointAt(normals, v))),
    );
  });
  return cutPieces(indices, sides).map(({ side, triangles }) => {
    const patch = pickTriangles(skin, triangles);
    const detail = typeof part.detail === 'number' ? part.detail : part.detail(side);
    const scale = detail * (part.frame?.scale ?? 1);
    const cloth = flatten(patch, part.grain?.(side));
    return {
      ...patch,
      side,
      cloth,
      normals: pickTriangles({ positions: normals, indices }, triangles).positions,
      flat: cloth.map(v => v * scale),
    };
  });
}

function withoutHidden(skin: Mesh, isHidden: Part['isHidden']): Mesh {
  if (!isHidden) return skin;
  const { positions, indices } = skin;
  const hidden = Array.from({ length: positions.length / 3 }, (_, v) => isHidden(pointAt(positions, v)));
  const triangles = Array.from({ length: indices.length / 3 }, (_, t) => t);
  return pickTriangles(
    skin,
    triangles.filter(t => !indices.subarray(3 * t, 3 * t + 3).every(vertex => hidden[vertex])),
  );
}

function mean(points: readonly Point[]): Point {
  const of = (c: number) => points.reduce((sum, point) => sum + point[c], 0) / points.length;
  return [of(0), of(1), of(2)];
}
