import type { Vector3 } from 'three';
import { MeshKit } from '../../render/kit/MeshKit.ts';
import { WOOD } from '../../render/kit/vertexData.ts';
import { lampColors } from '../burningLamps.ts';
import { addWallLantern } from '../props/lamps.ts';
import { addDoor } from './addDoor.ts';
import { addWindow } from './addWindow.ts';
import { frontShelter } from './frontShelter.ts';
import type { House } from './House.ts';
import { behindAnnex, lanternPlace, type Wall, wallsOf, windowPlaces } from './Wall.ts';

const SILL = 0.88;

/** Windows on all walls, the front door and its lantern. */
export function addOpenings(house: House) {
  const { kit } = house;
  for (const wall of wallsOf(house)) {
    kit.pushAt(wall.x, 0, wall.z, wall.turn);
    const lit = addWindows(house, wall);
    if (wall.side === 'front') {
      // One light stands for all the lit windows of a house; the others only glow.
      if (lit) addLamp(house, 'window', lit, 1.6);
      addEntrance(house, wall);
    }
    kit.pop();
  }
}

/** Returns, in the world, a point in front of the first window that glows. */
function addWindows(house: House, wall: Wall): Vector3 | undefined {
  const { kit, rand, style, floor, storyHeight } = house;
  const { stories, winW, winH, closedChance, shutters, fewWindows } = house.spec;
  const closedPattern = shutters === 'louver' ? WOOD.louver : WOOD.tongueAndGroove;
  let firstLit: Vector3 | undefined;
  for (let story = 0; story < stories; story++) {
    const sill = floor + story * storyHeight + SILL;
    let places = windowPlaces(house, wall, story);
    if (fewWindows && wall.side !== 'front' && places.length > 1) {
      places = [places[Math.floor(rand.next() * places.length)]];
    }
    for (const x of places) {
      const closed = rand.chance(closedChance);
      // A window that the annex covers takes its draws all the same, but nobody will see it.
      const target = behindAnnex(house, wall, x, story) ? new MeshKit() : kit;
      const lit = addWindow(target, rand, x, sill, winW, winH, { ...style, closed, closedPattern });
      if (lit) firstLit ??= kit.toWorld(lit.x, lit.y, 0.35);
    }
  }
  return firstLit;
}

function addEntrance(house: House, front: Wall) {
  const { kit, rand, style, spec, floor } = house;
  addDoor(kit, rand, spec.doorX, floor, style);
  if (spec.lantern === false) return;
  const { x, y } = lanternPlace(house, front);
  addLamp(house, 'lantern', addWallLantern(kit, x, y, 0, rand.next()), 3.5);
}

function addLamp(house: House, kind: 'lantern' | 'window', position: Vector3, intensity: number) {
  const color = kind === 'lantern' ? lampColors.house : lampColors.window;
  house.ctx.lights.push({ position, color, intensity, kind, shelter: frontShelter(house, position) });
}
