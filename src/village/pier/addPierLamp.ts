/*
 * Builds a post whose lantern swings if the context supplies `hang` and is fixed otherwise. The
 * seed is drawn before that choice, so both kinds take one number from the stream here.
 */
import { lampColors } from '../burningLamps.ts';
import { addLampPost } from '../props/lamps.ts';
import { addHangingLampPost } from './hangingLamps.ts';
import type { HangingList, PierContext } from './PierContext.ts';
import { pierDims } from './pierDims.ts';

const { deck } = pierDims;
const HEIGHT = 3.1;

/** A lamp post on the deck, its light and its collider. */
export function addPierLamp(ctx: PierContext, info: HangingList, x: number, z: number, yaw: number) {
  const { B, rand, hang, lights, colliders } = ctx;
  const seed = rand.next();
  const position = hang
    ? addHangingLampPost(B, hang, info, x, deck, z, yaw, HEIGHT, seed)
    : addLampPost(B, x, deck, z, yaw, HEIGHT, seed);
  // For a swinging lantern this is the same vector that `info.hung` keeps as `live`.
  lights.push({ position, color: lampColors.post, intensity: 5, kind: 'lampPost' });
  colliders.addCylinder(x, z, 0.1, deck, deck + 3.2, { tag: 'lampPost' });
}
