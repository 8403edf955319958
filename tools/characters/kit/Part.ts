import type { Figure, Point } from '../Figure.ts';
import type { Frame } from './Frame.ts';
import type { Shape } from './Shape.ts';

/** sRGB, from 0 to 1. */
export type Color = readonly [red: number, green: number, blue: number];

/** A place on the skin in the part's own space. */
export interface Place {
  at: Point;
  side: number;
  /** The place on its side when that is laid flat like cloth, in centimetres: to the right, and up the grain. */
  across: number;
  along: number;
}

export interface Spot extends Place {
  normal: Point;
  /** Positive in grooves, negative on ridges. */
  hollow: number;
}

export interface Paint {
  color: Color;
  roughness: number;
  metalness?: number;
}

/** One piece of a figure: what it looks like from all sides. Lengths are centimetres of its own space. */
export interface Part {
  name: string;
  shape: Shape;
  /** Where its own space lies in the body's; the same without one. */
  frame?: Frame;
  /** Width of the finest details. */
  cell: number;
  /** How many triangles the game draws. */
  triangles: number;
  /** What lies under clothes or hair is left out. */
  isHidden?(at: Point): boolean;
  /** Names the side to which a place belongs. Each side is cut free and must lie flat without much force. */
  side(at: Point, normal: Point): number;
  /** The direction in which the threads of a side run; up without it. */
  grain?(side: number): Point;
  /** Share of the map that a square centimetre gets, of one side or of all. */
  detail: number | ((side: number) => number);
  /** Height of what is too fine for triangles, such as pores and stitches. */
  relief?(place: Place): number;
  paint(spot: Spot): Paint;
}

/** All that a figure is made from. */
export interface FigurePlan extends Pick<Figure, 'name' | 'landmarks' | 'eyeRadius'> {
  parts: readonly Part[];
  /** Texels along the side of its maps. */
  mapSize: number;
}

export function blendColors(a: Color, b: Color, t: number): Color {
  const s = Math.min(1, Math.max(0, t));
  return [a[0] + (b[0] - a[0]) * s, a[1] + (b[1] - a[1]) * s, a[2] + (b[2] - a[2]) * s];
}

export function shade([r, g, b]: Color, by: number): Color {
  return [r * by, g * by, b * by];
}
