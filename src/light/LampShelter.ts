import { localLightParams } from './localLightParams.ts';

/** Walls and a roof around a lamp, whose light leaves over the walls and under the roof. Heights are the world's. */
export interface LampShelter {
  /** Its middle, and its turn about the vertical. */
  x: number;
  z: number;
  yaw: number;
  /** Half of its size along its own axes. */
  half: readonly [x: number, z: number];
  /** Tops of the walls at its +x, −x, +z and −z side. */
  walls: readonly [number, number, number, number];
  /** Height of the roof over the middle, and how much it rises with each metre toward +z. */
  roof: number;
  roofSlope?: number;
}

/** Tells the shaders what surrounds the lamp of a slot. */
export function writeShelter(slot: number, shelter: LampShelter | undefined) {
  const { shelter: place, shelterSize: size, shelterWalls: tops } = localLightParams.fields;
  if (!shelter) {
    size.value[slot].set(0, 0, 0, 0);
    return;
  }
  const { x, z, yaw, half, walls, roof, roofSlope = 0 } = shelter;
  place.value[slot].set(x, z, Math.cos(yaw), Math.sin(yaw));
  size.value[slot].set(half[0], half[1], roof, roofSlope);
  tops.value[slot].set(...walls);
}
