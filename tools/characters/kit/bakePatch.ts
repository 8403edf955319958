import { clamp } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import type { Patch } from './cutSkin.ts';
import { add, BODY_FRAME, cross, dot, toBody, turnToBody, unit } from './Frame.ts';
import type { Maps } from './Maps.ts';
import { pointAt } from './Mesh.ts';
import type { Part } from './Part.ts';
import { boxAround, type Distance, growBox } from './Shape.ts';
import type { Surroundings } from './Surroundings.ts';
import { distanceWithin } from './solids.ts';

/** How far the triangles may lie from the shape itself. */
const MOST_OFFSET = 0.6;
/** Over what length grooves and ridges are felt. */
const HOLLOW_REACH = 0.35;
/** How much of the sky's occlusion shows in the colour, since the game lights every hollow from all sides. */
const SHADE = 0.25;

/** Paints the texels of a patch: each looks up its place on the true shape, and takes that place's normal. */
export function bakePatch(
  part: Part,
  patch: Patch,
  uvs: Float32Array,
  maps: Maps,
  surroundings: Surroundings,
) {
  const frame = part.frame ?? BODY_FRAME;
  const openness = Array.from({ length: patch.positions.length / 3 }, (_, v) => {
    const normal = turnToBody(frame, pointAt(patch.normals, v));
    return surroundings.openness(toBody(frame, pointAt(patch.positions, v)), normal);
  });
  for (let t = 0; t < patch.indices.length; t += 3) {
    const corners = [...patch.indices.subarray(t, t + 3)];
    bakeTriangle(part, maps, {
      positions: corners.map(v => pointAt(patch.positions, v)),
      normals: corners.map(v => pointAt(patch.normals, v)),
      openness: corners.map(v => openness[v]),
      texels: corners.map(v => [uvs[2 * v] * maps.size - 0.5, uvs[2 * v + 1] * maps.size - 0.5]),
    });
  }
}

interface Corners {
  positions: Point[];
  normals: Point[];
  openness: number[];
  texels: number[][];
}

function bakeTriangle(part: Part, maps: Maps, { positions, normals, openness, texels }: Corners) {
  const [[ax, ay], [bx, by], [cx, cy]] = texels;
  const area = (by - cy) * (ax - cx) + (cx - bx) * (ay - cy);
  if (Math.abs(area) < 1e-9) return;
  // Over how many texels a corner's share falls to 0; half a texel outside still counts as touched.
  const slack = texels.map((_, i) => {
    const [[px, py], [qx, qy]] = [texels[(i + 1) % 3], texels[(i + 2) % 3]];
    return (-0.75 * Math.hypot(px - qx, py - qy)) / Math.abs(area);
  });
  const { right, down } = directionsOf(positions, texels);
  const box = boxAround(positions.map(at => ({ low: at, high: at })));
  const distance = distanceWithin(part.shape, growBox(box, MOST_OFFSET + 2 * HOLLOW_REACH));
  const range = (c: number, from: number, to: number) => [
    Math.max(0, Math.floor(Math.min(...texels.map(texel => texel[c])) + from)),
    Math.min(maps.size - 1, Math.ceil(Math.max(...texels.map(texel => texel[c])) + to)),
  ];
  const [[x0, x1], [y0, y1]] = [range(0, -1, 1), range(1, -1, 1)];
  for (let y = y0; y <= y1; y++) {
    for (let x = x0; x <= x1; x++) {
      const a = ((by - cy) * (x - cx) + (cx - bx) * (y - cy)) / area;
      const b = ((cy - ay) * (x - cx) + (ax - cx) * (y - cy)) / area;
      const shares = [a, b, 1 - a - b];
      if (shares.some((share, i) => share < slack[i])) continue;
      if (
        !maps.claim(
          y * maps.size + x,
          shares.every(share => share >= 0),
        )
      )
        continue;
      const up = unit(blend(normals, shares));
      const at = ontoShape(distance, blend(positions, shares), up);
      const { normal, hollow } = feel(distance, part.relief, at, up);
      const { color, roughness, metalness = 0 } = part.paint({ at, normal, hollow });
      const open = a * openness[0] + b * openness[1] + (1 - a - b) * openness[2];
      const shaded = 1 - SHADE * (1 - open);
      maps.write(
        y * maps.size + x,
        [color[0] * shaded, color[1] * shaded, color[2] * shaded],
        inTangentSpace(normal, up, right, down),
        [open, roughness, metalness],
      );
    }
  }
}

function blend(points: readonly Point[], [a, b, c]: readonly number[]): Point {
  const [p, q, r] = points;
  return [a * p[0] + b * q[0] + c * r[0], a * p[1] + b * q[1] + c * r[1], a * p[2] + b * q[2] + c * r[2]];
}

/** Slides along the normal to where the shape's own surface lies. */
function ontoShape(distance: Distance, from: Point, normal: Point): Point {
  let offset = 0;
  let at = from;
  for (let step = 0; step < 5; step++) {
    offset = clamp(offset - 0.9 * distance(at[0], at[1], at[2]), -MOST_OFFSET, MOST_OFFSET);
    at = add(from, normal, offset);
  }
  return at;
}

function feel(distance: Distance, relief: Distance | undefined, at: Point, up: Point) {
  let slope = slopeOf(distance, at);
  if (relief) slope = add(slope, slopeOf(relief, at), -1);
  slope = unit(slope);
  // Where the shape turns away from its triangles, as between two strands, the light must still reach it.
  const normal = dot(slope, up) > 0.05 ? slope : up;
  const [above, below] = [add(at, normal, HOLLOW_REACH), add(at, normal, -HOLLOW_REACH)];
  const bend = distance(above[0], above[1], above[2]) + distance(below[0], below[1], below[2]);
  return { normal, hollow: clamp(-bend / HOLLOW_REACH, -1, 1) };
}

function slopeOf(field: Distance, [x, y, z]: Point): Point {
  const e = 0.02;
  return [
    (field(x + e, y, z) - field(x - e, y, z)) / (2 * e),
    (field(x, y + e, z) - field(x, y - e, z)) / (2 * e),
    (field(x, y, z + e) - field(x, y, z - e)) / (2 * e),
  ];
}

/** How u and v grow over the triangle, as directions of unit length. */
function directionsOf([a, b, c]: Point[], [[au, av], [bu, bv], [cu, cv]]: number[][]) {
  const edge = (from: Point, to: Point): Point => [to[0] - from[0], to[1] - from[1], to[2] - from[2]];
  const [p, q] = [edge(a, b), edge(a, c)];
  const normal = cross(p, q);
  const growth = (byP: number, byQ: number): Point => {
    const [first, second] = [cross(q, normal), cross(normal, p)];
    return unit([0, 1, 2].map(i => byP * first[i] + byQ * second[i]) as unknown as Point);
  };
  return { right: growth(bu - au, cu - au), down: growth(bv - av, cv - av) };
}

/** A normal as a colour, red to the right of the map and green to its top. */
function inTangentSpace(normal: Point, up: Point, right: Point, down: Point): Point {
  const flat = (direction: Point) => {
    const rise = dot(direction, up);
    return unit([direction[0] - rise * up[0], direction[1] - rise * up[1], direction[2] - rise * up[2]]);
  };
  const [x, y, z] = unit([
    dot(normal, flat(right)),
    -dot(normal, flat(down)),
    Math.max(0.1, dot(normal, up)),
  ]);
  return [0.5 + 0.5 * x, 0.5 + 0.5 * y, 0.5 + 0.5 * z];
}
