/*
 * Grows eight leaves from the foot of the plant, each a bent stalk with a lobed blade at its end.
 * Stalk and blade share part, age and phase, and the blade takes up s at 0.5, where the stalk
 * stops.
 */
import { Vector3 } from 'three';
import { addBlade, bentPath, lobedBladeOutline } from './addBlade.ts';
import { PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE, heading, plantSpecies } from './plantSpecies.ts';
import { addStalk } from './tubes.ts';

/**
 * Made once and shared by all the blades; its 0.3 is the same number that they pass as yBack.
 */
const OUTLINE = lobedBladeOutline(0.3);

export const buildElephantEar = plantSpecies(
  { seed: 43, radius: 2.4, centre: [0, 0.8, 0] },
  (builder, random) => {
    for (let i = 0; i < 8; i++) {
      const dirH = heading(GOLDEN_ANGLE * i + 0.4 * random());
      const dead = i === 6;
      const young = i === 7;
      const age = dead ? 0.95 : young ? 0.1 : 0.2 + 0.5 * random();
      const reach = (0.8 + 0.6 * random()) * (dead ? 0.75 : 1);
      const start = new Vector3(0, 0.02, 0).addScaledVector(dirH, 0.05);
      // The blade attaches at point 6, so this relies on the number of points that bentPath
      // returns by default.
      const petiole = bentPath(start, dirH, reach, 1.45, (dead ? 0.5 : 1.05) + 0.25 * random());
      const L = (0.75 + 0.5 * random()) * (young ? 0.6 : 1);
      const organ = { part: PlantPart.ELEPHANT, age, phase: random() };
      addStalk(builder, petiole, {
        ...organ,
        radius: f => 0.03 - 0.014 * f,
        radial: 5,
        seed: random(),
        s0: 0,
        s1: 0.5,
      });
      addBlade(builder, {
        ...organ,
        attach: petiole[6],
        dirH,
        pitch: -0.45 - 0.45 * random() - (dead ? 0.5 : 0),
        bend: 0.3 + 0.25 * random(),
        L,
        W: 0.42 * L,
        yBack: 0.3,
        env: OUTLINE,
        cup: -0.1,
        roll: 0.4 * (random() - 0.5),
        wave: 0.05,
        segsY: 9,
        segsX: 3,
        seed: random(),
        s0: 0.5,
        flutter: 0.3,
      });
    }
  },
);
