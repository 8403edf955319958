import type { Vector3 } from 'three';
import { addWallLantern } from '../props/lamps.ts';
import { addDoor } from './addDoor.ts';
import { addWindow } from './addWindow.ts';
import type { House } from './House.ts';
import { WOOD } from './OpeningStyle.ts';

/** Windows keep this far from the door and the chimney. */
const CLEARANCE = 1.05;
const SILL = 0.88;

interface Wall {
  length: number;
  x: number;
  z: number;
  turn: number;
  /** Room that each window takes. */
  spacing: number;
  /** Places along the wall that a window must not come near, on the ground storey and above. */
  avoid: (story: number) => readonly number[];
  front?: boolean;
}

/** Windows on all walls, the front door and its lantern. */
export function addOpenings(house: House) {
  const { kit, ctx } = house;
  const litFront: Vector3[] = [];
  for (const wall of wallsOf(house)) {
    kit.pushAt(wall.x, 0, wall.z, wall.turn);
    const lit = addWindows(house, wall);
    if (wall.front) {
      litFront.push(...lit);
      addEntrance(house);
    }
    kit.pop();
  }
  // One light stands for all the lit windows of a house; the others only glow.
  if (litFront.length > 0) {
    ctx.lights.push({ position: litFront[0], color: [1, 0.62, 0.32], intensity: 1.6, kind: 'window' });
  }
}

function wallsOf({ spec, roof }: House): Wall[] {
  const { w, d, doorX } = spec;
  const chimneyAt = roof.ridgeAlongFront ? 0 : d / 4;
  const side = (sign: 1 | -1): Wall => ({
    length: d,
    x: (sign * w) / 2,
    z: 0,
    turn: (sign * Math.PI) / 2,
    spacing: 2.2,
    avoid: () => (spec.chimney === sign ? [sign * chimneyAt] : []),
  });
  return [
    {
      length: w,
      x: 0,
      z: d / 2,
      turn: 0,
      spacing: 1.9,
      avoid: story => (story === 0 ? [doorX] : []),
      front: true,
    },
    { length: w, x: 0, z: -d / 2, turn: Math.PI, spacing: 2.3, avoid: () => [] },
    side(1),
    side(-1),
  ];
}

/** Returns, in the world, a point in front of each window that glows. */
function addWindows(house: House, wall: Wall): Vector3[] {
  const { kit, rand, style, floor, storyHeight } = house;
  const { stories, winW, winH, closedChance, shutters, fewWindows } = house.spec;
  const lit: Vector3[] = [];
  for (let story = 0; story < stories; story++) {
    const sill = floor + story * storyHeight + SILL;
    let places = windowPlaces(wall.length, wall.spacing, wall.avoid(story));
    if (fewWindows && !wall.front && places.length > 1) {
      places = [places[Math.floor(rand.next() * places.length)]];
    }
    for (const x of places) {
      const closed = rand.chance(closedChance);
      const closedPattern = shutters === 'louver' ? WOOD.louver : WOOD.boards;
      const glow = addWindow(kit, rand, x, sill, winW, winH, { ...style, closed, closedPattern });
      if (glow) lit.push(kit.toWorld(glow.x, glow.y, 0.35));
    }
  }
  return lit;
}

export function windowPlaces(length: number, spacing: number, avoid: readonly number[]): number[] {
  const count = Math.max(1, Math.floor((length - 0.9) / spacing));
  const places = Array.from({ length: count }, (_, k) => -length / 2 + (length * (k + 0.5)) / count);
  return places.filter(x => avoid.every(other => Math.abs(x - other) >= CLEARANCE));
}

function addEntrance({ ctx, kit, rand, style, spec, floor }: House) {
  addDoor(kit, rand, spec.doorX, floor, style);
  if (spec.lantern === false) return;
  const position = addWallLantern(kit, spec.doorX + 0.78, floor + 1.95, 0, rand.next());
  ctx.lights.push({ position, color: [1, 0.68, 0.38], intensity: 3.5, kind: 'lantern' });
}
