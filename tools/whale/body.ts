import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { curve } from './curve.ts';
import type { Point, Ring, Surface } from './Surface.ts';

export const SNOUT_Z = 5.8;
export const TAIL_Z = -8.3375;
const LENGTH = SNOUT_Z - TAIL_Z;

/** Height of the back and of the belly, and half the width, from the snout to the tail. */
const SECTIONS = [
  [5.8, 0.44, 0.44, 0],
  [5.7, 0.57, 0.24, 0.2],
  [5.5, 0.635, 0.07, 0.36],
  [5.1, 0.72, -0.19, 0.56],
  [4.5, 0.83, -0.54, 0.79],
  [3.8, 0.95, -0.88, 0.98],
  [3.35, 1.04, -1.07, 1.08],
  [2.9, 1.12, -1.24, 1.17],
  [2.3, 1.16, -1.47, 1.29],
  [1.6, 1.2, -1.58, 1.39],
  [0.8, 1.24, -1.61, 1.43],
  [0, 1.25, -1.57, 1.41],
  [-1, 1.22, -1.43, 1.31],
  [-2, 1.14, -1.24, 1.14],
  [-3, 1.01, -1.07, 0.94],
  [-4, 0.78, -0.92, 0.73],
  [-5, 0.5, -0.79, 0.52],
  [-6, 0.24, -0.68, 0.34],
  [-7, 0.02, -0.6, 0.21],
  [-7.6, -0.13, -0.56, 0.15],
  [-8, -0.25, -0.49, 0.1],
  [TAIL_Z, -0.375, -0.375, 0],
] as const;

/** The way back from the snout is counted by its root, which rounds the snout. */
const reach = (z: number) => Math.sqrt(Math.max(0, SNOUT_Z - z));
const line = (column: 1 | 2 | 3) => curve(SECTIONS.map(section => [reach(section[0]), section[column]]));
const backAt = line(1);
const bellyAt = line(2);
const halfWidthAt = line(3);

/** Height of the mouth line: it arches over the lower lip, and dives at its corner before the eye. */
const lipAt = curve([
  [1, -0.34],
  [2.2, -0.33],
  [2.55, -0.27],
  [2.8, -0.13],
  [3.1, 0.06],
  [3.5, 0.24],
  [4, 0.36],
  [4.6, 0.44],
  [5.2, 0.47],
  [5.6, 0.455],
  [5.8, 0.44],
]);

/** The share of the way from back to belly at which the mouth line runs. */
export const MOUTH = 0.4;
/** Where the mouth ends, in front of the eye. */
export const MOUTH_CORNER = 2.72;

/** The head has finer texels than the tail. */
const HEAD_STEP = 0.62;

export function bodyZ(along: number): number {
  return SNOUT_Z - LENGTH * (HEAD_STEP * along + (1 - HEAD_STEP) * along * along);
}

/** The share of her length at which a station lies. */
export function alongBody(z: number): number {
  const rest = (SNOUT_Z - z) / LENGTH;
  const bend = 1 - HEAD_STEP;
  return (Math.sqrt(HEAD_STEP * HEAD_STEP + 4 * bend * rest) - HEAD_STEP) / (2 * bend);
}

/** The height of the line on which she bends. */
export function centreLine(z: number): number {
  return (backAt(reach(z)) + bellyAt(reach(z))) / 2;
}

/** From −1 to 1 around the back, which is 0; her left is positive. */
export function bodySide(around: number): number {
  return 2 * around - 1;
}

/** Her trunk from snout to tail, with the seam along the belly. */
export const body: Surface = { ring: along => section(bodyZ(along)) };

function section(z: number): Ring {
  const back = backAt(reach(z));
  const belly = bellyAt(reach(z));
  const halfWidth = halfWidthAt(reach(z));
  const head = smoothstep(1.9, 3.4, z);
  const tail = smoothstep(-3.4, -6.5, z);
  const lip = clamp(lipAt(z), lerp(belly, back, 0.2), lerp(belly, back, 0.88));
  // The widest place lies at the lip in front, and below the middle further back.
  const widest = lerp(lerp(belly, back, 0.46), lip - 0.1 * (lip - belly), head);
  const mouthAngle = lerp(
    MOUTH * Math.PI,
    Math.acos(clamp((lip - widest) / Math.max(1e-6, back - widest), -0.6, 0.9)),
    smoothstep(-1.8, 3.3, z),
  );
  // Above the mouth the head is flat and narrow, a lid on the broad bowl of the jaw.
  const narrow = 0.17 * head * smoothstep(2.6, 4.2, z) * smoothstep(5.8, 5.3, z);
  const spine = 0.05 * smoothstep(5.7, 4.9, z) * smoothstep(2.6, 3.1, z);
  const guard = 0.075 * Math.exp(-(((z - 3.22) / 0.2) ** 2));
  const hump = 0.1 * Math.exp(-(((z + 3) / 0.9) ** 2));
  const knuckles =
    0.03 * Math.max(0, Math.sin(8.5 * (z + 3.4))) * smoothstep(-4, -4.6, z) * smoothstep(-7.3, -6.4, z);

  return around => {
    const side = bodySide(around);
    const down = Math.abs(side);
    const angle =
      down < MOUTH
        ? (down / MOUTH) * mouthAngle
        : mouthAngle + ((down - MOUTH) / (1 - MOUTH)) * (Math.PI - mouthAngle);
    const [sin, cos] = [Math.max(0, Math.sin(angle)), Math.cos(angle)];
    let x = halfWidth * sin ** lerp(0.94, 0.86, head);
    let y =
      widest + (cos > 0 ? (back - widest) * cos ** lerp(1, 1.12, head) : -(widest - belly) * (-cos) ** 0.96);
    x *= 1 - 0.25 * tail * Math.abs(cos) ** 1.5;
    const upper = 1 - smoothstep(MOUTH - 0.025, MOUTH + 0.035, down);
    x *= 1 - narrow * upper + 0.05 * head * Math.exp(-(((down - MOUTH - 0.09) / 0.07) ** 2));
    y += spine * Math.exp(-((down / 0.06) ** 2)) + guard * Math.exp(-((down / 0.08) ** 2));
    y += (hump + knuckles) * Math.exp(-((down / 0.12) ** 2));
    // The brow over the eye, and the shoulder.
    x += 0.04 * Math.exp(-(((z - 2.95) / 0.22) ** 2) - ((y - 0.12) / 0.14) ** 2);
    x += 0.06 * Math.exp(-(((z - 1.05) / 0.8) ** 2) - ((y + 0.32) / 0.45) ** 2);
    return [x * Math.sign(side), y, z] as Point;
  };
}
