/*
 * Turns a profile of radii and heights into a surface of revolution. It lays down the points ring
 * by ring, then makes one chart of each stretch that `runs` finds. The two steps meet in `first`,
 * which holds the index where the ring of each profile entry begins.
 */
import { Vector3 } from 'three';
import type { Chart, Corner, Shape } from '../Shape.ts';

/** The radius is 0 where the profile meets the axis. */
export type ProfilePoint = readonly [radius: number, height: number];

/** A thing turned about y, its profile listed from below. Walls unroll to strips, flat parts lie as rings. */
export function lathe(profile: readonly ProfilePoint[], sides = 24): Shape {
  const points: Vector3[] = [];
  const places: Vector3[] = [];
  const first = profile.map(([radius, height]) => {
    const start = points.length;
    for (let k = 0; k < (radius > 0 ? sides : 1); k++) {
      const angle = (2 * Math.PI * k) / sides;
      const [x, z] = [radius * Math.cos(angle), -radius * Math.sin(angle)];
      points.push(new Vector3(x, height, z));
      places.push(new Vector3(height, x, z));
    }
    return start;
  });
  // Step `sides` wraps to the ring's first point, while its `u` still counts a full turn, so the
  // texture does not run backwards at the seam.
  const point = (ring: number, k: number) => first[ring] + (profile[ring][0] > 0 ? k % sides : 0);

  const charts = runs(profile).map(({ slope, from, to }): Chart => {
    const widest = Math.max(...profile.slice(from, to + 1).map(([radius]) => radius));
    const faces: Corner[][] = [];
    let reach = 0;
    for (let i = from; i < to; i++) {
      const length = distance(profile[i], profile[i + 1]);
      const corner = (ring: number, k: number): Corner => {
        const angle = (2 * Math.PI * k) / sides;
        const radius = profile[ring][0];
        // On flat stretches the sign of `v` follows the slope, so faces keep one turning sense in
        // the texture whether the profile widens or narrows.
        return slope === 0
          ? { point: point(ring, k), u: widest * angle, v: reach + (ring > i ? length : 0) }
          : { point: point(ring, k), u: radius * Math.cos(angle), v: -slope * radius * Math.sin(angle) };
      };
      for (let k = 0; k < sides; k++) {
        const face = [corner(i, k), corner(i, k + 1), corner(i + 1, k + 1), corner(i + 1, k)];
        // Where a ring is a single point on the axis, two corners coincide; one is dropped and the
        // face becomes a triangle.
        faces.push(face.filter((c, j) => c.point !== face[(j + 1) % 4].point));
      }
      reach += length;
    }
    return { faces };
  });
  return { points, places, charts };
}

/** Stretches of the profile that are walls (slope 0), or widen (1) or narrow (−1) so fast that they lie flat. */
function runs(profile: readonly ProfilePoint[]) {
  const result: { slope: number; from: number; to: number }[] = [];
  for (let i = 0; i + 1 < profile.length; i++) {
    const [[r0, y0], [r1, y1]] = [profile[i], profile[i + 1]];
    // From radius 0.1 to 0.2, a rise of 0.05 is below 0.7 × 0.1 = 0.07, so it lies flat with slope
    // 1; a rise of 0.08 makes a wall.
    const slope = Math.abs(y1 - y0) > 0.7 * Math.abs(r1 - r0) ? 0 : Math.sign(r1 - r0);
    const last = result.at(-1);
    if (last?.slope === slope) last.to = i + 1;
    else result.push({ slope, from: i, to: i + 1 });
  }
  return result;
}

function distance([r0, y0]: ProfilePoint, [r1, y1]: ProfilePoint): number {
  return Math.hypot(r1 - r0, y1 - y0);
}
