import { Vector2, Vector3 } from 'three';
import { lerp } from '../../../src/math/numbers.ts';
import type { Chart, Corner, Shape } from '../Shape.ts';
import { runningSums } from './runningSums.ts';

export interface PressingOptions {
  /** Radius of the edges round both faces. */
  round: number;
  /** How far a face stands out (or in, below 0) at a place of it; 0 along its edge. */
  relief?: (x: number, y: number, side: 1 | -1) => number;
  /** Rings of each face, from its edge to its middle. */
  rings?: number;
  /** Strips into which the wall between the faces is cut for the texture. */
  strips?: number;
}

const ROUNDING = 6;

/** A hollow body of two pressed halves, such as a canister: its outline lies in x and y, `depth` goes along z. */
export function pressing(outline: Vector2[], depth: number, options: PressingOptions): Shape {
  const { round, relief = () => 0, rings = 40, strips = 4 } = options;
  const around = outline.length;
  const points: Vector3[] = [];
  const charts: Chart[] = [];
  const outward = outline.map((_, i) => {
    const side = outline[(i + 1) % around].clone().sub(outline[(i + around - 1) % around]);
    return new Vector2(side.y, -side.x).normalize();
  });
  const middle = outline.reduce((sum, point) => sum.add(point), new Vector2()).divideScalar(around);

  // The wall, from the edge of one face over its roundings to the edge of the other.
  const steps = Array.from({ length: ROUNDING + 1 }, (_, i) => {
    const angle = (i / ROUNDING) * (Math.PI / 2);
    return { inset: round * (1 - Math.sin(angle)), z: depth / 2 - round * (1 - Math.cos(angle)) };
  });
  const profile = [
    ...steps,
    { inset: 0, z: 0 },
    ...steps.map(({ inset, z }) => ({ inset, z: -z })).reverse(),
  ];
  for (const { inset, z } of profile) {
    outline.forEach(({ x, y }, i) => {
      points.push(new Vector3(x - inset * outward[i].x, y - inset * outward[i].y, z));
    });
  }
  const across = runningSums(
    profile.slice(1).map(({ inset, z }, i) => Math.hypot(profile[i].inset - inset, profile[i].z - z)),
  );
  const along = reaches(outline);
  const wall = (ring: number, i: number): Corner => ({
    point: ring * around + (i % around),
    u: along[i],
    v: across[ring],
  });
  for (let strip = 0; strip < strips; strip++) {
    const faces: Corner[][] = [];
    const [from, to] = [strip, strip + 1].map(end => Math.round((end * around) / strips));
    for (let i = from; i < to; i++) {
      for (let ring = 0; ring + 1 < profile.length; ring++) {
        faces.push([wall(ring, i), wall(ring + 1, i), wall(ring + 1, i + 1), wall(ring, i + 1)]);
      }
    }
    charts.push({ faces });
  }

  for (const side of [1, -1] as const) {
    const edge = side > 0 ? 0 : (profile.length - 1) * around;
    const inner = points.length;
    for (let ring = 1; ring < rings; ring++) {
      for (let i = 0; i < around; i++) {
        const { x, y } = points[edge + i];
        const share = ring / rings;
        points.push(new Vector3(lerp(x, middle.x, share), lerp(y, middle.y, share), 0));
      }
    }
    points.push(new Vector3(middle.x, middle.y, 0));
    const last = points.length - 1;
    for (const point of points.slice(inner)) {
      point.z = side * (depth / 2 + relief(point.x, point.y, side));
    }
    const corner = (ring: number, i: number): Corner => {
      const point =
        ring === 0 ? edge + (i % around) : Math.min(last, inner + (ring - 1) * around + (i % around));
      return { point, u: side * points[point].x, v: -points[point].y };
    };
    const faces: Corner[][] = [];
    for (let i = 0; i < around; i++) {
      for (let ring = 0; ring < rings; ring++) {
        const face = [corner(ring, i), corner(ring, i + 1), corner(ring + 1, i + 1)];
        if (ring + 1 < rings) face.push(corner(ring + 1, i));
        else face[2] = { ...face[2], point: last, u: side * middle.x, v: -middle.y };
        faces.push(side > 0 ? face : face.reverse());
      }
    }
    charts.push({ faces });
  }
  return { points, charts };
}

/** An outline with rounded corners, counterclockwise, its points `spacing` apart. */
export function rounded(
  corners: readonly (readonly [x: number, y: number, radius: number])[],
  spacing: number,
) {
  const count = corners.length;
  const path = corners.flatMap(([x, y, radius], i) => {
    const at = new Vector2(x, y);
    const [before, after] = [corners[(i + count - 1) % count], corners[(i + 1) % count]].map(([px, py]) =>
      new Vector2(px, py).sub(at).normalize(),
    );
    const half = Math.acos(before.dot(after)) / 2;
    const center = at.clone().add(
      before
        .clone()
        .add(after)
        .setLength(radius / Math.sin(half)),
    );
    const bend = Math.PI - 2 * half;
    const turn = Math.sign(after.cross(before));
    const start = at
      .clone()
      .addScaledVector(before, radius / Math.tan(half))
      .sub(center);
    return Array.from({ length: 9 }, (_, k) =>
      start
        .clone()
        .rotateAround(new Vector2(), turn * bend * (k / 8))
        .add(center),
    );
  });
  const along = reaches(path);
  const length = along[along.length - 1];
  const steps = Math.round(length / spacing);
  return Array.from({ length: steps }, (_, i) => {
    const reach = (i / steps) * length;
    const k = along.findLastIndex(start => start <= reach);
    return path[k].clone().lerp(path[(k + 1) % path.length], (reach - along[k]) / (along[k + 1] - along[k]));
  });
}

/** How far along a closed outline each of its points lies, and how long it is. */
function reaches(outline: Vector2[]): number[] {
  return runningSums(outline.map((point, i) => point.distanceTo(outline[(i + 1) % outline.length])));
}
