import { Vector2 } from 'three';
import { clamp, lerp, smoothstep } from '../math/numbers.ts';
import { bilgeTangent, bottomConvexity, chineX, chineY, flare, keelY, sheerX, sheerY } from './hullCurves.ts';

/** Samples of the six spans between the control points, at density 1. */
const SPAN_SAMPLES = [4, 4, 3, 3, 8, 10];
const SAMPLES = SPAN_SAMPLES.reduce((sum, count) => sum + count);

/** The section's seven guide points: keel, bottom, three around the rounded chine, topside, sheer. */
export function controlPoints(t: number): Vector2[] {
  const keel = new Vector2(0, keelY(t));
  const chine = new Vector2(chineX(t), chineY(t));
  const sheer = new Vector2(sheerX(t), sheerY(t));
  const along = chine.clone().sub(keel);
  const bottom = along.length();
  along.divideScalar(bottom);
  const up = sheer.clone().sub(chine);
  const side = up.length();
  up.divideScalar(side);
  // At the bow the chine meets the centreline, and there is no room for curves.
  const room = smoothstep(0, 0.3, chine.x);

  const round = Math.min(bilgeTangent(t), 0.3 * bottom, 0.3 * side);
  const turn = up.clone().sub(along);
  const corner = chine.clone();
  if (turn.length() > 1e-6) {
    const angle = Math.acos(clamp(along.dot(up), -1, 1));
    corner.addScaledVector(turn, (round * Math.tan(angle / 4)) / turn.length());
  }
  return [
    keel,
    keel
      .clone()
      .addScaledVector(along, bottom / 2)
      .addScaledVector(new Vector2(along.y, -along.x), bottomConvexity(t) * bottom * room),
    chine.clone().addScaledVector(along, -round),
    corner,
    chine.clone().addScaledVector(up, round),
    chine
      .clone()
      .addScaledVector(up, side / 2)
      .addScaledVector(new Vector2(-up.y, up.x), flare(t) * side * room),
    sheer,
  ];
}

/** The section as x0, y0, x1, y1, … from the keel to the sheer: 32 spans of points, times the density, and one. */
export function sampleSection(t: number, density: number): Float64Array {
  const guides = controlPoints(t);
  const [first, second] = guides;
  const [beforeLast, last] = guides.slice(-2);
  const line = [
    first.clone().multiplyScalar(2).sub(second),
    ...guides,
    last.clone().multiplyScalar(2).sub(beforeLast),
  ];
  const points = new Float64Array(2 * (SAMPLES * density + 1));
  let at = 0;
  SPAN_SAMPLES.forEach((samples, span) => {
    const count = samples * density;
    const [a, b, c, d] = line.slice(span, span + 4);
    const knots = centripetalKnots([a, b, c, d]);
    for (let s = 0; s < count; s++) {
      points[at++] = Math.max(0, splineAt([a.x, b.x, c.x, d.x], knots, s / count));
      points[at++] = splineAt([a.y, b.y, c.y, d.y], knots, s / count);
    }
  });
  points[at++] = last.x;
  points[at] = last.y;
  return points;
}

type Four = readonly [number, number, number, number];

/** The square root of the distances keeps the curve from looping where points lie close. */
function centripetalKnots([a, b, c, d]: readonly [Vector2, Vector2, Vector2, Vector2]): Four {
  const step = (from: Vector2, to: Vector2) => Math.max(1e-5, Math.sqrt(from.distanceTo(to)));
  const k1 = step(a, b);
  const k2 = k1 + step(b, c);
  return [0, k1, k2, k2 + step(c, d)];
}

/** The Catmull-Rom segment between the second and the third value, at the share u of the way. */
function splineAt([a, b, c, d]: Four, [k0, k1, k2, k3]: Four, u: number): number {
  const at = lerp(k1, k2, u);
  const blend = (from: number, to: number, start: number, end: number) =>
    lerp(from, to, (at - start) / (end - start));
  const ab = blend(a, b, k0, k1);
  const bc = blend(b, c, k1, k2);
  const cd = blend(c, d, k2, k3);
  return blend(blend(ab, bc, k0, k2), blend(bc, cd, k1, k3), k1, k2);
}
