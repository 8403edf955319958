import { clamp } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import type { Patch } from './cutSkin.ts';
import { add, BODY_FRAME, cross, dot, scale, toBody, turnToBody, unit } from './Frame.ts';
import type { Maps } from './Maps.ts';
import { pointAt } from './Mesh.ts';
import type { Part, Place } from './Part.ts';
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
      side: patch.side,
      positions: corners.map(v => pointAt(patch.positions, v)),
      normals: corners.map(v => pointAt(patch.normals, v)),
      openness: corners.map(v => openness[v]),
      cloth: corners.map(v => [patch.cloth[2 * v], patch.cloth[2 * v + 1]]),
      texels: corners.map(v => [uvs[2 * v] * maps.size - 0.5, uvs[2 * v + 1] * maps.size - 0.5]),
    });
  }
}

interface Triangle {
  side: number;
  positions: Point[];
  normals: Point[];
  openness: number[];
  cloth: number[][];
  texels: number[][];
}

function bakeTriangle(part: Part, maps: Maps, triangle: Triangle) {
  const { side, positions, normals, openness, cloth, texels } = triangle;
  const box = boxAround(positions.map(at => ({ low: at, high: at })));
  const distance = distanceWithin(part.shape, growBox(box, MOST_OFFSET + 2 * HOLLOW_REACH));
  const map = directionsOf(positions, texels);
  const weave = directionsOf(positions, cloth);
  eachTexel(texels, maps.size, (texel, shares, isInside) => {
    if (!maps.claim(texel, isInside)) return;
    const up = unit(blend(normals, shares));
    const at = ontoShape(distance, blend(positions, shares), up);
    const [a, b, c] = shares;
    const place: Place = {
      at,
      side,
      across: a * cloth[0][0] + b * cloth[1][0] + c * cloth[2][0],
      along: a * cloth[0][1] + b * cloth[1][1] + c * cloth[2][1],
    };
    let slope = slopeOf(distance, at);
    if (part.relief) slope = add(slope, reliefSlope(part.relief, place, weave), -1);
    slope = unit(slope);
    // Where the shape turns away from its triangles, as between two strands, the light must still reach it.
    const normal = dot(slope, up) > 0.05 ? slope : up;
    const {
      color,
      roughness,
      metalness = 0,
    } = part.paint({
      ...place,
      normal,
      hollow: hollowAt(distance, at, normal),
    });
    const open = a * openness[0] + b * openness[1] + c * openness[2];
    const shaded = 1 - SHADE * (1 - open);
    maps.write(
      texel,
      [color[0] * shaded, color[1] * shaded, color[2] * shaded],
      inTangentSpace(normal, up, map),
      [open, roughness, metalness],
    );
  });
}

type Visit = (texel: number, shares: Point, isInside: boolean) => void;

/** Visits the texels in and at the edge of a triangle, with the share that each of its corners has in them. */
function eachTexel(texels: readonly number[][], size: number, visit: Visit) {
  const [[ax, ay], [bx, by], [cx, cy]] = texels;
  const area = (by - cy) * (ax - cx) + (cx - bx) * (ay - cy);
  if (Math.abs(area) < 1e-9) return;
  // How far beyond each side a texel may lie, in shares of the opposite corner.
  const [slackA, slackB, slackC] = [
    Math.hypot(bx - cx, by - cy),
    Math.hypot(cx - ax, cy - ay),
    Math.hypot(ax - bx, ay - by),
  ].map(length => (-0.75 * length) / Math.abs(area));
  const x1 = Math.min(size - 1, Math.ceil(Math.max(ax, bx, cx)) + 1);
  const y1 = Math.min(size - 1, Math.ceil(Math.max(ay, by, cy)) + 1);
  for (let y = Math.max(0, Math.floor(Math.min(ay, by, cy)) - 1); y <= y1; y++) {
    for (let x = Math.max(0, Math.floor(Math.min(ax, bx, cx)) - 1); x <= x1; x++) {
      const a = ((by - cy) * (x - cx) + (cx - bx) * (y - cy)) / area;
      const b = ((cy - ay) * (x - cx) + (ax - cx) * (y - cy)) / area;
      const c = 1 - a - b;
      if (a < slackA || b < slackB || c < slackC) continue;
      visit(y * size + x, [a, b, c], a >= 0 && b >= 0 && c >= 0);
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

function hollowAt(distance: Distance, at: Point, normal: Point): number {
  const [above, below] = [add(at, normal, HOLLOW_REACH), add(at, normal, -HOLLOW_REACH)];
  const bend = distance(above[0], above[1], above[2]) + distance(below[0], below[1], below[2]);
  return clamp(-bend / HOLLOW_REACH, -1, 1);
}

function slopeOf(field: Distance, [x, y, z]: Point): Point {
  const e = 0.02;
  return [
    (field(x + e, y, z) - field(x - e, y, z)) / (2 * e),
    (field(x, y + e, z) - field(x, y - e, z)) / (2 * e),
    (field(x, y, z + e) - field(x, y, z - e)) / (2 * e),
  ];
}

function reliefSlope(
  relief: NonNullable<Part['relief']>,
  place: Place,
  { first, second }: Directions,
): Point {
  const e = 0.02;
  const here = relief(place);
  const aside = relief({ ...place, at: add(place.at, first, e), across: place.across + e });
  const ahead = relief({ ...place, at: add(place.at, second, e), along: place.along + e });
  return add(scale(first, (aside - here) / e), second, (ahead - here) / e);
}

interface Directions {
  first: Point;
  second: Point;
}

/** Where the first and where the second of two flat coordinates grow on a triangle. */
function directionsOf([a, b, c]: Point[], [[au, av], [bu, bv], [cu, cv]]: number[][]): Directions {
  const [p, q] = [add(b, a, -1), add(c, a, -1)];
  const normal = cross(p, q);
  const [byP, byQ] = [cross(q, normal), cross(normal, p)];
  return {
    first: unit(add(scale(byP, bu - au), byQ, cu - au)),
    second: unit(add(scale(byP, bv - av), byQ, cv - av)),
  };
}

/** A normal as a colour, red to the right of the map and green to its top. */
function inTangentSpace(normal: Point, up: Point, { first, second }: Directions): Point {
  const right = unit(add(first, up, -dot(first, up)));
  const down = unit(add(second, up, -dot(second, up)));
  const [x, y, z] = unit([dot(normal, right), -dot(normal, down), Math.max(0.1, dot(normal, up))]);
  return [0.5 + 0.5 * x, 0.5 + 0.5 * y, 0.5 + 0.5 * z];
}
