/*
 * Builds a lean-to against the back wall of a house, with walls, rim, posts, roof, one window and
 * a collider. A plan worked out first holds the measures in the house's frame, where the back lies
 * towards −z, so outerZ is smaller than innerZ. Heights come down from the roof: the line where it
 * meets the house fixes its underside, and that fixes the wall tops. The parts then go into the
 * house's kit one by one, drawing from its random stream on the way.
 */
import { Vector3 } from 'three';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addWindow } from './addWindow.ts';
import type { House } from './House.ts';
import type { AnnexSpec } from './HouseSpec.ts';
import { addLeanToRoof, LEAN_TO_OVERHANG, leanToTop } from './leanTo.ts';
import { bareWood, type Finish } from './OpeningStyle.ts';

const PITCH = 0.3;

interface AnnexPlan {
  middle: number;
  width: number;
  depth: number;
  /** The wall of the house, and the annex's own back wall. */
  innerZ: number;
  outerZ: number;
  roofY: number;
  roofThickness: number;
  /** The roof's underside at the house, and the top of the back wall. */
  innerTop: number;
  outerTop: number;
}

/** A lean-to room behind the house. */
export function addAnnex(house: House, spec: AnnexSpec) {
  const { kit, frame, lowestGround } = house;
  const annex = planAnnex(house, spec);
  const { middle, width, depth, innerZ, outerZ, roofY } = annex;
  const wall = annexWall(house, spec);
  const height = annex.outerTop - house.floor;
  kit.box('wood', middle, house.floor + height / 2, outerZ + 0.07, width, height, 0.14, {
    grain: 0,
    ...wall(),
  });
  for (const side of [-1, 1]) addAnnexSide(house, annex, side, wall);

  kit.box('wood', middle, house.floor - 0.12, outerZ - 0.02, width + 0.08, 0.24, 0.06, {
    grain: 0,
    ...house.rimFinish(),
  });
  kit.box('wood', middle, annex.outerTop - 0.08, outerZ - 0.012, width, 0.16, 0.025, {
    grain: 0,
    ...house.trimFinish(),
  });
  addAnnexRoof(house, annex);
  addAnnexWindow(house, annex);

  const bottom = lowestGround - 0.3;
  const centerY = (bottom + roofY) / 2;
  // The last three sizes are half extents. The box reaches from 0.3 below the lowest ground up to
  // the roof's height at the house, so it fills the space under the floor too.
  frame.addBoxL(middle, centerY, (innerZ + outerZ) / 2, width / 2 + 0.05, (roofY - bottom) / 2, depth / 2, {
    tag: 'house',
  });
}

/**
 * The back wall's windows use this as well, to tell which of them the annex covers. A house 8 wide
 * gets 4.96 by default and 7.4 at most.
 */
export function annexWidth(houseWidth: number, { w = 0.62 * houseWidth }: AnnexSpec): number {
  return Math.min(houseWidth - 0.6, w);
}

function planAnnex(house: House, spec: AnnexSpec): AnnexPlan {
  const depth = house.annexDepth;
  const innerZ = -house.spec.d / 2;
  const middle = spec.x ?? 0;
  const width = annexWidth(house.spec.w, spec);
  const roofY = leanToTop(house, PITCH, Math.abs(middle) + width / 2 + LEAN_TO_OVERHANG);
  const roofThickness = house.roof.thatch ? 0.22 : 0.05;
  // Thickness is measured square to the slope, so straight down 0.05 becomes 0.05 / cos 0.3, about
  // 0.052. At the default depth of 2.2 the back wall ends some 0.68 below this height.
  const innerTop = roofY - roofThickness / Math.cos(PITCH) - 0.01;
  return {
    middle,
    width,
    depth,
    innerZ,
    outerZ: innerZ - depth,
    roofY,
    roofThickness,
    innerTop,
    outerTop: innerTop - depth * Math.tan(PITCH),
  };
}

/** The annex is older and poorer than the house. */
function annexWall({ rand, spec }: House, annex: AnnexSpec): () => Finish {
  const paint = Math.max(0.3, spec.paint - 0.12);
  const weather = Math.min(1, spec.weather + 0.1);
  // A function, so that each wall draws its own seed while all share one paint and weather.
  return () => ({ tint: annex.wall ?? spec.wall, data: woodData(rand.next(), weather, paint, spec.siding) });
}

function addAnnexSide(house: House, annex: AnnexPlan, side: number, wall: () => Finish) {
  const { kit, rand, frame, floor } = house;
  const { middle, width, depth, innerZ, outerZ, innerTop, outerTop } = annex;
  const x = middle + (side * width) / 2;
  const corners = [
    new Vector3(x, floor, innerZ - 0.01),
    new Vector3(x, floor, outerZ),
    new Vector3(x, outerTop, outerZ),
    new Vector3(x, innerTop, innerZ - 0.01),
  ];
  kit.slab('wood', corners, 0.14, {
    uDir: new Vector3(0, 0, -side),
    up: new Vector3(side, 0, 0),
    ...wall(),
  });
  const height = outerTop - floor;
  // Stands 15 mm proud of both walls and covers the joint between them.
  kit.box('wood', x - 0.05 * side, floor + height / 2, outerZ + 0.05, 0.13, height + 0.01, 0.13, {
    grain: 1,
    ...house.trimFinish(),
  });

  const postX = x - 0.12 * side;
  const postZ = outerZ + 0.12;
  const foot = frame.gAt(postX, postZ) - 0.3;
  // The post ends at the underside of the back rim board.
  const top = floor - 0.24;
  kit.box('wood', postX, (foot + top) / 2, postZ, 0.15, top - foot, 0.15, {
    grain: 1,
    ...bareWood(rand, 0.85),
  });
  // Sits 2 mm lower than the back rim board, so their faces don't coincide where they cross at the
  // corner.
  kit.box('wood', x + 0.02 * side, floor - 0.122, (innerZ + outerZ) / 2, 0.06, 0.24, depth, {
    grain: 2,
    ...house.rimFinish(),
  });
}

function addAnnexRoof(house: House, annex: AnnexPlan) {
  const { middle, width, innerZ, outerZ, roofY, roofThickness, depth } = annex;
  const edgeZ = outerZ - 0.3;
  const edgeY = roofY - (depth + 0.3) * Math.tan(PITCH);
  addLeanToRoof(house, {
    ...{ middle, width, edgeZ, edgeY },
    wallZ: innerZ,
    wallY: roofY,
    thickness: roofThickness,
  });
  if (house.roof.thatch) return;
  house.kit.box('wood', middle, edgeY - 0.09, edgeZ + 0.016, width + 0.44, 0.16, 0.03, {
    grain: 0,
    ...house.trimFinish(),
  });
}

function addAnnexWindow({ kit, rand, style, floor }: House, { middle, outerZ, outerTop }: AnnexPlan) {
  kit.pushAt(middle, 0, outerZ, Math.PI);
  const closed = rand.chance(0.25);
  // A low roof pushes the window down.
  const sill = Math.min(floor + 1, outerTop - 1.02);
  // A sill 1.02 below the wall top leaves 0.17 above a window 0.85 high, just enough to clear the
  // trim board of 0.16.
  addWindow(kit, rand, 0, sill, 0.7, 0.85, { ...style, closed, closedPattern: WOOD.tongueAndGroove });
  kit.pop();
}
