import type { BirdShape } from './BirdShape.ts';

/** How far the middle of a standing bird is over its feet. Its knees are never quite straight. */
export function standHeight({ legs }: BirdShape): number {
  return -legs.hip[1] + (legs.tibia + legs.tarsus) * 0.9 * 0.93;
}
