import type { MeshKit } from '../../render/kit/MeshKit.ts';

/** What every builder of clutter needs: a kit for its parts, the ground, and the one stream that all draw from. */
export interface DebrisSite {
  readonly kit: MeshKit;
  ground(x: number, z: number): number;
  /** The next number from [0, 1). Which draw follows which decides what lies where. */
  rand(): number;
}

/** The lowest ground at a point and around it, so that nothing hovers over a slope. */
export function minGroundAround(ground: DebrisSite['ground'], x: number, z: number, reach: number): number {
  let lowest = ground(x, z);
  for (let k = 0; k < 5; k++) {
    const angle = 1.2566 * k;
    lowest = Math.min(lowest, ground(x + reach * Math.cos(angle), z + reach * Math.sin(angle)));
  }
  return lowest;
}

export function pickFrom<T>(rand: () => number, list: readonly T[]): T {
  return list[Math.floor(rand() * list.length)];
}
