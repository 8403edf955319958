import { Vector3 } from 'three';
import type { HullLines } from './HullLines.ts';

/** Kilograms in a cubic metre of sea water. */
export const SEAWATER_DENSITY = 1025;

/** How the boat weighs and turns. Masses are kilograms, lengths metres, all in the boat's frame. */
export interface BoatHydro {
  suggestedMass: number;
  centerOfBuoyancy: Vector3;
  centerOfMass: Vector3;
  /** About x (pitch), y (yaw) and z (roll). */
  inertia: Vector3;
}

/** The boat weighs what her hull displaces, and sits over the middle of it. */
export function measureHydro(lines: HullLines): BoatHydro {
  const mass = Math.round(SEAWATER_DENSITY * lines.canoeVolume);
  const beam = 2 * Math.max(...Array.from({ length: 201 }, (_, k) => lines.sheerX(k / 200)));
  return {
    suggestedMass: mass,
    centerOfBuoyancy: lines.centerOfBuoyancy.clone(),
    centerOfMass: new Vector3(0, 0.3, lines.centerOfBuoyancy.z),
    inertia: new Vector3(
      mass * (0.26 * lines.length) ** 2,
      mass * (0.27 * lines.length) ** 2,
      mass * (0.36 * beam) ** 2,
    ),
  };
}
