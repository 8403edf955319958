import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { hardData, type VertexData, woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import type { HouseSpec } from './HouseSpec.ts';

/** How the windows, doors and stairs of one house look. */
export interface OpeningStyle {
  trim: Rgb;
  accent: Rgb;
  curtain: Rgb;
  /** How much paint is left on the accent's boards, and on the trim. */
  paint: number;
  trimPaint: number;
  weather: number;
  shutters: HouseSpec['shutters'];
  doorGlass: boolean;
  litChance: number;
  stepTint: Rgb | undefined;
  stepPaint: number;
}

/** What a part's vertices carry besides its shape. */
export interface Finish {
  tint?: Rgb;
  data: VertexData;
}

/** Faces that a box can leave out where nobody sees them. */
export const FACES = { ends: 1 | 2, topAndBottom: 4 | 8, back: 32 } as const;

export function trimWood(rand: RandomStream, style: OpeningStyle): Finish {
  return { tint: style.trim, data: woodData(rand.next(), style.weather, style.trimPaint) };
}

export function accentWood(rand: RandomStream, style: OpeningStyle, pattern: number): Finish {
  return { tint: style.accent, data: woodData(rand.next(), style.weather, style.paint, pattern) };
}

export function bareWood(rand: RandomStream, weather: number): Finish {
  return { data: woodData(rand.next(), weather) };
}

/** Curtained glass; a lit pane glows at night. */
export function windowGlass(seed: number, style: OpeningStyle, lit: boolean): Finish {
  return { tint: style.curtain, data: [seed, 0, lit ? 1 : 0, 0] };
}

export function brass(rand: RandomStream): Finish {
  return { tint: propPalette.brass, data: hardData(rand.next(), 0.1, 0.9, 0.35) };
}
