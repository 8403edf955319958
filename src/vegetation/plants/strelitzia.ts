/*
 * Builds a clump of eleven leaves in a two-sided fan, with two or three flowers among them. A leaf
 * is a petiole with a blade at its end, and a flower is a stalk whose head carries one spathe,
 * three petals and a tongue, all made as blades. Everything draws from one random stream in a
 * fixed order, so an added or moved draw changes whatever is built after it.
 */
import { Vector3 } from 'three';
import { addBlade, bentPath, lanceBladeOutline } from './addBlade.ts';
import { type PlantMeshBuilder, PlantPart } from './PlantMeshBuilder.ts';
import { heading, plantSpecies } from './plantSpecies.ts';
import { addStalk } from './tubes.ts';

/** The parts of a flower, told apart by what others call their age. */
const SPATHE = 0;
const PETAL = 0.5;
const TONGUE = 1;

export const buildStrelitzia = plantSpecies(
  { seed: 53, radius: 1.8, centre: [0, 0.7, 0] },
  (builder, random) => {
    for (let i = 0; i < 11; i++) addLeaf(builder, random, i);
    const flowers = 2 + Math.floor(2 * random());
    for (let i = 0; i < flowers; i++) addFlower(builder, random);
  },
);

function addLeaf(builder: PlantMeshBuilder, random: () => number, i: number) {
  // Even leaves head for 0.3 + π and odd ones for 0.3, each up to 0.45 radians to either side,
  // which makes the fan.
  const dirH = heading(0.3 + (i % 2 ? 0 : Math.PI) + 0.9 * (random() - 0.5));
  // One withered leaf for each plant: it is older, its petiole gets a smaller angle and its blade
  // a lower pitch.
  const dead = i === 9;
  const age = dead ? 0.95 : 0.2 + 0.5 * random();
  const reach = 0.55 + 0.45 * random();
  const start = new Vector3(0.12 * (random() - 0.5), 0.02, 0.12 * (random() - 0.5));
  const petiole = bentPath(start, dirH, reach, 1.45, (dead ? 0.6 : 1.15) + 0.2 * random(), 4);
  const L = 0.45 + 0.2 * random();
  const organ = { part: PlantPart.STRELITZIA, age, phase: random() };
  addStalk(builder, petiole, {
    ...organ,
    radius: f => 0.012 - 0.004 * f,
    radial: 3,
    seed: random(),
    s0: 0,
    s1: 0.5,
  });
  // The blade sits on the last of the petiole's five points and takes up the length share 0.5
  // where the stalk ended, so the two join without a jump.
  addBlade(builder, {
    ...organ,
    attach: petiole[4],
    dirH,
    pitch: dead ? 0.2 : 1 + 0.3 * random(),
    bend: 0.25 + 0.2 * random(),
    L,
    W: 0.2 * L,
    yBack: 0,
    env: lanceBladeOutline,
    cup: 0.2,
    roll: 0.5 * (random() - 0.5),
    wave: 0.02,
    segsY: 5,
    segsX: 1,
    seed: random(),
    s0: 0.5,
    flutter: 0.2,
  });
}

/** A bird's head on a stalk: its beak is the spathe, its crest the petals. */
function addFlower(builder: PlantMeshBuilder, random: () => number) {
  const azimuth = 2 * Math.PI * random();
  const dirH = heading(azimuth);
  const foot = new Vector3(0.15 * (random() - 0.5), 0.02, 0.15 * (random() - 0.5));
  // The head ends 0.87 to 1.17 high and a little forward of the foot. `add` changes only the new
  // vector, so `foot` stays usable for the stalk.
  const head = new Vector3(0, 0.85 + 0.3 * random(), 0).add(foot).addScaledVector(dirH, 0.08);
  const phase = random();
  addStalk(builder, [foot, new Vector3().lerpVectors(foot, head, 0.5), head], {
    radius: () => 0.01,
    radial: 3,
    part: PlantPart.STRELITZIA,
    age: 0.3,
    seed: random(),
    phase,
    s0: 0,
    s1: 0.55,
  });
  // Age is left out here because each blade of the flower sets its own, as the mark of its part.
  const organ = { part: PlantPart.BIRD, phase, segsX: 1 };
  addBlade(builder, {
    ...organ,
    attach: head,
    dirH,
    pitch: 0.12,
    bend: 0.15,
    L: 0.19,
    W: 0.022,
    yBack: 0.1,
    // The width starts at about 0.4, is fullest near y = 0.42 and tapers to 0.08. Clamping at 1
    // keeps the sine from turning negative close to the tip.
    env: y => 1.05 * Math.sin(Math.PI * Math.min(1, 0.1 + 0.95 * y)) + 0.08,
    cup: 1.5,
    segsY: 4,
    age: SPATHE,
    seed: random(),
    s0: 0.55,
    flutter: 0.02,
  });
  const inner = { ...organ, attach: new Vector3(0, 0.02, 0).add(head).addScaledVector(dirH, 0.05) };
  const rest = { yBack: 0, segsY: 2, s0: 0.6, flutter: 0.05 };
  // The petals fan out by 0.35 radians: one to each side of the flower's heading and one along it.
  for (let k = 0; k < 3; k++) {
    addBlade(builder, {
      ...inner,
      ...rest,
      dirH: heading(azimuth + 0.35 * (k - 1)),
      pitch: 1 + 0.3 * (random() - 0.5),
      bend: -0.3,
      L: 0.11 + 0.03 * random(),
      W: 0.012,
      env: y => Math.sin(Math.PI * Math.min(1, 0.2 + 0.8 * y)) + 0.1,
      cup: 0.3,
      age: PETAL,
      seed: random(),
    });
  }
  addBlade(builder, {
    ...inner,
    ...rest,
    dirH,
    pitch: 0.55,
    bend: 0.1,
    L: 0.09,
    W: 0.008,
    env: () => 0.9,
    cup: 0.4,
    age: TONGUE,
    seed: random(),
  });
}
