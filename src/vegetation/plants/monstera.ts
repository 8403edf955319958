/*
 * Grows eight leaves round the foot, two of them young and one dead, each a thin bent stalk
 * carrying a lobed blade. Both pieces share part, age and phase, and s runs on from stalk to blade
 * at 0.45.
 */
import { Vector3 } from 'three';
import { addBlade, bentPath, lobedBladeOutline } from './addBlade.ts';
import { PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE, heading, plantSpecies } from './plantSpecies.ts';
import { addStalk } from './tubes.ts';

/**
 * Built with the same 0.16 that the blades pass as yBack.
 */
const OUTLINE = lobedBladeOutline(0.16);

export const buildMonstera = plantSpecies(
  { seed: 41, radius: 2.2, centre: [0, 0.6, 0] },
  (builder, random) => {
    for (let i = 0; i < 8; i++) {
      const dirH = heading(GOLDEN_ANGLE * i + 0.5 * random());
      const young = i === 1 || i === 5;
      const dead = i === 6;
      // Young and dead leaves draw no number here, so changing which indices they have shifts the
      // random stream for the rest of the plant.
      const age = young ? 0.1 : dead ? 0.95 : 0.4 + 0.4 * random();
      const reach = (young ? 0.35 + 0.2 * random() : 0.65 + 0.45 * random()) * (dead ? 0.8 : 1);
      const start = new Vector3(0, 0.02, 0).addScaledVector(dirH, 0.06);
      const petiole = bentPath(
        start,
        dirH,
        reach,
        1.35 - 0.2 * random(),
        (dead ? 0 : 0.55) + 0.25 * random(),
      );
      // Young blades are 0.28 to 0.38 long, the others 0.55 to 0.9; the width follows as 0.47 of
      // that.
      const L = young ? 0.28 + 0.1 * random() : 0.55 + 0.35 * random();
      const organ = { part: PlantPart.MONSTERA, age, phase: random() };
      addStalk(builder, petiole, {
        ...organ,
        radius: f => 0.016 - 0.005 * f,
        seed: random(),
        s0: 0,
        s1: 0.45,
      });
      addBlade(builder, {
        ...organ,
        attach: petiole[6],
        dirH,
        pitch: dead ? -0.9 : -0.15 - 0.35 * random(),
        bend: 0.35 + 0.35 * random(),
        L,
        W: 0.47 * L,
        yBack: 0.16,
        env: OUTLINE,
        cup: 0.12,
        roll: 0.5 * (random() - 0.5),
        wave: 0.03,
        segsY: 10,
        segsX: 4,
        seed: random(),
        s0: 0.45,
        flutter: 0.35,
      });
    }
  },
);
