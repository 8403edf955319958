import { CatmullRomCurve3, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { anyPerpendicular, pathTangents, tubeFrames } from '../../shapes/tubeFrames.ts';
import { type MeshData, meshData } from './MeshData.ts';

/** How far a straight piece may leave the curve: this share of the radius, but a millimetre is always fine. */
const SLACK = 0.2;
const LEAST_SLACK = 0.001;
const MOST_RINGS = 8;

/**
 * A rope, pipe or pole along a smooth path through all points, closed at both ends. u runs along it, v around it,
 * both in metres.
 */
export function tubeShape(points: readonly Vector3[], radius: number, radial = 5): MeshData {
  const path = smoothPath(points, Math.max(radius * SLACK, LEAST_SLACK));
  if (path.length < 2) return meshData([], [], [], []);
  const tangents = pathTangents(path);
  const frames = tubeFrames(tangents, anyPerpendicular(tangents[0]));
  const p: number[] = [];
  const n: number[] = [];
  const uv: number[] = [];
  const idx: number[] = [];
  const normal = new Vector3();
  const push = (k: number, i: number, u: number, facing?: Vector3) => {
    // Half a step turns a flat side up, not an edge.
    const angle = (2 * Math.PI * (i + 0.5)) / radial;
    const { side, up } = frames[k];
    normal.copy(side).multiplyScalar(Math.cos(angle)).addScaledVector(up, Math.sin(angle));
    p.push(...new Vector3().copy(path[k]).addScaledVector(normal, radius).toArray());
    n.push(...(facing ?? normal).toArray());
    uv.push(u, ((2 * Math.PI * i) / radial) * radius);
  };

  let length = 0;
  for (let k = 0; k < path.length; k++) {
    if (k) length += path[k].distanceTo(path[k - 1]);
    for (let i = 0; i <= radial; i++) push(k, i, length);
    if (!k) continue;
    for (let i = 0; i < radial; i++) {
      const b = k * (radial + 1) + i;
      const a = b - radial - 1;
      idx.push(a, a + 1, b, b, a + 1, b + 1);
    }
  }
  const addEnd = (k: number, u: number, facing: Vector3, reversed: boolean) => {
    const start = p.length / 3;
    for (let i = 0; i < radial; i++) push(k, i, u, facing);
    for (let i = 2; i < radial; i++) {
      if (reversed) idx.push(start, start + i, start + i - 1);
      else idx.push(start, start + i - 1, start + i);
    }
  };
  addEnd(0, 0, tangents[0].clone().negate(), true);
  addEnd(path.length - 1, length, tangents[path.length - 1], false);
  return meshData(p, n, uv, idx);
}

/** The given points and, where the path bends, more between them. */
function smoothPath(given: readonly Vector3[], slack: number): Vector3[] {
  const points = given.filter((point, k) => k === 0 || point.distanceToSquared(given[k - 1]) > 1e-10);
  if (points.length < 3) return points;
  const spans = points.length - 1;
  const curve = new CatmullRomCurve3(points, false, 'centripetal');
  const bends = points.map((point, k) => {
    if (k === 0 || k === spans) return 0;
    return new Vector3().subVectors(point, points[k - 1]).angleTo(points[k + 1].clone().sub(point));
  });
  const path = [points[0]];
  for (let k = 0; k < spans; k++) {
    const bend = Math.max(bends[k], bends[k + 1]);
    const bulge = (points[k].distanceTo(points[k + 1]) * bend) / 8;
    const rings = clamp(Math.ceil(Math.sqrt(bulge / slack)), 1, MOST_RINGS);
    for (let i = 1; i < rings; i++) path.push(curve.getPoint((k + i / rings) / spans));
    path.push(points[k + 1]);
  }
  return path;
}
