import type { Vector3 } from 'three';
import type { LampShelter } from '../../light/LampShelter.ts';
import type { House } from './House.ts';
import { planPorch } from './PorchPlan.ts';

/** Of a lamp's light, and higher than any roof (m). */
const FAR = 20;
/** So deep lie windows and the door in their wall. */
const RECESS = 0.12;

/**
 * What stands around a lamp before a house: the front wall keeps its light out of the rooms and the yard behind,
 * the porch's roof keeps it off the gable. Belongs into the frame of the front wall.
 */
export function frontShelter(house: House, lamp: Vector3): LampShelter {
  const { kit, spec } = house;
  const porch = spec.porch && planPorch(house, spec.porch);
  const isUnderRoof = porch !== undefined && lamp.y < kit.toWorld(0, porch.roofWallY, 0).y;
  const depth = isUnderRoof ? porch.roofEdgeZ - porch.wallZ : FAR;
  const roof = isUnderRoof ? (porch.roofWallY + porch.roofEdgeY) / 2 - porch.roofThickness : lamp.y + FAR;
  const middle = kit.toWorld(0, roof, (depth - RECESS) / 2);
  return {
    x: middle.x,
    z: middle.z,
    yaw: spec.yaw,
    half: [spec.w / 2, (depth + RECESS) / 2],
    walls: [-FAR, -FAR, -FAR, lamp.y + FAR],
    roof: middle.y,
    roofSlope: isUnderRoof ? (porch.roofEdgeY - porch.roofWallY) / depth : 0,
  };
}
