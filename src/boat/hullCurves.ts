import { lerp, smoothstep } from '../math/numbers.ts';

// The curves that shape the hull, over t from 0 at the transom to 1 at the bow. Lengths are metres, and the calm
// waterline lies at y = 0.

/** Where the hull is widest. */
const WIDEST = 0.42;
/** Where the keel is deepest. */
const DEEPEST = 0.45;

/** Height of the sheer, the top of the hull's side. */
export function sheerY(t: number): number {
  return 0.98 + 0.62 * t ** 2.2 + 0.04 * Math.max(0, 1 - t / 0.2) ** 2;
}

/** Half-breadth of the sheer. */
export function sheerX(t: number): number {
  if (t <= WIDEST) return 1.45 - 0.17 * (1 - t / WIDEST) ** 2;
  return 1.45 * (1 - ((t - WIDEST) / (1 - WIDEST)) ** 2.6);
}

export function keelY(t: number): number {
  if (t <= DEEPEST) return -0.23 - 0.22 * Math.sin(((Math.PI / 2) * t) / DEEPEST);
  return -0.45 + 0.33 * smoothstep(DEEPEST, 1, t) ** 1.6;
}

export function chineX(t: number): number {
  if (t <= WIDEST) return 1.26 - 0.1 * (1 - t / WIDEST) ** 2;
  return 1.26 * Math.max(0, 1 - ((t - WIDEST) / (1 - WIDEST)) ** 1.7) ** 1.15;
}

export function chineY(t: number): number {
  return lerp(0.01, -0.045, smoothstep(0, 0.45, t)) + 0.33 * smoothstep(0.5, 1, t) ** 1.3;
}

/** Length of the rounding on either side of the chine. */
export function bilgeTangent(t: number): number {
  return lerp(0.2, 0.24, smoothstep(0, 0.4, t)) * (1 - 0.55 * smoothstep(0.6, 1, t));
}

/** How far the middle of the bottom bulges, as a share of its width. */
export function bottomConvexity(t: number): number {
  return lerp(0.025, 0.012, smoothstep(0.55, 0.95, t));
}

/** How far the middle of the topside lies inside, as a share of its height; aft it bulges a little. */
export function flare(t: number): number {
  return lerp(-0.012, 0.075, smoothstep(0.3, 0.85, t)) * (1 - 0.3 * smoothstep(0.9, 1, t));
}

/** How much a station bends aft to follow the raked stem. */
export function bowBlend(t: number): number {
  return t <= 0.55 ? 0 : ((t - 0.55) / 0.45) ** 2;
}
