/*
 * Lofts the keel from cross-sections whose lower edge follows a curve through PROFILE, closes both
 * ends, and adds the shoe, the heel bearing and the shaft. keelBottomY gives the curve's height
 * and is exported, so a change to it can reach beyond the keel.
 */
import { Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../../math/numbers.ts';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, rodBetween } from '../../render/parts/partShapes.ts';
import type { BoatBuilder } from '../boatParts.ts';
import type { HullLines } from '../HullLines.ts';
import { orientOutward } from '../partFaces.ts';
import { fanCap, ringStrip } from '../partSurfaces.ts';

/** The keel's bottom as (z, y), from the forefoot aft. */
const PROFILE = [
  [3.74, -0.093],
  [3.3, -0.2],
  [3.0, -0.265],
  [1.5, -0.5],
  [0.0, -0.62],
  [-1.5, -0.7],
  [-3.05, -0.77],
] as const;

/**
 * FRONT and AFT repeat the first and last z of PROFILE and must change with them.
 */
const FRONT = 3.74;
const AFT = -3.05;
const SECTIONS = 32;
const DOWN = new Vector3(0, -1, 0);

/** Height of the keel's bottom: a smooth curve through its profile. */
export function keelBottomY(z: number): number {
  const last = PROFILE.length - 1;
  if (z >= PROFILE[0][0]) return PROFILE[0][1];
  if (z <= PROFILE[last][0]) return PROFILE[last][1];
  let k = 0;
  while (z < PROFILE[k + 1][0]) k++;
  // s runs from 0 at the forward point to 1 at the next one aft. For z = 0.75, k is 3 and s is
  // 0.5, which gives a height of about -0.57.
  const s = (PROFILE[k][0] - z) / (PROFILE[k][0] - PROFILE[k + 1][0]);
  // A Catmull-Rom curve needs a neighbour on either side; at the ends the clamp repeats the end
  // point.
  const [p0, p1, p2, p3] = [-1, 0, 1, 2].map(step => PROFILE[clamp(k + step, 0, last)][1]);
  const bend = (2 * p0 - 5 * p1 + 4 * p2 - p3) * s ** 2 + (3 * p1 - p0 - 3 * p2 + p3) * s ** 3;
  return (2 * p1 + (p2 - p0) * s + bend) / 2;
}

/** The keel, the shoe that carries the rudder's heel, and the propeller's shaft. */
export const buildKeel: BoatBuilder = (parts, lines) => {
  const sections = Array.from({ length: SECTIONS + 1 }, (_, k) =>
    keelSection(lines, lerp(AFT, FRONT, (k / SECTIONS) ** 0.9)),
  );
  // The strip stays open at the top, inside the hull. On the centreline x is 0 and gives no
  // direction, hence DOWN.
  const skin = ringStrip(sections);
  parts.add(
    'hull',
    orientOutward(skin, ({ x }) => new Vector3(x, 0, 0), DOWN),
  );
  parts.add('hull', fanCap(sections[0], new Vector3(0, 0, -1)));
  parts.add('hull', fanCap(sections[SECTIONS], new Vector3(0, 0, 1)));

  // The shoe continues the keel aft from -3.05 with its underside at the same -0.77; the bearing
  // stands on its top at -0.74.
  parts.add('hull', boxPart(0.075, 0.03, 0.63), { matrix: composeMatrix(0, -0.755, -3.365) });
  const heelBearing = rodBetween([0, -0.74, -3.58], [0, -0.71, -3.58], 0.03, 10);
  parts.add('fittings', heelBearing, { color: 0xb0764a, rough: 0.4, metal: 1 });
  const shaft = rodBetween([0, -0.53, -3.03], [0, -0.53, -3.27], 0.024, 10);
  parts.add('fittings', shaft, { color: 0xc9ccd0, rough: 0.25, metal: 1 });
  parts.add('hull', rodBetween([0, -0.53, -2.99], [0, -0.53, -3.08], 0.05, 12, 0.04));
};

/** From the top on the port side round the bottom; the top is buried in the hull. */
function keelSection(lines: HullLines, z: number): Vector3[] {
  const bottom = keelBottomY(z);
  // Reaches 0.06 into the hull, but stays at least 0.02 above the keel's bottom where the hull
  // would leave less.
  const top = Math.max(0.06 - lines.draftAt(z), bottom + 0.02);
  // Half widths are constant aft of z = 2.6 and shrink from there to the front.
  const slender = smoothstep(2.6, FRONT, z);
  const topWidth = lerp(0.065, 0.012, slender);
  const width = lerp(0.042, 0.008, slender);
  const port = [
    [topWidth, top],
    [lerp(topWidth, width, 0.6), lerp(top, bottom, 0.55)],
    [width, bottom + 0.035],
    [0.75 * width, bottom + 0.012],
    [0.35 * width, bottom + 0.002],
  ].map(([x, y]) => new Vector3(x, y, z));
  const starboard = port.map(({ x, y }) => new Vector3(-x, y, z)).reverse();
  return [...port, new Vector3(0, bottom, z), ...starboard];
}
