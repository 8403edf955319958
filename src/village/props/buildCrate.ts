/*
 * Assembles a crate from corner posts, three courses of slats, a floor and three boards on top. It
 * is built around the origin without a frame of its own. Seeds are derived from the position of
 * each piece, so the wood varies but comes out the same every time.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { woodData } from '../../render/kit/vertexData.ts';

/** A slatted crate that stands on the origin, its long side along x. */
export function buildCrate(kit: MeshKit): MeshKit {
  const look = (seed: number) => ({ data: woodData(seed, 0.65) });
  for (const sx of [-1, 1]) {
    for (const sz of [-1, 1]) {
      const seed = 0.1 + 0.2 * sx + 0.3 * sz;
      kit.box('wood', 0.29 * sx, 0.2, 0.19 * sz, 0.04, 0.4, 0.04, { ...look(seed), grain: 1 });
    }
  }
  for (let course = 0; course < 3; course++) {
    // Courses lie at 0.07, 0.2 and 0.33; slats 0.09 high leave gaps of 0.04.
    const height = 0.07 + 0.13 * course;
    for (const side of [-1, 1]) {
      const seed = 0.2 + 0.1 * course + 0.05 * side;
      // The slat's outer face, at 0.211, stands 0.001 proud of the posts at 0.21, so the two faces
      // don't coincide.
      kit.box('wood', 0, height, 0.205 * side, 0.6, 0.09, 0.012, { ...look(seed), grain: 0 });
    }
    for (const side of [-1, 1]) {
      const seed = 0.5 + 0.1 * course + 0.05 * side;
      kit.box('wood', 0.305 * side, height, 0, 0.012, 0.09, 0.4, { ...look(seed), grain: 2 });
    }
  }
  kit.box('wood', 0, 0.015, 0, 0.59, 0.02, 0.39, { ...look(0.8), grain: 0 });
  for (let i = 0; i < 3; i++) {
    kit.box('wood', 0, 0.39, -0.13 + 0.13 * i, 0.62, 0.018, 0.09, {
      ...look(0.9 + 0.1 * i),
      grain: 0,
      skip: 8,
    });
  }
  return kit;
}
