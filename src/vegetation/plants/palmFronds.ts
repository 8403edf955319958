/*
 * Lays out a palm crown as plain data, then turns that data into mesh fronds. Keeping the steps
 * apart lets callers choose segments and leaf width without touching the layout.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { addFrond } from './addFrond.ts';
import { type PlantMeshBuilder, PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE } from './plantSpecies.ts';

export interface PalmFrond {
  /** 0 for the youngest frond at the top, 1 for the lowest. */
  a: number;
  dead: boolean;
  azimuth: number;
  elevation: number;
  bend: number;
  bendPow: number;
  twist: number;
  roll: number;
  length: number;
  /**
   * Height relative to the crown's origin, from 0.32 for the youngest down to -0.18.
   */
  attachY: number;
  seed: number;
  phase: number;
}

/** A crown from the spear at its top down to the fronds that hang dead. */
export function palmFrondLayout(rand: () => number, count: number): PalmFrond[] {
  return Array.from({ length: count }, (_, i) => {
    // A single frond would give 0 / 0, so it gets the middle value.
    const a = count === 1 ? 0.5 : i / (count - 1);
    // Negative for living fronds, 0 and 1 for the last two. With 18 fronds these are 16 and 17, at
    // elevations -1.05 and -1.3; crowns of ten or fewer have no dead ones.
    const hanging = i - (count - 2);
    const dead = count > 10 && hanging >= 0;
    const length = (3.8 + 1.5 * smoothstep(0, 0.45, a)) * (0.88 + 0.24 * rand());
    return {
      a,
      dead,
      azimuth: GOLDEN_ANGLE * i + 0.4 * (rand() - 0.5),
      elevation: dead ? -1.05 - 0.25 * hanging : 1 - 1.25 * a ** 0.8 + 0.3 * (rand() - 0.5),
      bend: dead ? 0.35 : 0.55 + 1.15 * a + 0.4 * rand(),
      bendPow: dead ? 1.2 : 1.9 + 0.5 * rand(),
      twist: 0.45 * (rand() - 0.5),
      roll: (rand() - 0.5) * (dead ? 0.4 : 0.9),
      length: length * (dead ? 0.9 : 1),
      attachY: 0.32 - 0.5 * a,
      seed: rand(),
      phase: rand(),
    };
  });
}

export function addPalmFronds(
  builder: PlantMeshBuilder,
  fronds: readonly PalmFrond[],
  { segs, cross, leafScale = 1 }: { segs: number; cross: number; leafScale?: number },
) {
  // These three are taken out because addFrond gets them only in converted form; the rest passes
  // straight through.
  for (const { a, dead, attachY, ...frond } of fronds) {
    addFrond(builder, {
      ...frond,
      origin: new Vector3(0.14 * Math.cos(frond.azimuth), attachY, 0.14 * Math.sin(frond.azimuth)),
      segs,
      cross,
      // Bare up to s = 0.14, full from 0.3 to 0.35, then down to 0.32 of that: 1.15 to 0.37 for
      // length 5.
      leafLen: s =>
        leafScale * 0.23 * frond.length * smoothstep(0.14, 0.3, s) * (1 - 0.68 * smoothstep(0.35, 1, s)),
      leafAngle: s => 1.1 - 0.5 * s,
      droop: s => (dead ? 1.3 : 0.88 + 0.35 * a) + 0.45 * s,
      curl: dead ? 0.15 : 0.45,
      part: PlantPart.FROND,
      age: dead ? 1 : 0.55 * a,
      flutter: dead ? 0.3 : 1,
      minWidth: 0.045,
    });
  }
}
