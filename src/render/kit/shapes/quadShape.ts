import { cachedShape, type MeshData, meshData } from './MeshData.ts';

/** A rectangle that faces +z. Its coordinates run from 0 to 1, not in metres. */
export function quadShape(w: number, h: number): MeshData {
  return cachedShape(`q${w.toFixed(3)},${h.toFixed(3)}`, () => {
    const x = w / 2;
    const y = h / 2;
    return meshData(
      [-x, -y, 0, x, -y, 0, x, y, 0, -x, y, 0],
      [0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1],
      [0, 0, 1, 0, 1, 1, 0, 1],
      [0, 1, 2, 0, 2, 3],
    );
  });
}
