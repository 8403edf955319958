import { clamp } from '../math/numbers.ts';
import type { MeshBatch } from '../render/kit/MeshBatch.ts';

/** Light hardly reaches what is lower than this above the ground. */
const REACH = 0.14;

/** Darkens a batch where it touches the ground, most of all what doesn't face the sky. */
export function bakeContact({ channels }: MeshBatch, ground: (x: number, z: number) => number) {
  const { position, normal, tint } = channels;
  for (let k = 0; k < position.length; k += 3) {
    const above = position.at(k + 1) - ground(position.at(k), position.at(k + 2));
    if (above > REACH) continue;
    const factor = contactShade(above, normal.at(k + 1));
    for (let axis = k; axis < k + 3; axis++) tint.set(axis, tint.at(axis) * factor);
  }
}

/** `up` is the y of the unit normal. */
export function contactShade(above: number, up: number): number {
  const l = clamp(above / REACH, 0, 1);
  return 1 - 0.38 * (1 - l * l * (3 - 2 * l)) * (1 - 0.8 * Math.max(0, up));
}
