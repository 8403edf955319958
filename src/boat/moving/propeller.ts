import { type BufferGeometry, Vector3 } from 'three';
import { clamp, lerp } from '../../math/numbers.ts';
import { mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { lathePart } from '../../render/parts/partShapes.ts';
import { FINISH } from '../boatParts.ts';
import { orientWinding } from '../partFaces.ts';
import { gridSurface } from '../partSurfaces.ts';

export const propellerSpec = {
  position: [0, -0.53, -3.3],
  radius: 0.21,
  blades: 4,
  /** Metres that she would screw herself forward in a turn. */
  pitch: 0.42,
} as const;

const HUB = [
  [0, -0.09],
  [0.015, -0.085],
  [0.03, -0.068],
  [0.043, -0.04],
  [0.048, 0],
  [0.047, 0.04],
  [0.042, 0.06],
  [0, 0.06],
] as const;

/** Steps along a blade and across it. */
const STEPS = 8;
const ROOT = 0.042;

/** The propeller about its hub; it turns about z. */
export function buildPropeller(): BufferGeometry {
  const { blades } = propellerSpec;
  const parts = [lathePart(HUB, 18).rotateX(Math.PI / 2)];
  for (let blade = 0; blade < blades; blade++) parts.push(...buildBlade((blade * 2 * Math.PI) / blades));
  return mergeParts(parts.map(part => preparePart(part, FINISH.bronze)));
}

/** Both faces of a blade: a twisted sheet that is thickest at its root and sharp at its edges. */
function buildBlade(angle: number): BufferGeometry[] {
  const grid = Array.from({ length: STEPS + 1 }, (_, i) =>
    Array.from({ length: STEPS + 1 }, (_, j) => bladePoint(angle, i / STEPS, (2 * j) / STEPS - 1)),
  );
  const at = (i: number, j: number) => grid[clamp(i, 0, STEPS)][clamp(j, 0, STEPS)];
  const offset = (sign: number) =>
    grid.map((row, i) =>
      row.map((point, j) => {
        const outward = at(i + 1, j)
          .clone()
          .sub(at(i - 1, j));
        const normal = outward
          .cross(
            at(i, j + 1)
              .clone()
              .sub(at(i, j - 1)),
          )
          .normalize();
        return point.clone().addScaledVector(normal, (sign * thickness(i / STEPS, (2 * j) / STEPS - 1)) / 2);
      }),
    );
  const [face, back] = [offset(1), offset(-1)];
  const middle = STEPS / 2;
  const through = face[middle][middle].clone().sub(back[middle][middle]);
  const sheets = [
    orientWinding(gridSurface(face), through),
    orientWinding(gridSurface(back, { flip: true }), through.clone().negate()),
  ];
  for (const sheet of sheets) sheet.computeVertexNormals();
  return sheets;
}

/** A point of the blade's middle, `out` from root to tip and `across` from −1 to 1. */
function bladePoint(angle: number, out: number, across: number): Vector3 {
  const radius = lerp(ROOT, propellerSpec.radius, out);
  const outline = Math.sqrt(Math.max(0, 1 - out ** 2.4));
  const chord = 0.15 * outline * (0.62 + 0.38 * Math.sin(Math.PI * Math.min(1, 1.4 * out))) + 0.002;
  const pitch = Math.atan2(propellerSpec.pitch, 2 * Math.PI * radius);
  const along = (across * chord) / 2;
  const turn = angle - 0.32 * out ** 2 + (along * Math.cos(pitch)) / radius;
  return new Vector3(radius * Math.cos(turn), radius * Math.sin(turn), along * Math.sin(pitch));
}

function thickness(out: number, across: number): number {
  return 0.013 * (1 - 0.8 * out) * Math.sqrt(Math.max(0, 1 - across ** 2)) * (1 - out ** 8);
}
