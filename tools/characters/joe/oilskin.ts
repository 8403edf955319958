import { smoothstep } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import { layeredNoise, noise } from '../kit/noise.ts';
import { blendColors, type Color, type Paint, type Place, type Spot, shade } from '../kit/Part.ts';
import { besideStrap, bibOutline, HEM, STRAP_WIDTH } from './bibPattern.ts';

const YELLOW: Color = [0.86, 0.6, 0.13];
const GRIME: Color = [0.42, 0.33, 0.2];

/** Coated cloth with welded seams, and a pocket with a flap on the chest. */
export function oilskinRelief({ at }: Place): number {
  const [x, y, z] = at;
  const grain = 0.012 * noise(2.2 * x, 2.2 * y, 2.2 * z);
  return grain - 0.05 * weld(at) + pocket(at);
}

export function paintOilskin({ at, hollow }: Spot): Paint {
  const [x, y, z] = at;
  const cloud = layeredNoise(x / 7, y / 9, z / 7);
  const worn = 0.07 * cloud - 0.35 * Math.max(-0.25, hollow) - 0.25 * weld(at);
  // Fish, tar and rain leave their marks where he kneels and wipes his hands.
  const marks = Math.max(0, (52 - y) / 60) + 0.5 * Math.exp(-(((y - 92) / 9) ** 2));
  const grime = Math.max(0, marks + 0.6 * layeredNoise(x / 3, y / 4, z / 3) - 0.25);
  return {
    color: blendColors(shade(YELLOW, 1 + worn), GRIME, 0.55 * grime),
    roughness: 0.42 + 0.1 * cloud,
  };
}

/** 1 in the grooves that the welding iron leaves along hems, straps and pocket. */
function weld([x, y, z]: Point): number {
  if (y < 60) return groove(y - HEM - 1.7);
  const edge = bibOutline(x, y, z);
  if (edge > 0.3) return groove(besideStrap(x, z) - STRAP_WIDTH / 2 + 0.6);
  return Math.max(groove(edge + 1.7), z > 4 ? groove(panel(x, y, BAG) + 0.55) : 0);
}

function groove(distance: number): number {
  return Math.exp(-((distance / 0.2) ** 2));
}

interface Panel {
  middle: number;
  half: readonly [width: number, height: number];
}

const BAG: Panel = { middle: 114.5, half: [5.8, 5.4] };
const FLAP: Panel = { middle: 119.2, half: [6.1, 1.9] };

/** Height of the pocket over the bib. */
function pocket([x, y, z]: Point): number {
  if (z < 4) return 0;
  return 0.1 * smoothstep(0.1, -0.16, panel(x, y, BAG)) + 0.13 * smoothstep(0.1, -0.16, panel(x, y, FLAP));
}

/** Distance to a panel with round corners, negative on it. */
function panel(x: number, y: number, { middle, half: [width, height] }: Panel): number {
  const [u, v] = [Math.abs(x) - width + 1, Math.abs(y - middle) - height + 1];
  return Math.hypot(Math.max(u, 0), Math.max(v, 0)) + Math.min(Math.max(u, v), 0) - 1;
}
