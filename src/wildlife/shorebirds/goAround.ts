import { Vector3 } from 'three';
import type { BirdFlight } from '../flight/BirdFlight.ts';
import type { ShoreScene } from './ShoreScene.ts';

/** Room that a bird takes (m). */
const SIZE = 0.1;
/** It doesn't creep under what hangs lower (m). */
const HEADROOM = 0.5;

const feet = new Vector3();

/** The nearest place beside the boats and boxes that stand on the beach; good until the next call. */
export function goAround(x: number, z: number, { terrain, colliders }: ShoreScene, room = SIZE) {
  feet.set(x, terrain.heightAt(x, z), z);
  colliders?.resolveCapsule(feet, room, HEADROOM, 0);
  return feet;
}

/** Whether a flying bird will run into one of them, or is about to leave it behind. */
export function isBlocked(f: BirdFlight, { colliders }: ShoreScene): boolean {
  if (!colliders) return false;
  for (let ahead = 0; ahead <= 0.5; ahead += 0.125) {
    feet.set(f.x + f.vx * ahead, f.y, f.z + f.vz * ahead);
    if (colliders.resolveCapsule(feet, SIZE, SIZE, 0)) return true;
  }
  return false;
}
