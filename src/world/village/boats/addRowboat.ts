/*
 * Builds a rowboat into a mesh kit: planking and trim, and for an upright boat also thwarts and,
 * unless declined, oars. The parts sample one hull description, at a fraction f of the length and
 * a girth t that runs from -1 at one gunwale through 0 at the keel to 1 at the other, so they meet
 * as long as they share the same size. They are drawn in the boat's own space, under transforms
 * that addRowboat pushes first and pops last.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../MeshKit.ts';
import { hexColor, propPalette, type Rgb } from '../propColors.ts';
import { addOar } from '../props/furniture.ts';
import { cutShape } from '../shapes/cutShape.ts';
import { gridShape } from '../shapes/gridShape.ts';
import { woodData } from '../vertexData.ts';
import { type HullSize, hullNormal, hullPoint, hullSection } from './hull.ts';

export interface RowboatOptions extends Partial<HullSize> {
  seed?: number;
  /** Paint above and below the waterline, and of gunwales and thwarts. */
  hull?: Rgb;
  bottom?: Rgb;
  trim?: Rgb;
  upsideDown?: boolean;
  /** An overturned boat can do without its inside. */
  interior?: boolean;
  oars?: boolean;
  rx?: number;
  rz?: number;
}

const primer = hexColor(0xd8d2c0);
const oceanBlue = hexColor(0x2f7f8f);
const antifouling = hexColor(0x8f3a2a);

const STATIONS = 16;
const GIRTHS = 10;
const TRANSOM = 0.02;
const STEM = 0.98;
const THWARTS = [0.3, 0.62];

/**
 * Station 0 lies at 0.02, station 8 at 0.5 and station 16 at 0.98; a grid of 16 steps has 17 rows
 * of points.
 */
const stationAt = (i: number) => TRANSOM + ((STEM - TRANSOM) * i) / STATIONS;
/**
 * Girth 0 gives -1, girth 5 the keel at 0 and girth 10 gives 1.
 */
const girthAt = (j: number) => -1 + (2 * j) / GIRTHS;

/** A clinker rowboat, its bow toward +z; it stands on its keel or, overturned, on its gunwales. */
export function addRowboat(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw = 0,
  options: RowboatOptions = {},
) {
  const { length = 4.1, beam = 1.38, depth = 0.52, upsideDown = false, rx = 0, rz = 0 } = options;
  const size = { length, beam, depth };
  kit.pushAt(x, y, z, yaw, rx, upsideDown ? rz + Math.PI : rz);
  // This shift happens in the space already turned over, where down is up: at the default depth it
  // raises the boat by 0.555, so that the gunwales and not the keel's origin come to rest at y.
  if (upsideDown) kit.pushAt(0, -(depth + 0.035), 0);
  addPlanking(kit, size, options);
  addTrim(kit, size, options);
  if (!upsideDown) addThwarts(kit, size, options);
  // Pops the extra shift; each push above needs its own pop, or whatever the caller builds next
  // would be misplaced.
  if (upsideDown) kit.pop();
  kit.pop();
}

function addPlanking(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { hull = oceanBlue, bottom = antifouling, seed = 0.5 } = options;
  const { length, beam, depth } = size;
  // The hull's surface moved inward by a distance: 0 gives the outside, 0.03 the lining.
  const skin = (inward: number) =>
    gridShape(STATIONS, GIRTHS, (i, j) => {
      const f = stationAt(i);
      const t = girthAt(j);
      const normal = hullNormal(f, t, size);
      // Thinner toward the stem, where both sides meet.
      const inset = Math.min(inward, 0.4 * hullSection(f, length, beam, depth).halfB);
      const point = hullPoint(f, t, size).addScaledVector(normal, -inset);
      // Only after the offset, which needs the outward normal, is the lining's normal turned to
      // face the inside of the boat.
      if (inward) normal.negate();
      return {
        p: point.toArray(),
        n: normal.toArray(),
        uv: [f * length, Math.abs(t) * (beam / 2 + depth) * 0.9],
      };
    });
  const strakes = woodData(seed, 0.5, 0.7, 1);
  // Cutting the shape at one height, about 0.22 at the default depth, keeps the paint's edge level
  // although the rows of the grid curve with the hull.
  const [below, above] = cutShape(skin(0), 0.42 * depth);
  kit.part('wood', below, 0, 0, 0, { tint: bottom, data: strakes });
  kit.part('wood', above, 0, 0, 0, { tint: hull, data: strakes });
  // Only an overturned boat with interior set to false goes without the lining; an upright one has
  // it whatever the option says.
  if (!options.upsideDown || options.interior !== false) {
    kit.part('wood', skin(0.03), 0, 0, 0, { tint: primer, data: woodData(seed + 0.3, 0.55, 0.6, 5) });
  }
}

function addTrim(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { hull = oceanBlue, bottom = antifouling, trim = propPalette.white, seed = 0.5 } = options;
  const stations = Array.from({ length: STATIONS + 1 }, (_, i) => stationAt(i));
  for (const side of [-1, 1]) {
    const gunwale = stations.map(f => hullPoint(f, side, size).add(new Vector3(-0.012 * side, 0.01, 0)));
    kit.tube('wood', gunwale, 0.028, { radial: 4, tint: trim, data: woodData(seed + 0.1, 0.6, 0.65) });
  }
  const keel = stations.map(f => hullPoint(f, 0, size).add(new Vector3(0, -0.015, 0)));
  kit.tube('wood', keel, 0.028, { radial: 4, tint: bottom, data: woodData(seed + 0.2, 0.6, 0.6) });
  // The planking is open at both ends, so a slab closes each; the second number is the direction
  // along z in which it faces.
  for (const [f, outward] of [
    [TRANSOM, -1],
    [STEM, 1],
  ]) {
    // The same girths as in the planking's grid, so the slab's corners fall on the points of its
    // end row.
    const outline = Array.from({ length: GIRTHS + 1 }, (_, j) => hullPoint(f, girthAt(j), size));
    kit.slab('wood', outline, 0.035, {
      uDir: new Vector3(1, 0, 0),
      up: new Vector3(0, 0, outward),
      tint: hull,
      data: woodData(seed + 0.4, 0.55, 0.7, 6),
    });
  }
  // The keel has one point more than there are steps, so this index is its last point, at the
  // stem.
  const foot = keel[STATIONS];
  // The stem post ends 0.05 above the gunwale's height at the bow.
  const head = hullPoint(STEM, 1, size).y + 0.05;
  kit.beam('wood', [0, foot.y - 0.02, foot.z + 0.02], [0, head, foot.z + 0.02], 0.05, 0.05, {
    tint: trim,
    data: woodData(seed + 0.1, 0.6, 0.65),
  });
}

function addThwarts(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { trim = propPalette.white, seed = 0.5, oars = true } = options;
  for (const f of THWARTS) {
    const { halfB, sheer, z } = hullSection(f, size.length, size.beam, size.depth);
    // A little less than the full beam at this station: with a halfB of 0.69 the thwart is about
    // 1.28 wide, against 1.38 between the gunwales.
    kit.box('wood', 0, sheer - 0.17, z, 1.85 * halfB, 0.035, 0.22, {
      grain: 0,
      tint: trim,
      data: woodData(seed + f, 0.6, 0.6),
    });
  }
  if (!oars) return;
  // The oars' heights follow the hull's depth, while their places across and along the boat are
  // fixed, whatever beam and length are.
  addOar(kit, [-0.3, 0.55 * size.depth, -1.2], [-0.35, 0.4 * size.depth, 1.35], seed + 0.1);
  addOar(kit, [0.32, 0.55 * size.depth, -1.1], [0.28, 0.45 * size.depth, 1.4], seed + 0.7);
}
