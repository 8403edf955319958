import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import type { Material } from '../Material.ts';
import { layers } from '../noise.ts';

/** Dark glass for a lamp to shine through: dust along its bars, soot where the flame reaches, wiped in the middle. */
export const lanternGlass: Material = ({ along, across, halfLength, halfWidth, seed }, finish) => {
  const shift = 20 * seed;
  const cloud = layers(3, 30 * along + shift, 22 * across, 0.5);
  const wiped = layers(3, 26 * along + 60 * across, 130 * across - 40 * along, shift);
  const rim = Math.min(
    halfLength - Math.abs(along),
    halfWidth - Math.abs(across),
    Math.abs(along),
    Math.abs(across),
  );
  const dust = 0.9 * (1 - smoothstep(0.002, 0.02, rim + 0.006 * cloud)) + 0.3 * smoothstep(0, 0.6, wiped);
  const soot = smoothstep(0.2, 1, across / halfWidth + 0.4 * cloud);
  const share = clamp(dust, 0, 1) * (1 - 0.5 * soot);
  finish.r = lerp(0.011, 0.052, share);
  finish.g = lerp(0.013, 0.047, share);
  finish.b = lerp(0.013, 0.038, share);
  finish.roughness = 0.08 + 0.5 * share + 0.2 * soot;
  finish.metalness = 0;
  // Old panes are never quite flat.
  finish.height = 0.0006 * layers(2, 14 * along + shift, 11 * across, 0.5);
};
