import { lerp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { noise } from '../noise.ts';

const IRON = colour('4d3527');
const STAIN = colour('33251b');

export interface NailOptions {
  /** From the middle of a board, in metres; without it a hand's width from each end. */
  at?: readonly number[];
  /** Nails in a row across the board. */
  across?: number;
  /** From the ends, in metres. */
  inset?: number;
  radius?: number;
}

/** Rusty nails through the broad faces of boards, and what the rain washed out of them along the grain. */
export function nailed(
  board: Material,
  { at, across = 2, inset = 0.02, radius = 0.0042 }: NailOptions = {},
): Material {
  return (spot, finish) => {
    board(spot, finish);
    if (Math.abs(spot.deep) < 0.55 * spot.halfDepth) return;
    const rows = at ?? [inset - spot.halfLength, spot.halfLength - inset];
    const face = Math.sign(spot.deep);
    for (let i = 0; i < rows.length; i++) {
      for (let k = 0; k < across; k++) {
        // No carpenter hits the same spot twice.
        const stray = 11 * spot.seed + 3.7 * i + 5.1 * k + face;
        const dx = spot.along - rows[i] - 0.006 * noise(stray, 0.3, 0.5);
        const middle = across > 1 ? (k / (across - 1) - 0.5) * 1.15 * spot.halfWidth : 0;
        const dy = spot.across - middle - 0.16 * spot.halfWidth * noise(0.5, stray, 0.2);
        if (Math.abs(dx) > 0.07 || Math.abs(dy) > 0.02) continue;
        const away = Math.hypot(dx, dy);
        const halo = 1 - smoothstep(radius, 3.2 * radius, away);
        const wander = 0.0018 * noise(60 * dx, stray, 0.7);
        const run =
          (1 - smoothstep(0.001, 0.004, Math.abs(dy - wander))) * (1 - smoothstep(0.01, 0.06, Math.abs(dx)));
        const stain = Math.min(0.85, 0.75 * halo + 0.45 * run);
        const head = 1 - smoothstep(0.8 * radius, 1.15 * radius, away);
        finish.r = lerp(lerp(finish.r, STAIN[0], stain), IRON[0], head);
        finish.g = lerp(lerp(finish.g, STAIN[1], stain), IRON[1], head);
        finish.b = lerp(lerp(finish.b, STAIN[2], stain), IRON[2], head);
        finish.roughness = lerp(finish.roughness, 0.6, head);
        finish.metalness = lerp(finish.metalness, 0.5, head);
        finish.height += 0.0006 * head - 0.0004 * halo;
      }
    }
  };
}
