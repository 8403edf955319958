/*
 * Grows a rosette of nine fronds from a single point, the inner ones short and steep, the outer
 * ones longer and flatter.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { addFrond } from './addFrond.ts';
import { PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE, plantSpecies } from './plantSpecies.ts';

export const buildFern = plantSpecies({ seed: 3, radius: 1.6, centre: [0, 0.4, 0] }, (builder, random) => {
  for (let i = 0; i < 9; i++) {
    const r = i / 8;
    const azimuth = GOLDEN_ANGLE * i + 0.5 * random();
    const length = (0.75 + 0.5 * r) * (0.85 + 0.3 * random());
    addFrond(builder, {
      origin: new Vector3(0, 0.05, 0),
      azimuth,
      length,
      elevation: 1.3 - 0.55 * r + 0.2 * (random() - 0.5),
      twist: 0.5 * (random() - 0.5),
      seed: random(),
      phase: random(),
      bend: 1.3 + 0.8 * r,
      bendPow: 1.2,
      segs: 4,
      cross: 1,
      // Leaflets reach full length at s = 0.2, keep it to 0.35 and shrink to a fifth at the tip:
      // for a frond of length 1, from 0.2 down to 0.04.
      leafLen: s => 0.2 * length * smoothstep(0.02, 0.2, s) * (1 - 0.8 * smoothstep(0.35, 1, s)),
      leafAngle: () => 1.35,
      droop: s => 0.12 + 0.2 * s,
      curl: 0.08,
      part: PlantPart.FERN,
      age: 0,
      minWidth: 0.012,
      flutter: 0.6,
    });
  }
});
