/*
 * Grows five leaning shoots, each a straight stem with leaves in two opposite rows and, by a draw,
 * a stalk of bracts on top. The stem is laid down first, and its foot, top, seed, phase and leaf
 * plane then travel in a Shoot to the functions that dress it. They all draw from the same random
 * stream, so a change in one shoot alters those after it.
 */
import { Vector3 } from 'three';
import { addBlade, bentPath, lanceBladeOutline } from './addBlade.ts';
import { type PlantMeshBuilder, PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE, heading, plantSpecies } from './plantSpecies.ts';
import { addStalk } from './tubes.ts';

interface Shoot {
  foot: Vector3;
  top: Vector3;
  /**
   * Used for the stem, the leaf stalks and the bract stalk; blades and bracts draw their own.
   */
  seed: number;
  /**
   * Shared by every piece of the shoot.
   */
  phase: number;
  /** Azimuth of the plane in which its leaves stand. */
  plane: number;
}

export const buildHeliconia = plantSpecies(
  { seed: 47, radius: 2.8, centre: [0, 1.2, 0] },
  (builder, random) => {
    for (let i = 0; i < 5; i++) {
      const direction = heading(GOLDEN_ANGLE * i + 0.6 * random());
      const foot = direction.clone().multiplyScalar(0.05 + 0.22 * random());
      const height = 1.1 + random();
      const lean = (0.08 + 0.1 * random()) * height;
      const top = new Vector3(0, height, 0).add(foot).addScaledVector(direction, lean);
      const phase = random();
      const seed = random();
      const course = [0, 0.25, 0.5, 0.75, 1].map(f => new Vector3().lerpVectors(foot, top, f));
      addStalk(builder, course, {
        radius: f => 0.028 - 0.012 * f,
        radial: 5,
        part: PlantPart.HELICONIA,
        age: 0.3,
        seed,
        phase,
        s0: 0,
        s1: 0.55,
      });
      const shoot = { foot, top, seed, phase, plane: Math.PI * random() };
      addLeaves(builder, random, shoot);
      // The draw is made for each shoot, whether or not bracts follow.
      if (random() < 0.6) addInflorescence(builder, random, shoot);
    }
  },
);

function addLeaves(
  builder: PlantMeshBuilder,
  random: () => number,
  { foot, top, seed, phase, plane }: Shoot,
) {
  const count = 3 + Math.floor(2 * random());
  for (let j = 0; j < count; j++) {
    // Even leaves face one way in the plane and odd ones the other, each up to 0.15 radians off.
    const dirH = heading(plane + (j % 2 ? 0 : Math.PI) + 0.3 * (random() - 0.5));
    // Leaves climb from 0.45 of the stem and stay below 0.95: with four they sit at 0.45, 0.575,
    // 0.7 and 0.825.
    const attachment = new Vector3().lerpVectors(foot, top, 0.45 + (0.5 * j) / count);
    // Only the lowest leaf can be dead, and only for it is this number drawn.
    const dead = j === 0 && random() < 0.5;
    const age = dead ? 0.95 : 0.2 + 0.4 * random();
    const organ = { part: PlantPart.HELICONIA, age, phase };
    // The last argument and the index in petiole[3] belong together: change one and the blade no
    // longer starts at the intended point.
    const petiole = bentPath(attachment, dirH, 0.15 + 0.15 * random(), 1.2, 1, 3);
    addStalk(builder, petiole, { ...organ, radius: () => 0.01, radial: 3, seed, s0: 0.5, s1: 0.6 });
    const L = 0.8 + 0.5 * random();
    addBlade(builder, {
      ...organ,
      attach: petiole[3],
      dirH,
      pitch: dead ? -0.4 : 0.85 + 0.3 * random(),
      bend: dead ? 1.4 : 0.9 + 0.5 * random(),
      L,
      W: 0.15 * L,
      yBack: 0,
      env: lanceBladeOutline,
      cup: 0.25,
      roll: 0.6 * (random() - 0.5),
      wave: 0.02,
      segsY: 7,
      segsX: 1,
      seed: random(),
      s0: 0.6,
      flutter: 0.6,
    });
  }
}

/** Boat-shaped bracts, left and right of an upright stalk. */
function addInflorescence(
  builder: PlantMeshBuilder,
  random: () => number,
  { top, seed, phase, plane }: Shoot,
) {
  const count = 6 + Math.floor(3 * random());
  // The highest bract sits at 0.9 * rachis + 0.04. That is 0.445 on the shortest stalk of 0.45, so
  // bracts stay below the tip as long as rachis is at least 0.4.
  const rachis = 0.45 + 0.15 * random();
  for (let b = 0; b < count; b++) {
    const l = b / (count - 1);
    const size = 0.22 * (1 - 0.45 * l);
    addBlade(builder, {
      attach: new Vector3(0, 0.9 * rachis * l + 0.04, 0).add(top),
      dirH: heading(plane + Math.PI / 2 + (b % 2 ? 0 : Math.PI)),
      pitch: 0.5,
      bend: -0.35,
      L: size,
      W: 0.3 * size,
      yBack: 0,
      // Starts at about half width, is widest near y = 0.39 and narrows to 0.05 from y = 0.94,
      // where the min stops the sine from going negative.
      env: y => 1.02 * Math.sin(Math.PI * Math.min(1, 0.15 + 0.9 * y)) + 0.05,
      cup: 1.2,
      segsY: 3,
      segsX: 1,
      part: PlantPart.BRACT,
      age: l,
      seed: random(),
      phase,
      s0: 0.62,
      flutter: 0.05,
    });
  }
  addStalk(builder, [top, new Vector3(0, rachis, 0).add(top)], {
    radius: () => 0.009,
    radial: 3,
    part: PlantPart.BRACT,
    age: 0,
    seed,
    phase,
    s0: 0.6,
    s1: 0.65,
  });
}
