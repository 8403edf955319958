import { clamp, smoothstep } from '../../src/math/numbers.ts';
import { blend, colour } from '../picture/colour.ts';
import { layers, noise } from '../props/noise.ts';
import type { Finish } from './Sheet.ts';

const CREAM = colour('eadcc4');
const TAN = colour('bd8246');
const BROWN = colour('5c2f17');
const CHALK = colour('efe9dc');
const PEACH = colour('efc3a2');
const PINK = colour('dd8486');
const DEEP = colour('a8434e');

/** Brown flames on cream, laid down line by line as the shell grew; `turned` counts radians from the mouth. */
export function outerShell(turned: number, t: number, lip: number, finish: Finish) {
  // The younger the shell was, the closer its lines lie.
  const grown = Math.exp(0.07 * turned) / 0.07;
  const growth = noise(26 * grown, 5 * t, 1) + 0.6 * noise(70 * grown, 9 * t, 7);
  const cord = Math.sin(2 * Math.PI * (22 * t + 0.15 * noise(3 * grown, 8 * t, 2)));
  const flame =
    layers(3, 7 * grown + 1.1 * noise(2 * grown, 11 * t, 4), 6 * t, 3) + 0.25 * noise(grown, 16 * t, 9);
  const fleck = smoothstep(0.02, 0.4, flame + 0.12 * cord + 0.12 * growth);
  const band = smoothstep(0.1, 0.45, noise(1.2 * grown, 7 * t, 12));
  const worn = smoothstep(0.1, 0.55, layers(3, 2.3 * grown, 7 * t, 21)) + 0.4 * smoothstep(0.6, 1, lip);
  let tone = blend(CREAM, TAN, clamp(0.4 * band + 0.65 * fleck + 0.12 * growth, 0, 1));
  tone = blend(tone, BROWN, 0.9 * fleck * smoothstep(0.1, 0.4, flame));
  const [r, g, b] = blend(tone, CHALK, clamp(0.5 * worn, 0, 0.8));
  Object.assign(finish, { r, g, b });
  finish.roughness = 0.42 + 0.25 * clamp(worn, 0, 1);
  finish.height = 0.00005 * cord + 0.00007 * growth + 0.0002 * flame * (1 - worn);
}

/** Porcelain that deepens from the lip's pale edge to the red of the throat; `s` runs inward. */
export function throat(s: number, t: number, finish: Finish) {
  const soft = 0.1 * layers(2, 5 * s, 4 * t, 5);
  const fold = noise(3 * s, 26 * t, 8);
  const tone = blend(
    blend(CHALK, PEACH, smoothstep(0.05, 0.25, s + soft)),
    PINK,
    smoothstep(0.2, 0.45, s + soft),
  );
  const [r, g, b] = blend(tone, DEEP, smoothstep(0.42, 0.85, s + soft));
  const light = 1 + 0.08 * fold;
  finish.r = r * light;
  finish.g = g * light;
  finish.b = b * light;
  finish.roughness = 0.24 + 0.1 * smoothstep(0.2, 0, s);
  finish.height = 0.00012 * fold;
}
