/*
 * Builds a lean-to shed: corner posts, boarded walls, a door, one sloping metal sheet and a single
 * collider. The floor height comes from the highest ground sampled, and the tops of walls, posts
 * and roof are measured from it; downward, walls and posts go below the ground to close gaps on a
 * slope. Shapes are local between pushAt and pop, and the caller gets back the floor and roof
 * heights with the footprint.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { hardData, type VertexData, WOOD, woodData } from '../../render/kit/vertexData.ts';
import { houseFrame } from '../house/houseFrame.ts';
import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';

export interface ShedSpec {
  name?: string;
  x: number;
  z: number;
  yaw: number;
  w?: number;
  d?: number;
  wall?: Rgb;
  paint?: number;
  door?: Rgb;
  roof?: Rgb;
  galv?: boolean;
}

const DEFAULTS = {
  w: 1.9,
  d: 1.7,
  wall: hexColor(0x9aa7a0),
  paint: 0.45,
  door: hexColor(0x2d7f7a),
  roof: hexColor(0x8a5a40),
  galv: false,
};

/** The roof falls from the door to the back. */
const FRONT_HEIGHT = 2.3;
const BACK_HEIGHT = 1.99;
const WALL = 0.05;
/** The corner posts stand a little proud of the boards. */
const POST_INSET = 0.042;

/** A lean-to shed with a door in its +z side. */
export function buildShed(
  ctx: VillageBuildContext,
  spec: ShedSpec,
): { floorY: number; roofTop: number; footprint: VillageFootprint } {
  const { B: kit, rand } = ctx;
  const { x, z, yaw, w, d, wall, paint, door, roof, galv } = { ...DEFAULTS, ...spec };
  const frame = houseFrame(ctx, spec);
  const sides = [-1, 1] as const;
  const corners = sides.flatMap(sx => sides.map(sz => ({ x: (sx * w) / 2, z: (sz * d) / 2 })));
  // The centre is sampled too, so a hump in the middle also lifts the floor.
  const grounds = [...corners, { x: 0, z: 0 }].map(point => frame.gAt(point.x, point.z));
  const lowest = Math.min(...grounds);
  // Samples from 0.1 to 0.3 put the floor at 0.52, and the walls then start at 0, 0.1 below the
  // lowest sample.
  const floor = Math.max(...grounds) + 0.22;

  kit.pushAt(x, 0, z, yaw);
  // One draw for all four walls, taken before those of the posts.
  const boards = { tint: wall, data: woodData(rand.next(), 0.9, paint, WOOD.batten) };
  for (const corner of corners) {
    // The post is 0.1 thick, so its outer face lies 0.05 - 0.042 = 0.008 beyond the wall.
    const px = corner.x - Math.sign(corner.x) * POST_INSET;
    const pz = corner.z - Math.sign(corner.z) * POST_INSET;
    const bottom = frame.gAt(px, pz) - 0.3;
    // Posts on the door side are taller, to match the front wall.
    const top = floor + (pz > 0 ? FRONT_HEIGHT : BACK_HEIGHT);
    kit.box('wood', px, (bottom + top) / 2, pz, 0.1, top - bottom, 0.1, {
      grain: 1,
      data: woodData(rand.next(), 0.9),
    });
  }
  addWalls(kit, w, d, lowest - 0.1, floor, boards);
  addDoor(ctx, floor, d / 2, door);
  // The sheet overhangs on every side. At the default depth its plane passes about 0.025 above the
  // tops of both the front and back wall; a change to either height here must keep that clearance.
  const eave = (sx: number, front: boolean) =>
    front
      ? new Vector3(sx * (w / 2 + 0.2), floor + 2.38, d / 2 + 0.3)
      : new Vector3(sx * (w / 2 + 0.2), floor + 1.97, -d / 2 - 0.25);
  // The corners go round the sheet; in another order its outline would cross itself.
  kit.slab('roofMetal', [eave(-1, false), eave(1, false), eave(1, true), eave(-1, true)], 0.04, {
    uDir: new Vector3(0, 0.35, d + 0.55).normalize(),
    up: new Vector3(0, 1, 0),
    tint: roof,
    data: [rand.next(), 0.8, galv ? 1 : 0, 0],
  });
  kit.pop();

  const bottom = lowest - 0.3;
  const top = floor + FRONT_HEIGHT;
  // One closed box in half extents, from 0.3 under the lowest ground to the height of the front
  // wall, so nobody can walk in.
  frame.addBoxL(0, (bottom + top) / 2, 0, w / 2 + 0.05, (top - bottom) / 2, d / 2 + 0.05, { tag: 'shed' });
  // The default size gives 2.55 / 2 + 0.6, about 1.87.
  const r = Math.hypot(w, d) / 2 + 0.6;
  return { floorY: floor, roofTop: floor + 2.4, footprint: { x, z, r, kind: 'building' } };
}

function addWalls(
  kit: MeshKit,
  w: number,
  d: number,
  bottom: number,
  floor: number,
  boards: { tint: Rgb; data: VertexData },
) {
  for (const side of [1, -1]) {
    const top = floor + (side > 0 ? FRONT_HEIGHT : BACK_HEIGHT);
    // Moved inward by half its thickness, so that the outer face lies exactly at d / 2.
    kit.box('wood', 0, (bottom + top) / 2, side * (d / 2 - WALL / 2), w, top - bottom, WALL, {
      grain: 0,
      ...boards,
    });
  }
  for (const side of [-1, 1]) {
    const x = (side * w) / 2;
    // The side walls stop one board thickness short at each end, where the front and back walls
    // stand. Their top edge climbs from the back height to the front height.
    const outline = [
      new Vector3(x, bottom, d / 2 - WALL),
      new Vector3(x, bottom, -d / 2 + WALL),
      new Vector3(x, floor + BACK_HEIGHT, -d / 2 + WALL),
      new Vector3(x, floor + FRONT_HEIGHT, d / 2 - WALL),
    ];
    kit.slab('wood', outline, WALL, {
      uDir: new Vector3(0, 0, -side),
      up: new Vector3(side, 0, 0),
      ...boards,
    });
  }
}

/** A boarded door with a brace across it, on two rusty straps. */
function addDoor({ B: kit, rand }: VillageBuildContext, floor: number, front: number, tint: Rgb) {
  // Its face stands 0.027 off the wall, and it spans 0.02 to 1.82 above the floor.
  kit.box('wood', 0.15, floor + 0.92, front + 0.012, 0.8, 1.8, 0.03, {
    grain: 1,
    tint,
    data: woodData(rand.next(), 0.8, 0.55, WOOD.tongueAndGroove),
  });
  const z = front + 0.035;
  kit.beam('wood', [-0.2, floor + 0.25, z], [0.5, floor + 1.55, z], 0.02, 0.1, {
    tint,
    data: woodData(rand.next(), 0.8, 0.55),
  });
  for (const height of [0.3, 1.5]) {
    // The straps are only 0.01 thick; centred 0.03 off the wall, they reach just past the door's
    // face and stay visible.
    kit.box('hard', -0.13, floor + height, front + 0.03, 0.25, 0.04, 0.01, {
      tint: propPalette.iron,
      data: hardData(rand.next(), 0.8, 0.5, 0.6),
    });
  }
}
