import { Vector3 } from 'three';
import { lerp } from '../../../math/numbers.ts';
import { pathTangents } from '../../../render/shapes/tubeFrames.ts';
import type { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';

interface Strip {
  length: number;
  width: number;
  /** How far the tip leans towards `side`. */
  bend: number;
  segments: number;
  rnd: number;
  /** Light at the foot, in the shade of its neighbours. */
  aoBase?: number;
  /** Way grown at foot and tip. */
  grown?: readonly [foot: number, tip: number];
  /** Code of the part; −1 to 1 across the blade without it. */
  part?: number;
}

/** One curved ribbon that is seen from both sides. */
export function addReefStrip(
  builder: ReefMeshBuilder,
  base: Vector3,
  direction: Vector3,
  side: Vector3,
  { length, width, bend, segments, rnd, aoBase = 0.45, grown = [0, 1], part }: Strip,
) {
  const points = Array.from({ length: segments + 1 }, (_, k) => {
    const s = k / segments;
    return base
      .clone()
      .addScaledVector(direction, s * length)
      .addScaledVector(side, bend * s * s);
  });
  const across = new Vector3().crossVectors(direction, side).normalize();
  const normal = new Vector3();
  const position = new Vector3();
  const mark = builder.mark;
  for (const [k, tangent] of pathTangents(points).entries()) {
    const s = k / segments;
    const half = (width * (k === segments ? 0.35 : 1 - 0.25 * s)) / 2;
    const t = lerp(grown[0], grown[1], s);
    const ao = lerp(aoBase, 1, s);
    normal.crossVectors(across, tangent).normalize();
    builder.vertex(position.copy(points[k]).addScaledVector(across, -half), normal, t, ao, part ?? -1, rnd);
    builder.vertex(position.copy(points[k]).addScaledVector(across, half), normal, t, ao, part ?? 1, rnd);
    if (k === segments) continue;
    const at = mark.vertex + 2 * k;
    builder.quad(at, at + 1, at + 3, at + 2);
  }
  builder.backfaces(mark);
}
