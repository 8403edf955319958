import { annexWidth } from './addAnnex.ts';
import type { House } from './House.ts';

/** An outer wall: where its middle stands in the house, and how its own x axis is turned. */
export interface Wall {
  side: 'front' | 'back' | 'right' | 'left';
  length: number;
  x: number;
  z: number;
  turn: number;
  /** Room that each window takes. */
  spacing: number;
}

/** Windows whose middles lie closer than this to the door or the chimney are left out. */
const CLEARANCE = 1.05;
/** Half a window with its shutters open, and half a door with its casing. */
const HALF_SHUTTERED = 0.985;
const HALF_DOOR = 0.55;

export function wallsOf({ spec: { w, d } }: House): Wall[] {
  return [
    { side: 'front', length: w, x: 0, z: d / 2, turn: 0, spacing: 1.9 },
    { side: 'back', length: w, x: 0, z: -d / 2, turn: Math.PI, spacing: 2.3 },
    { side: 'right', length: d, x: w / 2, z: 0, turn: Math.PI / 2, spacing: 2.2 },
    { side: 'left', length: d, x: -w / 2, z: 0, turn: -Math.PI / 2, spacing: 2.2 },
  ];
}

/** The middles of a storey's windows along a wall. */
export function windowPlaces(house: House, wall: Wall, story: number): number[] {
  const { length, spacing, side } = wall;
  const { doorX } = house.spec;
  const count = Math.max(1, Math.floor((length - 0.9) / spacing));
  const places = Array.from({ length: count }, (_, k) => -length / 2 + (length * (k + 0.5)) / count);
  if (side === 'front' && story === 0) {
    return places.filter(x => Math.abs(x - doorX) >= CLEARANCE).map(x => besideDoor(house, x));
  }
  const chimney = chimneyPlace(house, wall);
  return places.filter(x => chimney === undefined || Math.abs(x - chimney) >= CLEARANCE);
}

/** Moves a window so far from the door that its shutters can open. */
function besideDoor(house: House, x: number): number {
  if (!hasLeaves(house)) return x;
  const { doorX } = house.spec;
  const away = Math.max(Math.abs(x - doorX), HALF_SHUTTERED + HALF_DOOR);
  return doorX + Math.sign(x - doorX) * away;
}

function chimneyPlace({ spec, roof }: House, { side }: Wall): number | undefined {
  const sign = side === 'right' ? 1 : side === 'left' ? -1 : 0;
  if (sign === 0 || spec.chimney !== sign) return undefined;
  return roof.ridgeAlongFront ? 0 : (sign * spec.d) / 4;
}

function hasLeaves({ spec: { shutters } }: House): boolean {
  return shutters === 'louver' || shutters === 'board';
}

/** The annex leans against the back wall and covers what lies behind it. */
export function behindAnnex(
  { spec: { w, annex } }: House,
  { side }: Wall,
  x: number,
  story: number,
): boolean {
  if (!annex || side !== 'back' || story > 0) return false;
  // The back wall looks the other way: its x axis runs against the house's.
  return Math.abs(-x - (annex.x ?? 0)) < annexWidth(w, annex) / 2;
}

/** Where the lantern hangs beside the door: above the shutters if they open across its usual place. */
export function lanternPlace(house: House, front: Wall): { x: number; y: number } {
  const { doorX } = house.spec;
  const usual = doorX + 0.78;
  const crowded =
    hasLeaves(house) &&
    windowPlaces(house, front, 0).some(x => x > doorX && x - HALF_SHUTTERED < usual + 0.1);
  return crowded ? { x: doorX + 0.97, y: house.floor + 2.4 } : { x: usual, y: house.floor + 1.95 };
}
