import { Vector3 } from 'three';
import { clamp, lerp } from '../../math/numbers.ts';
import { setVertexAux } from '../../render/parts/partKit.ts';
import { type Place, rodBetween } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import type { HullLines } from '../HullLines.ts';
import { orientOutward } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';
import { fanCap, ringStrip } from '../partSurfaces.ts';
import { houseWallX, roofEdgeX, roofTopY, wheelhouseDims, windshieldZ } from '../wheelhouse.ts';

const { wallT, roofUnderY, roofZ0, roofZ1 } = wheelhouseDims;

const { plain, nonSkid, headliner } = PATTERN.gelcoat;

/** The crowned roof, which hangs over the open back, with its grab rails. */
export const buildRoof: BoatBuilder = (parts, lines) => {
  // Inside is what the walls and the windshield enclose under the roof.
  const back = lines.houseBack;
  const front = windshieldZ(lines, roofUnderY);
  const innerX = (z: number) => houseWallX(lines, clamp(z, back, front), roofUnderY) - wallT;
  const sections = sectionPlaces([back, front]).map(z => roofSection(lines, z, innerX(z)));
  const skin = ringStrip(sections, { closed: true, uvFn: ({ x, z }) => [x, z] });
  orientOutward(skin, ({ x, y }) => new Vector3(x, y - 2.345, 0));
  setVertexAux(skin, ({ x, y, z }) => {
    const inside = z > back && z < front && Math.abs(x) < innerX(z);
    return [0.35, 0, y > 2.34 ? nonSkid : inside && y < roofUnderY + 0.001 ? headliner : plain, 0];
  });
  parts.add('gelcoat', skin, FINISH.gelcoat);
  parts.add('gelcoat', fanCap(sections[0], new Vector3(0, 0, -1)), FINISH.gelcoat);
  parts.add('gelcoat', fanCap(sections[sections.length - 1], new Vector3(0, 0, 1)), FINISH.gelcoat);

  const addRail = (from: Place, to: Place, radius: number) =>
    parts.add('fittings', rodBetween(from, to, radius), { ...FINISH.stainless, anim: radius });
  const foot = roofTopY(1.1) - 0.01;
  const rail = roofTopY(1.1) + 0.07;
  for (const x of [1.1, -1.1]) {
    addRail([x, rail, -0.7], [x, rail, 0.95], 0.013);
    for (const z of [-0.7, -0.12, 0.45, 0.95]) {
      addRail([x, foot, z], [x, rail, z], 0.011);
    }
  }
};

/** Closer together at the rounded ends, and in pairs where the surface changes. */
function sectionPlaces(borders: readonly number[]): number[] {
  const even = Array.from({ length: 23 }, (_, k) => {
    const u = k / 22;
    return lerp(roofZ0, roofZ1, lerp(u, 0.5 - 0.5 * Math.cos(Math.PI * u), 0.6));
  });
  const corners = [0.005, 0.02].flatMap(step => [roofZ0 + step, roofZ1 - step]);
  const pairs = borders.flatMap(z => [z - 0.012, z + 0.012]);
  return [...even, ...corners, ...pairs].sort((a, b) => a - b);
}

/** A closed ring from the middle of the underside over the port edge and the crown to starboard. */
function roofSection(lines: HullLines, z: number, innerX: number): Vector3[] {
  const edge = roofEdgeX(lines, z);
  // At the rounded corners the edge comes inside of the walls.
  const under = (x: number, fromEdge = 0.03) => [Math.min(x, edge - fromEdge), roofUnderY] as const;
  const top = (x: number) => [x, roofTopY(x)] as const;
  const port = [
    under(0),
    under(innerX / 2),
    under(innerX - 0.01, 0.034),
    under(innerX + 0.01, 0.032),
    under(edge),
    [edge - 0.008, 2.318],
    [edge, 2.335],
    [edge - 0.004, roofTopY(edge) - 0.012],
    top(edge - 0.02),
    top(0.75 * edge),
    top(0.5 * edge),
    top(0.25 * edge),
    top(0),
  ] as const;
  const starboard = port.slice(1, -1).map(([x, y]) => [-x, y] as const);
  return [...port, ...starboard.reverse()].map(([x, y]) => new Vector3(x, y, z));
}
