/*
 * Builds the surfaces within the hull's shell: the lining of its sides and transom, the working
 * deck with its hatch, the foredeck and the side decks. Most are grids of points over stations t,
 * which grow from the transom to the bow; the side decks are plates extruded from an outline. The
 * lining and the working deck share innerStations and innerHalfBreadth, so their edges meet point
 * for point.
 */
import { type BufferGeometry, Vector2, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, rodBetween } from '../../render/parts/partShapes.ts';
import { boatPalette } from '../boatPalette.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { foredeckHeight, houseSideX, innerHalfBreadth, sheerHeight } from '../deckShapes.ts';
import type { HullLines } from '../HullLines.ts';
import { orientWinding } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';
import { extrudeOutline, gridSurface, type PlateOptions } from '../partSurfaces.ts';
import { wheelhouseDims } from '../wheelhouse.ts';

const UP = new Vector3(0, 1, 0);
const NON_SKID = { color: boatPalette.deck, rough: 0.5, pattern: PATTERN.gelcoat.nonSkid } as const;
const LINING = { color: boatPalette.lining, rough: 0.4 } as const;
const ROWS = 40;

/** The stations of what lines the hull from the transom to the wheelhouse's front. */
function innerStations(lines: HullLines): number[] {
  // Starts one shell thickness inside the transom, as a share of the length.
  const first = lines.shell / lines.length;
  const last = lines.tAtSheerZ(lines.houseFront);
  return Array.from({ length: ROWS + 1 }, (_, k) => lerp(first, last, k / ROWS));
}

/** The inner faces of the hull around the working deck. */
export const buildBulwarkLining: BoatBuilder = (parts, lines) => {
  const stations = innerStations(lines);
  // Eight levels at every station, however high the sheer is there, so that the rows form a
  // regular grid. The lowest is deckY, where the working deck's edge lies.
  const heights = (t: number) =>
    Array.from({ length: 8 }, (_, j) => lerp(lines.deckY, lines.sheerY(t), j / 7));
  const lining = (side: number) =>
    stations.map(t =>
      heights(t).map(y => new Vector3(side * innerHalfBreadth(lines, t, y), y, lines.sheerZ(t))),
    );
  const along = ({ y, z }: Vector3) => [z, y] as const;
  // Mirroring a side reverses its winding, so one of the two must be flipped for both to face
  // inboard.
  parts.add('gelcoat', gridSurface(lining(1), { uvFn: along, flip: true }), LINING);
  parts.add('gelcoat', gridSurface(lining(-1), { uvFn: along }), LINING);

  const [aft] = stations;
  // One z for all points keeps this face flat.
  const z = lines.zAft + lines.shell;
  const across = heights(aft).map(y => {
    const x = innerHalfBreadth(lines, aft, y);
    return [new Vector3(x, y, z), new Vector3(-x, y, z)];
  });
  const transom = gridSurface(across, { uvFn: ({ x, y }) => [x, y] });
  parts.add('gelcoat', facing(transom, new Vector3(0, 0, 1)), LINING);
};

/** The working deck with its hatch, the foredeck, and the side decks beside the wheelhouse. */
export const buildDecks: BoatBuilder = (parts, lines) => {
  const flat = ({ x, z }: Vector3) => [x, z] as const;
  const row = (t: number, halfWidth: number, steps: number, heightAt: (x: number) => number) =>
    Array.from({ length: steps + 1 }, (_, j) => {
      const x = lerp(halfWidth, -halfWidth, j / steps);
      return new Vector3(x, heightAt(x), lines.sheerZ(t));
    });

  const { deckY } = lines;
  const working = innerStations(lines).map(t => row(t, innerHalfBreadth(lines, t, deckY), 8, () => deckY));
  parts.add('gelcoat', facing(gridSurface(working, { uvFn: flat }), UP), NON_SKID);

  // The floor of 0.012 is the same limit at which foredeckEnd stops; change them together.
  const halfWidth = (t: number) => Math.max(0.012, lines.sheerX(t) - lines.shell);
  const from = lines.tAtSheerZ(lines.houseFront);
  const to = foredeckEnd(lines);
  const fore = Array.from({ length: 31 }, (_, k) => {
    // The exponent crowds the rows towards the bow: the first step covers about 4.3 % of the
    // range, the last about 1.2 %.
    const t = lerp(from, to, 1 - (1 - k / 30) ** 1.3);
    return row(t, halfWidth(t), 12, x => foredeckHeight(lines, t, x));
  });
  parts.add('gelcoat', facing(gridSurface(fore, { uvFn: flat }), UP), NON_SKID);

  for (const side of [1, -1]) {
    // The plate is built twice to give it two finishes: first its top face alone with the non-skid
    // pattern, then the remaining faces in plain deck colour.
    parts.add('gelcoat', buildSideDeck(lines, side, { back: false, edges: false }), NON_SKID);
    parts.add('gelcoat', buildSideDeck(lines, side, { front: false }), { color: boatPalette.deck });
  }
  // buildHatch is a const declared further down, which works because this runs only after the
  // module has been evaluated.
  buildHatch(parts, lines);
};

function facing(surface: BufferGeometry, direction: Vector3): BufferGeometry {
  // The winding must be settled first, since the normals are computed from it.
  orientWinding(surface, direction).computeVertexNormals();
  return surface;
}

/** Where the deck becomes too narrow between the sides of the bow. */
function foredeckEnd(lines: HullLines): number {
  // Steps aft from the stem until the half width reaches 0.012. It relies on the hull being that
  // wide somewhere.
  let t = 1;
  while (lines.sheerX(t) - lines.shell < 0.012) t -= 0.0005;
  return t;
}

function buildSideDeck(lines: HullLines, side: number, faces: PlateOptions): BufferGeometry {
  const { houseBack, houseFront, shell } = lines;
  const zs = Array.from({ length: 13 }, (_, j) => lerp(houseBack, houseFront, j / 12));
  // The outline is in (z, x). The inner edge reaches under the wall's thickness and the outer one
  // 0.01 into the shell, which hides both joints. The outer edge is reversed below so that the
  // outline runs round in one loop.
  const inner = zs.map(z => new Vector2(z, houseSideX(lines, z) - wheelhouseDims.wallT));
  const outer = zs.map(z => new Vector2(z, lines.sheerX(lines.tAtSheerZ(z)) - shell + 0.01));
  return extrudeOutline(
    [...inner, ...outer.reverse()],
    [],
    (z, x, below) => new Vector3(side * x, sheerHeight(lines, z) - 0.04 * below, z),
    { finest: 0.3, ...faces },
  );
}

/** A frame flush on the working deck, and the handle to lift the lid. */
const buildHatch: BoatBuilder = (parts, { deckY }) => {
  const frame = { color: 0xd6d1c4, rough: 0.45 };
  const y = deckY + 0.008;
  for (const z of [-1.25, -1.95]) {
    parts.add('gelcoat', boxPart(0.74, 0.016, 0.03), { ...frame, matrix: composeMatrix(0, y, z) });
  }
  for (const x of [0.355, -0.355]) {
    parts.add('gelcoat', boxPart(0.03, 0.016, 0.73), { ...frame, matrix: composeMatrix(x, y, -1.6) });
  }
  // The rod's axis is 0.004 above the deck and its radius 0.006, so it is slightly sunk and stays
  // below the frame's top at 0.016.
  const handle = rodBetween([-0.05, deckY + 0.004, -1.45], [0.05, deckY + 0.004, -1.45], 0.006, 6);
  parts.add('fittings', handle, { ...FINISH.stainless, rough: 0.3 });
};
