/*
 * Puts a base under the house in one of three ways, chosen by `spec.foundation`. Stone gets four
 * walls; the other kinds share a grid of places under the floor, where either stilts or posts are
 * set. Uprights read the ground at their own place, so they differ in length on a slope, while
 * their tops share one height below the floor. High houses on stilts also get crossed beams on
 * their four sides.
 */
import { hexColor } from '../../render/kit/propColors.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import type { House } from './House.ts';
import { evenSpacing } from './houseFrame.ts';
import { bareWood } from './OpeningStyle.ts';

const FOOTING = hexColor(0xcfc8b8);
const STILT_TINT = [0.95, 0.92, 0.9] as const;
/** Posts stand at most this far apart. */
const POST_SPACING = 2.1;

/** What carries the floor: stone walls, short posts on footings, or stilts above the water. */
export function addFoundation(house: House) {
  if (house.spec.foundation === 'stone') {
    addStoneWalls(house);
    return;
  }
  const { w, d } = house.spec;
  const places = (length: number) => {
    // At least two places keep both edges supported. A length of 6 gives ceil(2.86) + 1 = 4 places
    // between -2.86 and 2.86.
    const count = Math.max(2, Math.ceil(length / POST_SPACING) + 1);
    return evenSpacing(-length / 2 + 0.14, length / 2 - 0.14, count);
  };
  const xs = places(w);
  const zs = places(d);
  if (house.spec.foundation === 'stilts') {
    for (const x of xs) {
      for (const z of zs) addStilt(house, x, z);
    }
    addBracing(house, xs, zs);
  } else {
    addPosts(house, xs, zs);
  }
}

function addStoneWalls({ kit, rand, spec, lowestGround, floor }: House) {
  const { w, d, plaster, stoneStyle } = spec;
  // Starting below the lowest ground leaves no gap under the walls on a slope.
  const bottom = lowestGround - 0.35;
  const top = floor - 0.21;
  const wall = (x: number, z: number, width: number, depth: number, grain: 0 | 2) =>
    kit.box('stone', x, (bottom + top) / 2, z, width, top - bottom, depth, {
      grain,
      tint: plaster,
      data: [rand.next(), stoneStyle, 0, 0],
    });
  wall(0, d / 2 - 0.13, w + 0.06, 0.32, 0);
  wall(0, -d / 2 + 0.13, w + 0.06, 0.32, 0);
  // The side walls fit between the front and back ones, whose inner faces lie 0.29 inside the
  // house's edge: twice that is the 0.58 taken off.
  wall(w / 2 - 0.13, 0, 0.32, d - 0.58, 2);
  wall(-w / 2 + 0.13, 0, 0.32, d - 0.58, 2);
}

function addStilt({ ctx, kit, rand, frame, floor }: House, x: number, z: number) {
  const foot = frame.gAt(x, z) - 0.9;
  const top = floor - 0.22;
  const rx = rand.range(-0.015, 0.015);
  const rz = rand.range(-0.015, 0.015);
  const data = woodData(rand.next(), rand.range(0.75, 1));
  kit.cyl('wood', x, foot, z, 0.1, 0.12, top - foot, { segs: 8, rx, rz, tint: STILT_TINT, data });
  // The mesh is placed in the house's coordinates, but the collider needs the point in the world.
  // It stands upright and ignores the slight lean.
  const point = frame.toW(x, z);
  ctx.colliders.addCylinder(point.x, point.z, 0.14, foot, top, { tag: 'stilt' });
}

/** Posts all around; inside only every second one, and none under a floor that lies close to the ground. */
function addPosts(house: House, xs: readonly number[], zs: readonly number[]) {
  const roomBelow = house.spec.clearance > 0.3;
  xs.forEach((x, i) => {
    zs.forEach((z, j) => {
      // With 4 by 4 places and room below, the 12 outer posts stand and, of the inner four, just
      // (1, 1) and (2, 2).
      const inside = i > 0 && i < xs.length - 1 && j > 0 && j < zs.length - 1;
      if (!inside || (roomBelow && (i + j) % 2 === 0)) addPost(house, x, z);
    });
  });
}

function addPost({ kit, rand, frame, floor }: House, x: number, z: number) {
  const ground = frame.gAt(x, z);
  const bottom = ground - 0.3;
  const top = floor - 0.22;
  kit.box('wood', x, (bottom + top) / 2, z, 0.16, top - bottom, 0.16, { grain: 1, ...bareWood(rand, 0.85) });
  // The footing reaches from 0.19 below the ground to 0.07 above it, so a low rim of stone shows
  // around the post.
  kit.box('stone', x, ground - 0.06, z, 0.34, 0.26, 0.34, {
    grain: 0,
    tint: FOOTING,
    data: [rand.next(), 0, 0, 0],
  });
}

/** Crossed beams between the corner stilts of a house that stands high. */
function addBracing(house: House, xs: readonly number[], zs: readonly number[]) {
  if (house.floor - house.lowestGround <= 1.2) return;
  const [x0, x1] = [xs[0], xs[xs.length - 1]];
  const [z0, z1] = [zs[0], zs[zs.length - 1]];
  addCross(house, [x0, z0], [x1, z0], [0, -1]);
  addCross(house, [x0, z1], [x1, z1], [0, 1]);
  addCross(house, [x0, z0], [x0, z1], [-1, 0]);
  addCross(house, [x1, z0], [x1, z1], [1, 0]);
}

type Flat = readonly [x: number, z: number];

function addCross({ kit, rand, frame, floor }: House, start: Flat, end: Flat, outward: Flat) {
  const top = floor - 0.39;
  // The higher of the two grounds counts, so that the lower ends clear the soil at both stilts.
  // With the floor 1.4 above level ground the cross would be 1.01 - 0.35 = 0.66 high and is left
  // out.
  const bottom = Math.max(frame.gAt(...start), frame.gAt(...end)) + 0.35;
  if (top - bottom < 0.8) return;
  const at = ([x, z]: Flat, y: number, out: number): Point => [x + outward[0] * out, y, z + outward[1] * out];
  const brace = (from: number, to: number, out: number) =>
    kit.beam('wood', at(start, from, out), at(end, to, out), 0.045, 0.16, bareWood(rand, 0.9));
  // The two beams lie at different distances outward, so they pass each other instead of cutting
  // through one another in the middle.
  brace(top, bottom, 0.13);
  brace(bottom, top, 0.182);
}
