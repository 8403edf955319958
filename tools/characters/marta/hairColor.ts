import { smoothstep } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import { noise } from '../kit/noise.ts';
import { blendColors, type Color, type Paint, type Spot, shade } from '../kit/Part.ts';

/** Where all hair is tied up, a little beside the middle. */
export const KNOT: Point = [0.9, 13, -7.4];

const DARK: Color = [0.27, 0.15, 0.1];
/** Sun and salt have bleached it. */
const BLEACHED: Color = [0.56, 0.34, 0.2];
const GREY: Color = [0.55, 0.48, 0.42];

/** Hairs side by side, from −1 to 1: seen from above they run straight to the knot, and round it. */
function hairsAt([x, y, z]: Point, fineness: number): number {
  const [dx, dy, dz] = [x - KNOT[0], y - KNOT[1], z - KNOT[2]];
  const length = Math.hypot(dx, dy, dz);
  if (length < 3.9) return noise(0.4 * dx, 0.2 * fineness * dy, 0.4 * dz);
  return noise(fineness * Math.atan2(dx, dz), 0.16 * length, 0);
}

export function hairRelief({ at }: { at: Point }): number {
  return 0.03 * hairsAt(at, 45);
}

export function paintHair({ at, hollow }: Pick<Spot, 'at' | 'hollow'>): Paint {
  const [x, y, z] = at;
  const fine = hairsAt(at, 30);
  const sun = smoothstep(-0.35, 0.75, hairsAt(at, 9) + 0.35 * fine) * smoothstep(-9, 5, y);
  let color = blendColors(DARK, BLEACHED, 0.62 * sun + 0.2 * Math.max(0, -hollow));
  const streak = smoothstep(1.1, 0.5, Math.abs(x - 3.2 + 0.3 * fine)) * smoothstep(-5, 3, z);
  color = blendColors(color, GREY, 0.5 * streak * smoothstep(6, 8, y));
  return { color: shade(color, (1 + 0.15 * fine) * (1 - 0.45 * Math.max(0, hollow))), roughness: 0.55 };
}
