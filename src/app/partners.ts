import type { PerspectiveCamera } from 'three';

// What the App asks of the rooms of the game. A room that lands takes its place in World.ts with its own class.

/** Follows the camera: levels of detail, culling. */
export interface Followed {
  update(camera: PerspectiveCamera): void;
}
export interface SteppedView {
  update(dt: number, camera: PerspectiveCamera): void;
}
