/*
 * Places the gear on and around the wheelhouse's roof, the mast included. Pieces on the crown take
 * their foot from roofTopY at their own x, so they follow the roof's shape, while the pedestal,
 * the floodlights and the life ring's height use fixed numbers. Besides filling parts, the builder
 * writes the radar's pivot into rig, for whatever turns there.
 */
import { CircleGeometry, PlaneGeometry, Vector3 } from 'three';
import { composeMatrix, setVertexAux } from '../../render/parts/partKit.ts';
import {
  boxPart,
  cylinderPart,
  lathePart,
  rodBetween,
  roundedBoxPart,
  torusPart,
} from '../../render/parts/partShapes.ts';
import { type BoatParts, FINISH, type RigBuilder } from '../boatParts.ts';
import { trapBuoyParts } from '../gear/trapBuoys.ts';
import type { HullLines } from '../HullLines.ts';
import { PATTERN } from '../partPatterns.ts';
import { houseWallX, roofTopY, wheelhouseDims } from '../wheelhouse.ts';
import { buildMast } from './mast.ts';

const { stainless, black, casing } = FINISH;
const QUARTER = Math.PI / 2;

const LAMP = { color: 0xfff1d6, rough: 0.2, pattern: PATTERN.glow.floodlight } as const;

/**
 * Radius and height from the back to the mouth. The last point falls back from 0.222 to 0.2 on the
 * axis, which closes the mouth with a shallow hollow.
 */
const HORN = [
  [0, 0],
  [0.018, 0],
  [0.016, 0.1],
  [0.024, 0.17],
  [0.05, 0.22],
  [0.046, 0.222],
  [0, 0.2],
] as const;

/** Everything that stands on the wheelhouse or hangs from it outside. */
export const buildRoofGear: RigBuilder = (parts, lines, rig) => {
  buildMast(parts, lines);
  addWhip(parts, 1.02, 2.4);
  addWhip(parts, -1.02, 1.2);
  const pedestal = roundedBoxPart(0.26, 0.28, 0.3, 0.03, 1);
  parts.add('fittings', pedestal, { ...casing, matrix: composeMatrix(0, 2.55, 0.8) });
  // The pedestal's top is at 2.55 + 0.14 = 2.69, so the pivot lies 0.02 above it. Change both
  // together.
  rig.radarPivot = new Vector3(0, 2.71, 0.8);
  addSearchlight(parts, 0.42, 1.05);
  addHorn(parts, -0.42, 1.05);
  addSpareBuoy(parts, 0.62, -0.72);
  for (const x of [0.55, -0.55]) addFloodlight(parts, x);
  addLifeRing(parts, lines);
};

function addWhip(parts: BoatParts, x: number, length: number) {
  const z = -0.78;
  const foot = roofTopY(x);
  const mount = roundedBoxPart(0.06, 0.07, 0.06, 0.01, 1);
  parts.add('fittings', mount, { ...stainless, matrix: composeMatrix(x, foot + 0.035, z) });
  // The whip is moved up to start at y = 0 before its vertex data is set, because the share y /
  // length must run from 0 at the foot to 1 at the tip. The ten steps in height give it vertices
  // in between.
  const whip = cylinderPart(0.005, 0.013, length, 8, 10).translate(0, length / 2, 0);
  setVertexAux(whip, ({ y }) => [0.3, 0, PATTERN.fittings.whip, Math.max(0, y / length)]);
  parts.add('fittings', whip, { color: 0xf4f4f1, matrix: composeMatrix(x, foot + 0.07, z) });
}

function addSearchlight(parts: BoatParts, x: number, z: number) {
  const y = roofTopY(x);
  parts.add('fittings', rodBetween([x, y, z], [x, y + 0.12, z], 0.03), black);
  const housing = cylinderPart(0.065, 0.06, 0.15, 16);
  // A quarter turn about x lays the cylinder's axis fore and aft. Its front is then at z + 0.075,
  // and the lens sits 0.0005 ahead of it so that the two faces don't coincide.
  parts.add('fittings', housing, { ...stainless, matrix: composeMatrix(x, y + 0.17, z, QUARTER) });
  const lens = new CircleGeometry(0.058, 16);
  parts.add('glow', lens, { ...LAMP, matrix: composeMatrix(x, y + 0.17, z + 0.0755) });
}

function addHorn(parts: BoatParts, x: number, z: number) {
  const y = roofTopY(x);
  // The turn points the mouth forward. Starting 0.12 aft puts the post under the middle of the
  // horn.
  const horn = composeMatrix(x, y + 0.07, z - 0.12, QUARTER);
  parts.add('fittings', lathePart(HORN, 16), { ...stainless, matrix: horn });
  parts.add('fittings', rodBetween([x, y, z], [x, y + 0.07, z], 0.012, 6), stainless);
}

function addSpareBuoy(parts: BoatParts, x: number, z: number) {
  const y = roofTopY(x);
  const plate = { ...stainless, matrix: composeMatrix(x, y + 0.015, z) };
  parts.add('fittings', boxPart(0.12, 0.03, 0.12), plate);
  const matrix = composeMatrix(x, y + 0.03, z);
  // One matrix for all pieces keeps the buoy together on the plate's top; written last, it
  // replaces any matrix in the options.
  for (const [geometry, options] of trapBuoyParts()) parts.add('fittings', geometry, { ...options, matrix });
}

/** Under the roof's overhang, turned down onto the working deck. */
function addFloodlight(parts: BoatParts, x: number) {
  const tilt = 0.35;
  const matrix = composeMatrix(x, 2.275, wheelhouseDims.roofZ0 + 0.14, tilt);
  parts.add('fittings', roundedBoxPart(0.13, 0.07, 0.08, 0.01, 1), { ...black, matrix });
  // The lens is placed in the housing's own space, facing down just below its underside, and then
  // carried along by the housing's matrix. So tilt turns both, aft and down.
  const lens = composeMatrix(0, -0.0355, 0, QUARTER).premultiply(matrix);
  parts.add('glow', new PlaneGeometry(0.11, 0.06), { ...LAMP, matrix: lens });
}

/** Orange with four white bands, on the outside of the port wall. */
function addLifeRing(parts: BoatParts, lines: HullLines) {
  const [y, z] = [1.72, -0.02];
  const x = houseWallX(lines, z, y) + 0.05;
  // Half a white band, 9 degrees. Each quarter has white from -9 to 9 and orange from 9 to 81,
  // where the next quarter's white begins, so the ring closes without gap or overlap.
  const white = 0.1 * QUARTER;
  for (let quarter = 0; quarter < 4; quarter++) {
    const add = (arc: number, segments: number, from: number, color: number) => {
      const band = torusPart(0.235, 0.05, 8, segments, arc).rotateZ(quarter * QUARTER + from);
      const matrix = composeMatrix(x, y, z, 0, QUARTER);
      parts.add('fittings', band, { color, rough: 0.6, matrix });
    };
    add(2 * white, 2, -white, 0xf2f0ea);
    add(QUARTER - 2 * white, 6, white, 0xf25a12);
  }
  const holder = composeMatrix(x - 0.04, 1.98, z);
  parts.add('fittings', boxPart(0.05, 0.05, 0.08), { ...stainless, matrix: holder });
}
