import { clamp } from '../../math/numbers.ts';
import type { VertexData } from '../../render/kit/vertexData.ts';

/** What a natural thing is; the shaders know these numbers by the same names. */
export const DebrisKind = {
  STONE: 0,
  COCONUT: 1,
  WEED: 2,
  SHELL: 3,
  CORAL: 4,
  FROND: 5,
  DRIFT: 6,
  /** From here on: what trees drop on soil, where no sand clings to it. */
  LEAF: 7,
  TWIG: 8,
} as const;

/** From how far things are seen: for each metre of their size, and at least and at most (m). */
export const NATURE_REACH = { share: 650, least: 22, most: 450 } as const;

export function natureReach(size: number): number {
  const { share, least, most } = NATURE_REACH;
  return clamp(share * size, least, most);
}

/**
 * What each vertex tells the material of natural things. `param` means, by kind:
 *
 * - stone: from dark basalt (0) to pale limestone (1); 1 more where lichen and soil have settled
 * - coconut: age, from green to grey; 1.5 and more is a split husk
 * - weed, frond and leaf: how dry it is
 * - shell: hue; 1 more for turban shells
 * - coral: how bleached it is; 2 more for a head
 *
 * `size` in metres decides how far away the thing can be seen.
 */
export function debrisData(seed: number, kind: number, param = 0, size = 0.1): VertexData {
  return [seed, kind, param, size];
}
