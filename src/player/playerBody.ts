import { Vector3 } from 'three';
import type { PlayerController } from './PlayerController.ts';

/** Eyes above the feet. */
export const PLAYER_EYE_HEIGHT = 1.62;
/** Eyes above the body of a swimmer. */
export const SWIM_EYE_HEIGHT = PLAYER_EYE_HEIGHT * 0.1;
export const PLAYER_RADIUS = 0.3;
export const PLAYER_HEIGHT = 1.75;
/** Radians per pixel of mouse movement. */
export const LOOK_RATE = 0.0022;
export const MAX_PITCH = 1.5;
/** A swimmer floats with the eyes this far above the water. */
const EYES_ABOVE_WATER = 0.1;

const push = new Vector3();

/**
 * Moves the body out of walls and piles. It also loses its pace toward them: running on into them would press it
 * so deep that it caught on the joints between two boxes.
 */
export function slideAlongShapes(
  { position, velocity, colliders }: PlayerController,
  height: number,
  stepHeight: number,
) {
  push.copy(position);
  if (!colliders.resolveCapsule(position, PLAYER_RADIUS, height, stepHeight)) return;
  push.subVectors(position, push).normalize();
  velocity.addScaledVector(push, Math.max(0, -velocity.dot(push)));
}

/** Height of a floating body in water that stands at `water`. */
export function floatingHeight(water: number): number {
  return water - SWIM_EYE_HEIGHT + EYES_ABOVE_WATER;
}
