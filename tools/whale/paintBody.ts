import { lerp, smoothstep } from '../../src/math/numbers.ts';
import { colour } from '../picture/colour.ts';
import { bodySide, bodyZ, MOUTH, MOUTH_CORNER } from './body.ts';
import type { Canvas } from './Canvas.ts';
import { onBody, paintHead } from './headFeatures.ts';
import { dim, paintHide, tint } from './hide.ts';
import { paintScars, settleBarnacles } from './scars.ts';

/** Folds of the throat on each side, from the first groove below the lip to the belly's middle. */
const PLEATS = 12;
const FIRST_GROOVE = MOUTH + 0.095;
const PLEAT_DEPTH = 0.045;

/** Where barnacles sit: on the chin, along the lips and beside the belly's end. */
const COLONIES: {
  z: number;
  down: number;
  side: number;
  spread: [number, number];
  count: number;
  seed: number;
}[] = [
  { z: 5.5, down: 0.85, side: 1, spread: [0.02, 0.12], count: 26, seed: 1 },
  { z: 5.2, down: 0.5, side: -1, spread: [0.03, 0.02], count: 12, seed: 2 },
  { z: 4.7, down: 0.49, side: 1, spread: [0.04, 0.02], count: 12, seed: 3 },
  { z: 3.9, down: 0.9, side: -1, spread: [0.05, 0.05], count: 10, seed: 4 },
  { z: -4.4, down: 0.93, side: 1, spread: [0.04, 0.06], count: 14, seed: 5 },
];

const INSIDE_MOUTH = colour('111114');

export function paintBody(canvas: Canvas) {
  paintHide(canvas, (_, along, around) => whiteness(bodyZ(along), Math.abs(bodySide(around))));
  canvas.each((texel, along, around) => {
    const z = bodyZ(along);
    const down = Math.abs(bodySide(around));
    if (down > MOUTH) pleat(canvas, texel, z, down);
    mouthLine(canvas, texel, z, down);
  });
  paintScars(canvas, { seed: 3, scratches: 850, rakes: 9, rings: 200 });
  paintHead(canvas);
  for (const colony of COLONIES)
    settleBarnacles(canvas, { ...onBody(colony.z, colony.down, colony.side), ...colony });
}

/** White spreads from the throat over the belly, and thins out towards the tail. */
function whiteness(z: number, down: number): number {
  const belly = 0.72 * smoothstep(0.62, 0.95, down) * smoothstep(-6, -3, z);
  const throat = 0.2 * smoothstep(MOUTH + 0.1, 0.8, down) * smoothstep(1, 4, z);
  return belly + throat - 0.5 * smoothstep(4.6, 5.6, z);
}

function pleat(canvas: Canvas, texel: number, z: number, down: number) {
  const count = ((down - FIRST_GROOVE) / (1 - FIRST_GROOVE)) * PLEATS;
  const groove = Math.round(count);
  // Those by the belly's middle reach the navel, the upper ones end before the flipper.
  const end = lerp(2, -2.4, smoothstep(0, 0.45 * PLEATS, groove)) + 0.35 * Math.sin(2.7 * groove);
  // Every other one begins behind the chin, where they would crowd.
  const start = groove % 2 === 0 ? 5.55 : 4.75 + 0.2 * Math.sin(1.9 * groove);
  const depth =
    smoothstep(-0.4, -0.1, count) * smoothstep(end, end + 0.9, z) * smoothstep(start, start - 0.5, z);
  const wall = Math.abs(Math.sin(Math.PI * count)) ** 0.6;
  canvas.relief[texel] -= depth * PLEAT_DEPTH * (1 - wall);
  // Worn pale along the ridges, and dark where no light falls.
  dim(canvas, texel, 1 + depth * (0.3 * smoothstep(0.7, 1, wall) - 0.7 * smoothstep(0.7, 0.1, wall)));
}

function mouthLine(canvas: Canvas, texel: number, z: number, down: number) {
  if (z < MOUTH_CORNER || Math.abs(down - MOUTH) > 0.15) return;
  const [, around] = canvas.steps(texel);
  const metres = ((down - MOUTH) / 2) * (canvas.height - 1) * around.length;
  const open = smoothstep(MOUTH_CORNER, MOUTH_CORNER + 0.25, z);
  const gap = open * smoothstep(0.024, 0.004, Math.abs(metres));
  const lip = open * smoothstep(5.6, 5, z) * Math.exp(-(((metres - 0.06) / 0.035) ** 2));
  canvas.relief[texel] += 0.018 * lip - 0.018 * gap * smoothstep(5.79, 5.6, z);
  tint(canvas, texel, INSIDE_MOUTH, 0.9 * gap);
}
