/*
 * Turns a style and a seed into a function that gives the rock's radius in a direction. The planes
 * are drawn once, from hashes of the seed, so equal arguments give equal rocks. The returned
 * function reads them without changing them and can be called for directions in any order.
 */
import { hash3, lerp } from '../../math/numbers.ts';
import { rockFbm, valueNoise3 } from './rockNoise.ts';
import type { RockStyle } from './rockStyles.ts';

interface CuttingPlane {
  x: number;
  y: number;
  z: number;
  distance: number;
}

/** A ball cut by planes, with worn edges and rough faces: its radius in a direction of length 1. */
export function rockShape(
  { planes, cut, soft, rough }: RockStyle,
  seed: number,
): (x: number, y: number, z: number) => number {
  const cuts: CuttingPlane[] = Array.from({ length: planes }, (_, k) => {
    const azimuth = 2 * Math.PI * hash3(seed, k, 1);
    const y = 0.85 * (2 * hash3(seed, k, 2) - 1);
    const level = Math.sqrt(1 - y * y);
    const distance = lerp(cut[0], cut[1], hash3(seed, k, 3));
    return { x: Math.cos(azimuth) * level, y, z: Math.sin(azimuth) * level, distance };
  });
  // The side on which it lies.
  cuts.push({ x: 0, y: -1, z: 0, distance: 0.62 + 0.15 * hash3(seed, 99, 4) });

  return (x, y, z) => {
    let reach = 1.6;
    for (const plane of cuts) {
      const facing = x * plane.x + y * plane.y + z * plane.z;
      // A plane cuts just the rays that head towards it: one at 0.7 faced at 0.5 is met at 1.4,
      // outside the ball, and faced at 1 it is met at 0.7. The threshold also keeps the divisor
      // away from zero.
      if (facing > 0.001) reach = Math.min(reach, plane.distance / facing);
    }
    // Wear peaks where plane and ball meet: with soft 0.08, a reach of 1.04 gives 0.5 and takes
    // 0.005 off the radius.
    const edge = Math.max(soft - Math.abs(1 - reach), 0) / soft;
    const relief = rockFbm(2.1 * x + seed, 2.1 * y, 2.1 * z, 4, seed);
    const pits = Math.abs(valueNoise3(5.3 * x, 5.3 * y + seed, 5.3 * z, seed + 3));
    return Math.min(1, reach) - edge * edge * soft * 0.25 + relief * rough - pits * rough * 0.35;
  };
}
