/*
 * Builds a boathouse with posts, three walls, a framed metal roof, gear, a lantern, a ramp and a
 * flagpole. The ground is sampled first; wall and ridge heights follow from it and travel with
 * kit, stream and frame to the helpers in one Boathouse object. The helpers place their shapes in
 * local coordinates between pushAt and pop, while the flagpole is set in world coordinates
 * afterwards. The random draws come from the village's stream, so reordering the helpers changes
 * this building and whatever is built after it.
 */
import { Vector3 } from 'three';
import type { LampShelter } from '../../light/LampShelter.ts';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, type Rgb } from '../../render/kit/propColors.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { type VertexData, WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addRoofLantern } from '../burningLamps.ts';
import { evenSpacing, gableEndShape, type HouseFrame, houseFrame } from '../house/houseFrame.ts';
import { addFlagpole } from '../props/addFlagpole.ts';
import type { RandomStream } from '../RandomStream.ts';
import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';
import { addBoatOnChocks, addLeaningOars, addWallNet, addWorkbench } from './boathouseGear.ts';

export interface BoathouseSpec {
  x: number;
  z: number;
  yaw: number;
  w?: number;
  d?: number;
  wall?: Rgb;
  paint?: number;
  roofColor?: Rgb;
}

const DEFAULTS = {
  w: 5.4,
  d: 7.2,
  wall: hexColor(0x9fb9b0),
  paint: 0.55,
  roofColor: hexColor(0x6d7f86),
};

const FLAG = hexColor(0x2f6fb0);
/**
 * The rise per metre of run, about 0.546. Sheets, gables and ridge all derive from it, so they
 * stay in line when it changes.
 */
const ROOF_SLOPE = Math.tan(0.5);
const EAVE = 0.4;

/** The boathouse while it is built. */
export interface Boathouse {
  kit: MeshKit;
  rand: RandomStream;
  frame: HouseFrame;
  w: number;
  d: number;
  /** From where the walls start to where the roof rests on them. */
  wallBottom: number;
  wallTop: number;
  ridge: number;
  boards: { tint: Rgb; data: VertexData };
  roofColor: Rgb;
}

/** A boathouse whose front (+z) stands open, with a ramp down to the water. */
export function buildBoathouse(
  ctx: VillageBuildContext,
  spec: BoathouseSpec,
): { footprint: VillageFootprint } {
  const { B: kit, rand, colliders, terrain } = ctx;
  // Leave an optional key out rather than pass undefined: a spread undefined would replace the
  // default.
  const { x, z, yaw, w, d, wall, paint, roofColor } = { ...DEFAULTS, ...spec };
  const frame = houseFrame(ctx, spec);
  const fractions = evenSpacing(-0.5, 0.5, 5);
  const grounds = fractions.flatMap(i => fractions.map(j => frame.gAt(i * w, j * d)));
  // The highest ground sets the top, for 2.7 of headroom everywhere sampled, and the lowest sets
  // the wall bottom, so no gap opens beneath. Ground between 0.1 and 0.4 gives a top of 3.1 and a
  // bottom of -0.05.
  const wallTop = Math.max(...grounds) + 2.7;
  const house: Boathouse = {
    ...{ kit, rand, frame, w, d, wallTop, roofColor },
    wallBottom: Math.min(...grounds) - 0.15,
    ridge: wallTop + 0.1 + (w / 2) * ROOF_SLOPE,
    boards: { tint: wall, data: woodData(rand.next(), 0.8, paint, WOOD.batten) },
  };

  // Pushed at height 0, so the ground heights from the frame serve directly as y.
  kit.pushAt(x, 0, z, yaw);
  addPosts(house);
  addWalls(house);
  addRoof(house);
  addRoofFrame(house);
  addBoatOnChocks(house);
  addLeaningOars(house);
  addWorkbench(house);
  addWallNet(house);
  // Has to come before the pop, because shelterOf converts the ridge height through the pushed
  // frame.
  addRoofLantern(ctx, 0, house.ridge - 0.25, 0.8, { shelter: shelterOf(house, spec) });
  addRamp(house);
  kit.pop();

  // With the default size this is local (-3.3, 3.3), outside the left wall near the front.
  const pole = frame.toW(-w / 2 - 0.6, d / 2 - 0.3);
  const ground = terrain.heightAt(pole.x, pole.z);
  addFlagpole(kit, pole.x, ground, pole.z, 5.5, FLAG);
  colliders.addCylinder(pole.x, pole.z, 0.08, ground - 0.3, ground + 5.5, { tag: 'flagpole' });
  // The default size gives 9 / 2 + 1 = 5.5, which takes in the flagpole as well.
  return { footprint: { x, z, r: Math.hypot(w, d) / 2 + 1, kind: 'building' } };
}

/** The lantern's light leaves through the open front alone. */
function shelterOf({ kit, w, d, ridge }: Boathouse, { x, z, yaw }: BoathouseSpec): LampShelter {
  const roof = kit.toWorld(0, ridge, 0).y;
  // The 0 among the wall heights is the open front; the other three walls count as closed up to
  // the ridge.
  return { x, z, yaw, half: [w / 2, d / 2], walls: [roof, roof, 0, roof], roof };
}

function addPosts({ kit, rand, frame, w, d, wallTop }: Boathouse) {
  for (const side of [-1, 1]) {
    const x = side * (w / 2 - 0.09);
    for (const z of evenSpacing(-d / 2 + 0.09, d / 2 - 0.09, 4)) {
      // Each post finds its own ground and goes 0.5 into it, so none hangs in the air on a slope.
      const bottom = frame.gAt(x, z) - 0.5;
      kit.box('wood', x, (bottom + wallTop) / 2, z, 0.18, wallTop - bottom, 0.18, {
        grain: 1,
        data: woodData(rand.next(), 0.9),
      });
    }
  }
}

function addWalls({ kit, rand, frame, w, d, wallBottom, wallTop, boards }: Boathouse) {
  const height = wallTop - wallBottom;
  const middle = wallBottom + height / 2;
  kit.box('wood', 0, middle, -d / 2 + 0.05, w - 0.02, height, 0.08, { grain: 0, ...boards });
  for (const side of [-1, 1]) {
    // Up to the sheets, which rest on the rafters above the wall.
    kit.box('wood', side * (w / 2 - 0.05), middle + 0.03, 0, 0.08, height + 0.06, d - 0.1, {
      grain: 2,
      ...boards,
    });
  }
  const tag = 'boathouse';
  // The walls collide as three separate boxes, 0.16 thick against 0.08 for the boards. The front
  // gets none, which leaves the way in free.
  frame.addBoxL(0, middle, -d / 2 + 0.05, w / 2, height / 2, 0.08, { tag });
  for (const side of [-1, 1]) {
    frame.addBoxL(side * (w / 2 - 0.05), middle, 0, 0.08, height / 2, d / 2, { tag });
  }
  // A header over the open front; its upper edge is level with the wall top.
  kit.box('wood', 0, wallTop - 0.14, d / 2 - 0.09, w - 0.02, 0.28, 0.16, {
    grain: 0,
    data: woodData(rand.next(), 0.85),
  });
}

function addRoof({ kit, rand, w, d, wallTop, ridge, boards, roofColor }: Boathouse) {
  const eaveX = w / 2 + EAVE;
  const eaveY = eaveHeight(wallTop);
  const endZ = d / 2 + 0.45;
  for (const side of [-1, 1]) {
    const corners = [
      new Vector3(side * eaveX, eaveY, endZ),
      new Vector3(side * eaveX, eaveY, -endZ),
      new Vector3(0, ridge, -endZ),
      new Vector3(0, ridge, endZ),
    ];
    kit.slab('roofMetal', corners, 0.05, {
      uDir: new Vector3(-side, ROOF_SLOPE, 0).normalize(),
      up: new Vector3(0, 1, 0),
      tint: roofColor,
      data: [rand.next(), 0.75, 0, 0],
    });
  }
  const gable = gableEndShape(w, 0.07, 0.1 + (w / 2) * ROOF_SLOPE - 0.03, 0.08);
  for (const end of [-1, 1]) {
    // One shape serves both ends; the half turn makes the back one face outward.
    kit.part('wood', gable, 0, wallTop, end * (d / 2 - 0.05), { ry: end < 0 ? Math.PI : 0, ...boards });
  }
}

/** The roof hangs lower at its edge than at the wall. */
function eaveHeight(wallTop: number): number {
  // That is wallTop + 0.1 - 0.4 * 0.546, about 0.12 below the wall top. Sheets and rafters both
  // use it, so they keep together.
  return wallTop + 0.1 - EAVE * ROOF_SLOPE;
}

/** Ridge beam, rafters and ties: one sees them through the open front. */
function addRoofFrame({ kit, rand, w, d, wallTop, ridge }: Boathouse) {
  kit.box('wood', 0, ridge - 0.14, 0, 0.1, 0.18, d + 0.8, { grain: 2, data: woodData(rand.next(), 0.8) });
  const eaveY = eaveHeight(wallTop);
  for (const z of evenSpacing(-d / 2 + 0.3, d / 2 - 0.3, 5)) {
    for (const side of [-1, 1]) {
      // The rafters stop 0.05 short of the sheet's edge and run below it.
      const foot: Point = [side * (w / 2 + 0.35), eaveY - 0.1, z];
      kit.beam('wood', [0, ridge - 0.12, z], foot, 0.05, 0.12, { data: woodData(rand.next(), 0.75) });
    }
    // The ties end level with the wall top, their centre being half their height below it.
    kit.box('wood', 0, wallTop - 0.05, z, w - 0.1, 0.1, 0.07, {
      grain: 0,
      data: woodData(rand.next(), 0.8),
    });
  }
}

/** Two rails with cross boards, half sunk into the beach. */
function addRamp({ kit, rand, frame, d }: Boathouse) {
  // A function, not a constant, so that each timber draws a seed of its own.
  const worn = () => ({ data: woodData(rand.next(), 0.95) });
  const top = d / 2 - 0.3;
  const foot = d / 2 + 6.5;
  for (const x of [-0.55, 1.25]) {
    // Only the two ends of a rail take the ground's height; between them it runs straight, while
    // the cross boards follow the ground one by one.
    kit.beam(
      'wood',
      [x, frame.gAt(x, top) + 0.04, top],
      [x, frame.gAt(x, foot) + 0.02, foot],
      0.14,
      0.12,
      worn(),
    );
    for (const z of evenSpacing(d / 2 + 0.2, d / 2 + 6.2, 5)) {
      kit.box('wood', x + 0.35, frame.gAt(x, z) - 0.02, z, 1.1, 0.09, 0.16, { grain: 0, ...worn() });
    }
  }
}
