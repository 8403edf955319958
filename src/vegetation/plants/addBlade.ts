import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { addSheet } from './addSheet.ts';
import type { PlantMeshBuilder } from './PlantMeshBuilder.ts';

export interface Blade {
  /** Where the petiole meets the blade. */
  attach: Vector3;
  /** Horizontal unit vector in which the blade points. */
  dirH: Vector3;
  pitch: number;
  bend: number;
  L: number;
  /** Half the greatest width. */
  W: number;
  /** Fraction of the blade that lies behind its petiole. */
  yBack: number;
  /** Half the width at a fraction of the length, in units of `W`. */
  env: (y: number) => number;
  cup: number;
  roll?: number;
  /** Waviness of the edge. */
  wave?: number;
  segsY: number;
  /** Cells from the midrib to the edge. */
  segsX: number;
  part: number;
  age: number;
  seed: number;
  phase: number;
  /** Share of the leaf's length that its petiole takes. */
  s0: number;
  flutter: number;
}

/** A broad leaf on a bending midrib. */
export function addBlade(builder: PlantMeshBuilder, blade: Blade) {
  const { attach, dirH, pitch, bend, L, W, yBack, env, cup, segsY, segsX } = blade;
  const { roll = 0, wave = 0, part, age, seed, phase, s0, flutter } = blade;
  const level = new Vector3(-dirH.z, 0, dirH.x).normalize();
  const midrib = attach.clone().addScaledVector(pitched(dirH, pitch), -yBack * L);
  const widths: number[] = [];
  const upper: Vector3[] = [];
  const rows: Vector3[][] = [];
  for (let i = 0; i <= segsY; i++) {
    const y = i / segsY;
    const beyond = Math.max(0, (y - yBack) / (1 - yBack));
    const tangent = pitched(dirH, pitch - bend * beyond ** 1.4);
    const side = level.clone().applyAxisAngle(tangent, roll * (0.4 + 0.6 * beyond));
    const normal = new Vector3().crossVectors(side, tangent).normalize();
    const width = Math.max(env(y), 0.02);
    const row: Vector3[] = [];
    for (let j = -segsX; j <= segsX; j++) {
      const x = j / segsX;
      const ripple = wave * Math.sin(23 * y + 40 * seed + (x > 0 ? 1.7 : 0)) * Math.abs(x);
      const point = midrib
        .clone()
        .addScaledVector(side, x * width * W)
        .addScaledVector(normal, (cup * x * x + ripple) * width * W);
      row.push(point);
    }
    rows.push(row);
    widths.push(width);
    upper.push(normal);
    midrib.addScaledVector(tangent, L / segsY);
  }
  addSheet(builder, {
    rows,
    upper,
    data: (i, column) => {
      const y = i / segsY;
      const across = (column / segsX - 1) * widths[i];
      const loose = flutter * Math.abs(across) * smoothstep(0, 0.6, y);
      return {
        u: y,
        v: across,
        aVeg: [1, s0 + (1 - s0) * y, loose, phase],
        aMat: [part, age, W, seed],
      };
    },
  });
}

/** The outline of a leaf with two lobes behind its petiole at `yb`. */
export function lobedBladeOutline(yb: number): (y: number) => number {
  return y => {
    if (y < yb) return 0.75 + (0.3 * y) / yb;
    const beyond = Math.min(1, 0.5 + (0.5 * (y - yb)) / (1 - yb));
    return Math.max(0, Math.sin(Math.PI * beyond)) ** 0.75 * 1.02 + 0.02;
  };
}

export function lanceBladeOutline(y: number): number {
  return Math.max(0, Math.sin(Math.PI * Math.min(1, 1.02 * y))) ** 0.55 * 1.02 + 0.02;
}

/** A petiole's course: it leaves at `pitch0` and bends toward `pitch1`. */
export function bentPath(
  start: Vector3,
  dirH: Vector3,
  length: number,
  pitch0: number,
  pitch1: number,
  segs = 6,
): Vector3[] {
  const points = [start];
  for (let k = 0; k < segs; k++) {
    const middle = (k + 0.5) / segs;
    const step = pitched(dirH, pitch0 + (pitch1 - pitch0) * middle * middle);
    points.push(points[k].clone().addScaledVector(step, length / segs));
  }
  return points;
}

function pitched(dirH: Vector3, pitch: number): Vector3 {
  return new Vector3(0, Math.sin(pitch), 0).addScaledVector(dirH, Math.cos(pitch)).normalize();
}
