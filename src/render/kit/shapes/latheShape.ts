import { gridShape } from './gridShape.ts';
import { cachedShape, type MeshData, repeatSnap } from './MeshData.ts';

/** Points of an outline from the bottom upward. A repeated point makes a hard edge. */
export type Profile = readonly (readonly [r: number, y: number])[];

/** An outline turned about the y axis. `rRef` is the radius at which v counts metres: the largest if left out. */
export function latheShape(profile: Profile, segs = 12, rRef?: number, repeat = 0): MeshData {
  const points = profile.map(([r, y]) => `${r.toFixed(3)},${y.toFixed(3)}`).join(';');
  return cachedShape(`l${points},${segs},${rRef},${repeat}`, () => {
    const reference = rRef ?? Math.max(...profile.map(([r]) => r));
    const around = reference * repeatSnap(2 * Math.PI * reference, repeat);
    const normals = profileNormals(profile);
    let length = 0;
    const lengths = profile.map(([r, y], k) => {
      const [r0, y0] = profile[Math.max(0, k - 1)];
      length += Math.hypot(r - r0, y - y0);
      return length;
    });
    return gridShape(profile.length - 1, segs, (i, j) => {
      const angle = (2 * Math.PI * j) / segs;
      const cos = Math.cos(angle);
      const sin = Math.sin(angle);
      const [r, y] = profile[i];
      const [nr, ny] = normals[i];
      return { p: [r * cos, y, r * sin], n: [nr * cos, ny, nr * sin], uv: [lengths[i], angle * around] };
    });
  });
}

function profileNormals(profile: Profile): [nr: number, ny: number][] {
  const last = profile.length - 1;
  const same = (a: number, b: number) => profile[a][0] === profile[b][0] && profile[a][1] === profile[b][1];
  /** Of the segment from point `k` to the next. */
  const normalOf = (k: number): [number, number] => {
    const dr = profile[k + 1][0] - profile[k][0];
    const dy = profile[k + 1][1] - profile[k][1];
    const length = Math.hypot(dr, dy) || 1;
    return [dy / length, -dr / length];
  };
  return profile.map((_, k) => {
    if (k > 0 && k < last && same(k, k + 1)) return normalOf(k - 1);
    if (k > 0 && k < last && same(k, k - 1)) return normalOf(k);
    const [r0, y0] = k > 0 ? normalOf(k - 1) : [0, 0];
    const [r1, y1] = k < last ? normalOf(k) : [0, 0];
    const length = Math.hypot(r0 + r1, y0 + y1) || 1;
    return [(r0 + r1) / length, (y0 + y1) / length];
  });
}
