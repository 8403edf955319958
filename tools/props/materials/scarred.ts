import { lerp, smoothstep } from '../../../src/math/numbers.ts';
import type { Material } from '../Material.ts';
import { layers, noise } from '../noise.ts';

/** Directions in which a right-handed cook cuts. */
const CUTS = [1.35, 1.5, 1.62, 1.2, 0.4, 2.3];

/** The top of a board on which fish are cut: scored all over, most in the middle, with what soaked in. */
export function scarred(board: Material): Material {
  return (spot, finish) => {
    board(spot, finish);
    if (spot.ny < 0.7) return;
    const { x, z } = spot;
    const used = 1 - smoothstep(0.3, 1, Math.hypot(x / 0.2, z / 0.12) + 0.35 * layers(2, 9 * x, 0.5, 9 * z));
    let scar = 0;
    CUTS.forEach((angle, i) => {
      const along = x * Math.cos(angle) + z * Math.sin(angle);
      const away = z * Math.cos(angle) - x * Math.sin(angle);
      // One cut to a lane, each with a start and an end of its own.
      const lane = Math.floor(away * 95 + i * 0.37);
      const middle = (lane + 0.5 + 0.35 * noise(lane * 0.73, i + 0.5, 0.5) - i * 0.37) / 95;
      const line =
        1 - smoothstep(0.0002, 0.0009, Math.abs(away - middle - 0.02 * along * noise(lane * 1.7, 0.5, i)));
      const reach = noise(7 * along + 13.7 * lane, i + 0.5, 0.5);
      scar = Math.max(scar, line * smoothstep(0.02, 0.25, reach + 0.25 * used - 0.1));
    });
    const soaked = used * (0.6 + 0.6 * layers(3, 24 * x, 3.5, 24 * z));
    finish.r *= 1 - 0.24 * soaked;
    finish.g *= 1 - 0.32 * soaked;
    finish.b *= 1 - 0.32 * soaked;
    const pale = scar * lerp(0.25, 0.75, 0.5 + 0.5 * noise(60 * x, 1.5, 60 * z));
    finish.r *= 1 - 0.55 * pale;
    finish.g *= 1 - 0.6 * pale;
    finish.b *= 1 - 0.62 * pale;
    finish.roughness -= 0.18 * soaked;
    finish.height -= 0.0005 * scar;
  };
}
