/*
 * Grows a clump of four banana stems, two grown and two young shoots, from one stream of random
 * numbers. Each stem gets its curved stalk first; the stalk's end point and its share of the
 * length are then handed to the leaves, live ones before withered ones. Since a draw depends on
 * those before it, reordering stems, leaves or even the properties of an options object gives a
 * different plant.
 */
import { Vector3 } from 'three';
import { clamp } from '../../math/numbers.ts';
import { addFrond } from './addFrond.ts';
import { type PlantMeshBuilder, PlantPart } from './PlantMeshBuilder.ts';
import { GOLDEN_ANGLE, heading, plantSpecies } from './plantSpecies.ts';
import { addStalk } from './tubes.ts';

interface Pseudostem {
  height: number;
  radius: number;
  leaves: number;
  deadLeaves: number;
  /** From the clump's centre. */
  distance: number;
  /** A young shoot with narrow, upright leaves. */
  sucker?: boolean;
}

/** Where a pseudostem ends and its leaves begin. */
interface Crown extends Pseudostem {
  top: Vector3;
  /** Share of the plant's length that the stem takes. */
  stemShare: number;
}

export const buildBanana = plantSpecies({ seed: 9, radius: 4, centre: [0, 1.5, 0] }, (builder, random) => {
  const stems: Pseudostem[] = [
    { height: 2.1 + 0.5 * random(), radius: 0.12, leaves: 8, deadLeaves: 3, distance: 0 },
    { height: 1.3 + 0.4 * random(), radius: 0.085, leaves: 6, deadLeaves: 1, distance: 0.32 },
    { height: 0.55 + 0.25 * random(), radius: 0.05, leaves: 3, deadLeaves: 0, distance: 0.3, sucker: true },
    { height: 0.35 + 0.2 * random(), radius: 0.04, leaves: 3, deadLeaves: 0, distance: 0.28, sucker: true },
  ];
  let azimuth = 2 * Math.PI * random();
  for (const stem of stems) {
    // Steps of 2.1 to 2.9 radians, about 120 to 166 degrees, keep successive stems well apart
    // round the clump.
    azimuth += 2.1 + 0.8 * random();
    addPseudostem(builder, random, stem, azimuth);
  }
});

function addPseudostem(builder: PlantMeshBuilder, random: () => number, stem: Pseudostem, azimuth: number) {
  const { height, radius, distance, sucker, leaves, deadLeaves } = stem;
  const foot = heading(azimuth).multiplyScalar(distance);
  // Outer stems lean away from the centre. The middle one has no outward side, so it draws a
  // direction, which takes one extra number from the stream.
  const lean = heading(distance > 0 ? azimuth : 2 * Math.PI * random());
  lean.multiplyScalar((distance > 0 ? 0.1 : 0.04) + 0.05 * random());
  // The lean grows with n², so the stem leaves the ground upright and curves over towards its top.
  const path = [0, 1 / 3, 2 / 3, 1].map(n =>
    new Vector3(0, height * n, 0).add(foot).addScaledVector(lean, height * n * n),
  );
  // Taller stems take a larger share up to a cap: 0.35 at height 1, 0.55 from about 2.33 upwards.
  const stemShare = Math.min(0.55, 0.2 + 0.15 * height);
  addStalk(builder, path, {
    radius: f => radius * (1 - 0.35 * f) * (1 + 0.25 * Math.exp(-7 * f)),
    radial: sucker ? 4 : 6,
    part: PlantPart.BANANA,
    age: 0,
    seed: random(),
    phase: random(),
    s0: 0,
    s1: stemShare,
  });
  const crown = { ...stem, top: path[3], stemShare };
  for (let k = 0; k < leaves + deadLeaves; k++) {
    if (k < leaves) addLiveLeaf(builder, random, crown, k);
    else addDeadLeaf(builder, random, crown, k);
  }
}

function addLiveLeaf(builder: PlantMeshBuilder, random: () => number, crown: Crown, k: number) {
  const { height, leaves, sucker, stemShare } = crown;
  // 0 for the topmost leaf, 1 for the lowest, which starts 0.2 of the height further down and
  // stands flatter.
  const rank = k / Math.max(1, leaves - 1);
  const azimuth = GOLDEN_ANGLE * k + 0.6 * random();
  const scale = sucker ? 0.35 + 0.15 * random() : height / 2.4;
  const length = (1.9 + 0.8 * random()) * scale;
  const width = sucker ? 0.14 : (0.3 + 0.08 * random()) * Math.max(0.6, scale);
  addFrond(builder, {
    origin: leafOrigin(crown, azimuth, 0.2 * rank),
    azimuth,
    length,
    elevation: (sucker ? 1.25 : 1.2 - 0.85 * rank) + 0.25 * (random() - 0.5),
    bend: sucker ? 0.5 : 1 + 1.3 * rank + 0.4 * random(),
    bendPow: 1.6,
    twist: 0.5 * (random() - 0.5),
    roll: 0.8 * (random() - 0.5),
    age: 0.45 * rank + 0.15 * random(),
    seed: random(),
    phase: random(),
    segs: sucker ? 3 : 5,
    cross: 1,
    leafLen: s => width * outline(s),
    leafAngle: () => 1.45,
    droop: s => 0.2 + 0.45 * s + 0.2 * rank,
    curl: 0.15,
    part: PlantPart.BANANA,
    minWidth: 0.03,
    flutter: 0.8,
    sBase: stemShare,
  });
}

/** A withered leaf that hangs along the stem. */
function addDeadLeaf(builder: PlantMeshBuilder, random: () => number, crown: Crown, k: number) {
  // There is no sucker case here because suckers are listed with no dead leaves.
  const scale = crown.height / 2.4;
  const azimuth = GOLDEN_ANGLE * k + 0.6 * random();
  const length = (1.9 + 0.8 * random()) * scale * 0.85;
  const width = (0.3 + 0.08 * random()) * Math.max(0.6, scale);
  addFrond(builder, {
    origin: leafOrigin(crown, azimuth, 0.15 + 0.35 * random()),
    azimuth,
    length,
    elevation: -0.9 - 0.5 * random(),
    bend: 0.35,
    bendPow: 1.6,
    twist: 0.5 * (random() - 0.5),
    roll: 0.8 * (random() - 0.5),
    age: 0.92 + 0.06 * random(),
    seed: random(),
    phase: random(),
    segs: 3,
    cross: 1,
    leafLen: s => 0.6 * width * outline(s),
    leafAngle: () => 1.45,
    droop: () => 0.9,
    curl: 0.5,
    part: PlantPart.BANANA,
    minWidth: 0.03,
    flutter: 0.3,
    sBase: crown.stemShare,
  });
}

/**
 * At the top the stalk has narrowed to about 0.65 of radius, so half a radius out is still inside
 * it.
 */
function leafOrigin({ top, radius, height }: Crown, azimuth: number, drop: number): Vector3 {
  return new Vector3(0, -drop * height, 0).add(top).addScaledVector(heading(azimuth), 0.5 * radius);
}

function outline(s: number): number {
  // The first tenth is bare stalk, and the widest point is at s = 0.55. The root fattens the
  // curve: s = 0.325 gives sin(π/4) = 0.71, then 0.84. A negative sine would turn into NaN here.
  return Math.max(0, Math.sin(Math.PI * clamp((s - 0.1) / 0.9, 0, 1))) ** 0.5;
}
