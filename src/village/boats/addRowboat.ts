/*
 * Models a rowboat from one mathematical hull, which `hull.ts` evaluates by position along the
 * boat and around its girth. Planking, gunwales, keel, transom and stem all sample the same
 * surface, so they stay joined when length, beam or depth change. Everything is placed in the
 * boat's own frame, which is pushed on to the kit first and popped at the end. Thwarts and oars
 * are added to an upright boat alone. Different offsets to one seed vary the wood from part to
 * part.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { cutShape } from '../../render/kit/shapes/cutShape.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addOar } from '../props/furniture.ts';
import { type HullSize, hullHalfWidth, hullNormal, hullPoint, hullSection } from './hull.ts';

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

/** Frames from the transom forward, and the stem, in which the planks of both sides end. */
const STATIONS = [...Array.from({ length: 17 }, (_, i) => 0.02 + (0.96 * i) / 16), 1];
/**
 * Strips from one gunwale to the other; an even number, so that one row of points runs along the
 * keel.
 */
const GIRTHS = 10;
const THWARTS = [0.3, 0.62];
/** From the gunwale to the middle of a thwart. */
const THWART_DROP = 0.17;
/** Ends of the oars, in boat lengths from amidships. */
const OARS = [-0.29, 0.33];

/**
 * Maps 0, 5 and 10 to -1, 0 and 1: one gunwale, the keel, the other gunwale.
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
  // The half turn has left the boat's y axis pointing down, so this negative shift lifts it, by
  // 0.555 at the default depth, and brings the gunwales to the ground.
  if (upsideDown) kit.pushAt(0, -(depth + 0.035), 0);
  addPlanking(kit, size, options);
  addTrim(kit, size, options);
  if (!upsideDown) addThwarts(kit, size, options);
  // Has to mirror the condition of the second push, or the kit would keep a wrong frame for
  // whatever is built next.
  if (upsideDown) kit.pop();
  kit.pop();
}

function addPlanking(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { hull = oceanBlue, bottom = antifouling, seed = 0.5 } = options;
  const { length, beam, depth } = size;
  // With 0 this gives the outer skin. With a thickness it gives the inner one, moved inward along
  // the normals, which are then reversed to face the inside.
  const skin = (inward: number) =>
    gridShape(STATIONS.length - 1, GIRTHS, (i, j) => {
      const f = STATIONS[i];
      const t = girthAt(j);
      // At the stem the sides run together, so its points borrow the normal of the station before,
      // which lies at 0.98.
      const normal = hullNormal(Math.min(f, 0.98), t, size);
      // Thinner toward the stem, where both sides meet.
      const inset = Math.min(inward, 0.4 * hullSection(f, length, beam, depth).halfB);
      const point = hullPoint(f, t, size).addScaledVector(normal, -inset);
      if (inward) normal.negate();
      return {
        p: point.toArray(),
        n: normal.toArray(),
        uv: [f * length, Math.abs(t) * (beam / 2 + depth) * 0.9],
      };
    });
  const strakes = woodData(seed, 0.5, 0.7, WOOD.lap);
  // The paint changes at 42 % of the depth, about 0.22 m up by default. The mesh itself is cut
  // there, so the line doesn't depend on the grid.
  const [below, above] = cutShape(skin(0), 0.42 * depth);
  kit.part('wood', below, 0, 0, 0, { tint: bottom, data: strakes });
  kit.part('wood', above, 0, 0, 0, { tint: hull, data: strakes });
  // `interior` counts for an overturned boat alone; an upright one gets its inside regardless.
  if (!options.upsideDown || options.interior !== false) {
    kit.part('wood', skin(0.03), 0, 0, 0, {
      tint: primer,
      data: woodData(seed + 0.3, 0.55, 0.6, WOOD.planks),
    });
  }
}

function addTrim(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { hull = oceanBlue, bottom = antifouling, trim = propPalette.white, seed = 0.5 } = options;
  for (const side of [-1, 1]) {
    const gunwale = STATIONS.map(f => {
      const { x, y, z } = hullPoint(f, side, size);
      // Drawn 12 mm inward, but not past the centre line, so that the two rails meet at the stem
      // instead of crossing.
      return new Vector3(side * Math.max(0, Math.abs(x) - 0.012), y + 0.01, z);
    });
    kit.tube('wood', gunwale, 0.028, { radial: 4, tint: trim, data: woodData(seed + 0.1, 0.6, 0.65) });
  }
  const keel = STATIONS.map(f => hullPoint(f, 0, size).add(new Vector3(0, -0.015, 0)));
  kit.tube('wood', keel, 0.028, { radial: 4, tint: bottom, data: woodData(seed + 0.2, 0.6, 0.6) });
  // Uses the same points as the first station of the planking, so the board closes the stern along
  // the skin's edge.
  const transom = Array.from({ length: GIRTHS + 1 }, (_, j) => hullPoint(STATIONS[0], girthAt(j), size));
  kit.slab('wood', transom, 0.035, {
    uDir: new Vector3(1, 0, 0),
    up: new Vector3(0, 0, -1),
    tint: hull,
    data: woodData(seed + 0.4, 0.55, 0.7, WOOD.boards),
  });
  const foot = hullPoint(1, 0, size);
  const head = hullPoint(1, 1, size);
  kit.beam('wood', [0, foot.y - 0.04, foot.z], [0, head.y + 0.05, head.z + 0.02], 0.05, 0.06, {
    tint: trim,
    data: woodData(seed + 0.1, 0.6, 0.65),
  });
}

function addThwarts(kit: MeshKit, size: HullSize, options: RowboatOptions) {
  const { trim = propPalette.white, seed = 0.5, oars = true } = options;
  for (const f of THWARTS) {
    const { sheer, z } = hullSection(f, size.length, size.beam, size.depth);
    // Measured down from the gunwale at this station, so a thwart follows the boat's sheer.
    const height = sheer - THWART_DROP;
    // Its corners have to end inside the planks, where the boat is narrower already.
    const corners = [-0.11, 0.11].map(dz => hullHalfWidth(f + dz / size.length, height - 0.02, size));
    kit.box('wood', 0, height, z, 2 * Math.min(...corners) - 0.02, 0.035, 0.22, {
      grain: 0,
      tint: trim,
      data: woodData(seed + f, 0.6, 0.6),
    });
  }
  if (!oars) return;
  // Resting on both thwarts, the blades together in the bow.
  const rests = THWARTS.map(f => {
    const { sheer, z } = hullSection(f, size.length, size.beam, size.depth);
    // The thwart's top lies 0.0175 above its middle; the rest of the 0.041 makes room for the
    // oar's shaft.
    return { z, y: sheer - THWART_DROP + 0.041 };
  });
  // The oar lies on the line through both rests, which is carried on to the grip behind and the
  // blade in front.
  const slope = (rests[1].y - rests[0].y) / (rests[1].z - rests[0].z);
  for (const side of [-1, 1]) {
    const [grip, tip] = OARS.map((along, end): Point => {
      const z = along * size.length;
      // The grips lie 0.3 m from the centre line and the tips 0.12 m. At a length of 4.1 an oar
      // runs from z = -1.189 to 1.353.
      return [(end ? 0.12 : 0.3) * side, rests[0].y + slope * (z - rests[0].z), z];
    });
    addOar(kit, grip, tip, seed + (side < 0 ? 0.1 : 0.7));
  }
}
