import { lerp, smoothstep } from '../../math/numbers.ts';
import { signedPow } from '../signedPow.ts';

const { PI, abs, cos, exp, max, sin } = Math;

type Point = [x: number, y: number, z: number];

/** A closed surface over `a`, the fraction around, and `t`, the fraction from its first pole to its last. */
export type BodyProfile = (a: number, t: number) => Point;

type ProfileTable = readonly (readonly [key: number, value: number])[];

/** Along a hermit crab's shell, from the tip to the mouth. */
const hermitShellAxis: ProfileTable = [
  [0, -0.9],
  [0.15, -0.7],
  [0.35, -0.42],
  [0.55, -0.12],
  [0.72, 0.12],
  [0.86, 0.32],
  [0.95, 0.46],
  [1, 0.5],
];
const hermitShellRadius: ProfileTable = [
  [0, 0],
  [0.15, 0.2],
  [0.35, 0.42],
  [0.55, 0.62],
  [0.72, 0.72],
  [0.86, 0.66],
  [0.95, 0.44],
  [1, 0.18],
];
/** By how much the shell's axis leans forward and down, in radians. */
const HERMIT_TILT = 0.66;

/** Smooth value between the rows of a table with rising keys; its ends hold beyond them. */
export function smoothProfileAt(table: ProfileTable, t: number): number {
  const above = table.findIndex(([key]) => t <= key);
  if (above === 0) return table[0][1];
  if (above < 0) return table[table.length - 1][1];
  const [keyA, a] = table[above - 1];
  const [keyB, b] = table[above];
  return lerp(a, b, smoothstep(keyA, keyB, t));
}

/** A squarish carapace, one unit wide, domed above and a little narrower behind; `t` runs from top to bottom. */
function ghostCarapaceProfile(a: number, t: number): Point {
  const phi = 2 * PI * a;
  const theta = PI * t;
  const outline = max(sin(theta), 0) ** 0.55;
  const reach = 0.43 * signedPow(cos(phi), 0.35) * outline;
  const z = reach > 0 ? reach * (1 - 0.05 * (1 - abs(sin(phi)))) : reach;
  const x = 0.5 * signedPow(sin(phi), 0.35) * outline * (1 - 0.12 * max(0, -cos(phi)));
  const height = cos(theta) > 0 ? 0.2 * cos(theta) ** 0.6 : 0.1 * signedPow(cos(theta), 0.8);
  return [x, height + 0.02 * cos(phi) * outline, z];
}

/** A turban shell whose mouth faces forward and down. */
function hermitShellProfile(a: number, t: number): Point {
  const phi = 2 * PI * a;
  const along = smoothProfileAt(hermitShellAxis, t);
  const radius = smoothProfileAt(hermitShellRadius, t);
  const c = cos(HERMIT_TILT);
  const s = sin(HERMIT_TILT);
  return [
    radius * sin(phi),
    0.74 - along * s + radius * cos(phi) * c,
    0.05 + along * c + radius * cos(phi) * s,
  ];
}

/** A pit with a rim, and the sand thrown out of it in a fan toward +z. */
function burrowMoundProfile(a: number, t: number): Point {
  const phi = 2 * PI * a;
  const fan = 1 + 1.4 * max(0, cos(phi)) ** 2;
  const outward = (t - 0.34) / 0.66;
  const inPit = t < 0.34;
  const radius = inPit ? (0.5 * t) / 0.34 : 0.5 + outward * 1.6 * fan;
  const height = inPit
    ? -0.05 + 0.2 * (t / 0.34) ** 2
    : 0.2 * exp(-(((t - 0.4) / 0.1) ** 2)) + 0.12 * sin(PI * outward) * (fan - 0.6);
  return [radius * sin(phi), 0.9 * max(height, 0) + 0.01, radius * cos(phi)];
}

/** In the order of `CritterKind`. */
export const critterBodyProfiles: readonly BodyProfile[] = [
  ghostCarapaceProfile,
  hermitShellProfile,
  burrowMoundProfile,
];
