import type { Vector3Like } from 'three';
import { smoothstep } from '../math/numbers.ts';
import { spread } from './chance.ts';
import type { HeardGround } from './SoundWorld.ts';
import type { Surroundings } from './Surroundings.ts';

const TRIES = 8;
/** Metres from the sea: no trees stand nearer. */
const LEAST_INLAND = 8;
const EYES = 1.7;

/** A branch around the listener; rather in the woods than by the beach, and often none. */
export function findPerch(env: Surroundings, terrain: HeardGround | undefined): Vector3Like | undefined {
  for (let i = 0; i < TRIES; i++) {
    const bearing = spread(0, 2 * Math.PI);
    const distance = spread(10, 70);
    const x = env.position.x + distance * Math.cos(bearing);
    const z = env.position.z + distance * Math.sin(bearing);
    const inland = terrain ? -terrain.coastDistance(x, z).d : guessInland(env, distance);
    if (inland < LEAST_INLAND || Math.random() > 0.25 + 0.75 * smoothstep(LEAST_INLAND, 45, inland)) continue;
    const ground = terrain ? terrain.heightAt(x, z) : env.position.y - EYES;
    return { x, y: ground + spread(3, 9), z };
  }
  return undefined;
}

function guessInland({ onLand, shoreDistance }: Surroundings, distance: number): number {
  return onLand ? shoreDistance + spread(-0.5, 1) * distance : -1;
}
