/*
 * Adds or subtracts `forward` and `right` by the held keys without normalizing the sum, so W and S
 * together cancel out.
 */
import type { Vector3 } from 'three';
import type { Input } from './Input.ts';

/** Adds to `out` where the movement keys point. */
export function readMoveKeys(
  input: Pick<Input, 'down'>,
  forward: Vector3,
  right: Vector3,
  out: Vector3,
): Vector3 {
  if (input.down('KeyW')) out.add(forward);
  if (input.down('KeyS')) out.sub(forward);
  if (input.down('KeyD')) out.add(right);
  if (input.down('KeyA')) out.sub(right);
  return out;
}
