/*
 * Makes a build context whose ground has the same height everywhere, with no lights in it yet.
 */
import { seededRandom } from '../math/numbers.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { Colliders } from '../terrain/Colliders.ts';
import { PropStamper } from './PropStamper.ts';
import { RandomStream } from './RandomStream.ts';
import type { VillageBuildContext } from './VillageBuildContext.ts';

/** A building site on level ground, for stands and tests. */
export function flatContext(ground = 0, kit = new MeshKit(), seed = 1): VillageBuildContext {
  // The stamper works on the same kit that is handed out as B, and a default kit is new for each
  // call.
  return {
    B: kit,
    terrain: { heightAt: () => ground },
    colliders: new Colliders(),
    rand: new RandomStream(seededRandom(seed)),
    lights: [],
    inst: new PropStamper(kit),
  };
}
