/*
 * Builds a full palm, a plainer one with fewer faces, and a seedling. The two large ones share
 * seed, sphere, trunk profile and number of fronds, and differ in rows, sides and frond segments.
 * Their trunk rises to PALM_TRUNK_HEIGHT, whereas nuts and fronds are placed round the origin, in
 * coordinates of the crown.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { addFrond } from './addFrond.ts';
import { PlantPart } from './PlantMeshBuilder.ts';
import { addPalmFronds, palmFrondLayout } from './palmFronds.ts';
import { GOLDEN_ANGLE, plantSpecies } from './plantSpecies.ts';
import { addBlob, addLathe } from './tubes.ts';

/** Height that the trunk's profile was drawn at; instances stretch it to their own. */
export const PALM_TRUNK_HEIGHT = 10;

/**
 * Shares of the trunk height, closest together at the flared foot and the swollen head, where the
 * radius changes fastest. The first lies below the ground.
 */
const TRUNK_ROWS = [
  -0.03, 0, 0.015, 0.04, 0.08, 0.14, 0.22, 0.32, 0.43, 0.54, 0.65, 0.76, 0.86, 0.94, 0.975, 0.992, 1.005,
];

const PALM = { seed: 11, radius: 16, centre: [0, 6, 0] } as const;
const FRONDS = 18;

/** A flared foot, a slow taper with a faint wave, and the swollen shaft below the crown. */
export function palmTrunkRadius(h: number): number {
  // Below the ground y is negative; the max in the next line keeps the flare from growing on
  // there. The radius is 0.39 at h = 0, about 0.16 at 0.94 and 0.21 at 1.
  const y = PALM_TRUNK_HEIGHT * h;
  const stem = 0.155 + 0.045 * (1 - h) + 0.19 * Math.exp(-Math.max(y, 0) / 0.42);
  const wavy = stem * (1 + 0.05 * Math.sin(1.7 * y) * (1 - h));
  return wavy + 0.07 * smoothstep(0.955, 0.99, h) - 0.1 * smoothstep(0.995, 1.02, h);
}

/** Lumps of roots round the foot. */
export function palmTrunkLumps(h: number, angle: number): number {
  const fade = Math.exp(-Math.max(PALM_TRUNK_HEIGHT * h, 0) / 0.3);
  // Whole multiples of the angle make the ring close without a step. The first term only adds, as
  // five ridges; the second also cuts in, by up to 0.08.
  return fade * (0.16 * Math.max(0, Math.sin(5 * angle + 0.7)) + 0.08 * Math.sin(11 * angle + 2.1));
}

export const buildPalm = plantSpecies(PALM, (builder, random) => {
  addLathe(builder, {
    radial: 10,
    rows: TRUNK_ROWS,
    radius: palmTrunkRadius,
    Hgeo: PALM_TRUNK_HEIGHT,
    mat: [PlantPart.STEM, 0, 0, 0],
    lumps: palmTrunkLumps,
  });
  // Five numbers are drawn per nut before the fronds are laid out, so another count of nuts
  // changes the crown too.
  for (let i = 0; i < 6; i++) {
    const angle = GOLDEN_ANGLE * i + 0.5 * random();
    const distance = 0.2 + 0.1 * random();
    const height = -0.3 - 0.35 * random();
    const size = 0.12 + 0.035 * random();
    const centre = new Vector3(distance * Math.cos(angle), height, distance * Math.sin(angle));
    const scale = new Vector3(size, 1.12 * size, size);
    addBlob(builder, centre, scale, [PlantPart.COCONUT, random(), 0, i / 6], [1, 0, 0, 0]);
  }
  addPalmFronds(builder, palmFrondLayout(random, FRONDS), { segs: 8, cross: 2 });
});

export const buildPalmFar = plantSpecies(PALM, (builder, random) => {
  addLathe(builder, {
    radial: 5,
    rows: [-0.03, 0.03, 0.2, 0.6, 1],
    radius: palmTrunkRadius,
    Hgeo: PALM_TRUNK_HEIGHT,
    mat: [PlantPart.STEM, 0, 0, 0],
    cap: false,
  });
  addPalmFronds(builder, palmFrondLayout(random, FRONDS), { segs: 4, cross: 1, leafScale: 0.92 });
});

/** A seedling that has no trunk yet. */
export const buildYoungPalm = plantSpecies({ seed: 5, radius: 4, centre: [0, 1, 0] }, (builder, random) => {
  addLathe(builder, {
    radial: 5,
    rows: [-0.2, 0.3, 1],
    radius: h => 0.16 - 0.07 * h,
    Hgeo: 0.6,
    mat: [PlantPart.STEM, 0.35, 0, 0],
    cap: false,
  });
  for (let i = 0; i < 8; i++) {
    // 0 for the innermost, steepest frond and 1 for the outermost, which is longer, flatter and
    // older.
    const r = i / 7;
    const azimuth = GOLDEN_ANGLE * i + 0.4 * random();
    const length = (1.7 + 0.9 * r) * (0.85 + 0.3 * random());
    addFrond(builder, {
      origin: new Vector3(0, 0.1 - 0.15 * r, 0),
      azimuth,
      length,
      elevation: 1.35 - 0.8 * r + 0.2 * (random() - 0.5),
      twist: 0.3 * (random() - 0.5),
      seed: random(),
      phase: random(),
      bend: 0.6 + 0.7 * r,
      segs: 5,
      cross: 1,
      // Full length holds from s = 0.25 to 0.3, then falls to 0.4 of it at the tip: 0.42 to 0.168
      // for a frond of length 2.
      leafLen: s => 0.21 * length * smoothstep(0.04, 0.25, s) * (1 - 0.6 * smoothstep(0.3, 1, s)),
      leafAngle: s => 1 - 0.4 * s,
      droop: s => 0.25 + 0.4 * r + 0.2 * s,
      curl: 0.15,
      part: PlantPart.FROND,
      age: 0.4 * r,
      minWidth: 0.03,
    });
  }
});
