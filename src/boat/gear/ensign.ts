/*
 * Builds the light and the flag at the stern, both set out from the rail's height at t = 0. The
 * cloth is a flat grid that carries in its vertices how far each lies from the staff, and the
 * staff's place goes into `rig.flagPivot` for posing it.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { composeMatrix, setVertexAux } from '../../render/parts/partKit.ts';
import { cylinderPart, rodBetween, spherePart } from '../../render/parts/partShapes.ts';
import { type BoatParts, FINISH, type RigBuilder } from '../boatParts.ts';
import { flipFaces } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';
import { gridSurface } from '../partSurfaces.ts';

/** From the staff to the fly, and its height (m). */
export const ensignSize = { width: 0.5, height: 0.33 } as const;

const COLUMNS = 12;
const ROWS = 6;
const { stainless, black, brass } = FINISH;

/** The stern light on the transom, and the ensign on its staff at the starboard quarter. */
export const buildEnsign: RigBuilder = (parts, lines, rig) => {
  const rail = lines.sheerY(0) + 0.045;
  addSternLight(parts, rail, lines.zAft + 0.03);

  // Starboard is negative x, so this stands 8 cm inboard of the sheer.
  const x = 0.08 - lines.sheerX(0.02);
  const z = lines.zAft + 0.14;
  const staff = rodBetween([x, rail - 0.02, z], [x, rail + 1, z], 0.014, 8, 0.01);
  parts.add('fittings', staff, { color: 0xf1efe8, rough: 0.3, anim: 0.012 });
  const top = composeMatrix(x, rail + 1.015, z);
  parts.add('fittings', spherePart(0.02, 8, 6), { ...brass, matrix: top });
  const socket = cylinderPart(0.022, 0.026, 0.06, 10);
  parts.add('fittings', socket, { ...stainless, matrix: composeMatrix(x, rail + 0.01, z) });

  // The cloth is built upward from here: its top comes to rail + 0.97, 3 cm below the end of the
  // staff.
  const hoist = new Vector3(x, rail + 0.97 - ensignSize.height, z);
  parts.add('fittings', buildCloth(hoist));
  // The second side is a geometry of its own, so turning its faces cannot disturb the first.
  parts.add('fittings', flipFaces(buildCloth(hoist)));
  rig.flagPivot = new Vector3(x, 0, z);
};

function addSternLight(parts: BoatParts, rail: number, z: number) {
  // Heights count from the rail and the pieces stack: the base fills 0 to 0.03, the lamp 0.03 to
  // 0.08 and the cap 0.08 to 0.092.
  const at = (y: number) => ({ matrix: composeMatrix(0, rail + y, z) });
  parts.add('fittings', cylinderPart(0.03, 0.035, 0.03, 12), { ...black, ...at(0.015) });
  parts.add('glow', cylinderPart(0.025, 0.025, 0.05, 12), { color: 0xfff3dc, rough: 0.2, ...at(0.055) });
  parts.add('fittings', cylinderPart(0.03, 0.028, 0.012, 12), { ...black, ...at(0.086) });
}

/** One side of the cloth, hanging aft from the lower end of its hoist; the wind poses it later. */
function buildCloth({ x, y, z }: Vector3): BufferGeometry {
  const columns = Array.from({ length: COLUMNS + 1 }, (_, k) =>
    Array.from(
      { length: ROWS + 1 },
      (_, j) => new Vector3(x, y + (j / ROWS) * ensignSize.height, z - (k / COLUMNS) * ensignSize.width),
    ),
  );
  const cloth = gridSurface(columns, { uvFn: (_point, k, j) => [k / COLUMNS, j / ROWS] });
  // The last value is the share of the way from staff to fly. It relies on vertices stored column
  // by column, seven to a column: vertex 20 is in column 2 and gets 2 / 12.
  return setVertexAux(cloth, (_point, i) => [
    0.7,
    0,
    PATTERN.fittings.ensign,
    Math.floor(i / (ROWS + 1)) / COLUMNS,
  ]);
}
