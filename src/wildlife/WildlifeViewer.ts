import type { PlayerMode } from '../player/PlayerController.ts';

/** Whoever looks at the animals, as far as they mind. */
export interface WildlifeViewer {
  /** The feet. */
  x: number;
  y: number;
  z: number;
  /** Smoothed horizontal speed, m/s. */
  speed: number;
  /** `fly` for a free camera. */
  mode: PlayerMode | 'fly';
  /** Where the viewer stood in the last frame. */
  px: number;
  pz: number;
  /** The first frame has been seen. */
  init: boolean;
}

export function createWildlifeViewer(): WildlifeViewer {
  return { x: 0, y: 0, z: 0, speed: 0, mode: 'walk', px: 0, pz: 0, init: false };
}
