import { Vector3 } from 'three';
import type { Four, PlantMeshBuilder } from './PlantMeshBuilder.ts';

interface Sheet {
  /** The leaf's points, row by row along it. */
  rows: readonly (readonly Vector3[])[];
  /** Direction of the leaf's upper side at each row. */
  upper: readonly Vector3[];
  /** Whether the columns run to the left of the leaf's way instead of to its right. */
  mirrored?: boolean;
  data: (row: number, column: number) => { u: number; v: number; aVeg: Four; aMat: Four };
}

/** A curved leaf surface with smooth normals; its front faces look to the upper side. */
export function addSheet(builder: PlantMeshBuilder, { rows, upper, mirrored = false, data }: Sheet) {
  const first = builder.count;
  const width = rows[0].length;
  const across = new Vector3();
  const along = new Vector3();
  for (const [i, points] of rows.entries()) {
    const before = rows[Math.max(0, i - 1)];
    const after = rows[Math.min(rows.length - 1, i + 1)];
    for (const [j, point] of points.entries()) {
      along.subVectors(after[j], before[j]);
      across.subVectors(points[Math.min(width - 1, j + 1)], points[Math.max(0, j - 1)]);
      const normal = new Vector3().crossVectors(across, along);
      if (normal.lengthSq() < 1e-12) normal.copy(upper[i]);
      normal.normalize();
      if (normal.dot(upper[i]) < 0) normal.negate();
      const { u, v, aVeg, aMat } = data(i, j);
      builder.vertex(point, normal, u, v, aVeg, aMat);
    }
  }
  for (let i = 0; i < rows.length - 1; i++) {
    for (let j = 0; j < width - 1; j++) {
      const near = first + i * width + j;
      const far = near + width;
      if (mirrored) builder.quad(near, far, far + 1, near + 1);
      else builder.quad(near, near + 1, far + 1, far);
    }
  }
}
